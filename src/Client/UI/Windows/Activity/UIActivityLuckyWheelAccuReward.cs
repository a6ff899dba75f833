namespace UI;

public sealed class UIActivityLuckyWheelAccuRewardData : PopupData
{
    public long actvId;
}

/// <summary>The prizes that come with the number of spins, and how far the player is.</summary>
[Popup("Activity/UIActivityluckyWheelReward")]
public sealed class UIActivityLuckyWheelAccuReward : HistoricPopup
{
    const int Rows = 5;

    /// <summary>Where the marks stand on the bar, in hundredths; behind the last it has a little room left.</summary>
    static readonly int[] markPlaces = [0, 17, 35, 55, 73, 92, 100];

    [PopupField("Root/Animation/content/Slider")] Slider slider;
    [PopupField("Root/Animation/content/ItemsNode")] SceneObject items;

    long ActId => ((UIActivityLuckyWheelAccuRewardData)Data!).actvId;

    protected override void OnPreShown() => Fill();

    /// <summary>Closes the window with its event. What was still to be claimed comes by letter.</summary>
    [PopupEvent(TEventType.ActivityDel)]
    void OnOver(long activityId)
    {
        if (activityId == ActId) Close();
    }

    [PopupEvent(TEventType.ActvLuckyWheelGainStageAwardAck)]
    void Fill()
    {
        var stages = CH<CActvWheelofFortuneStage>.RawList();
        int spins = ActivityGameData.I.GetActvLuckyWheelAccuTimesById(ActId);
        for (int row = 0; row < Rows; row++)
        {
            bool isThere = row < stages.Count;
            items.Child($"item{row + 1}").Active = isThere;
            slider.SceneObject.Child($"node{row + 1}").Active = isThere;
            if (isThere) FillRow(row, stages[row], spins);
        }

        slider.Value = PlaceOf(spins, [0, .. stages.Select(stage => stage.Times)]);
    }

    void FillRow(int row, CActvWheelofFortuneStage stage, int spins)
    {
        bool isReached = spins >= stage.Times;
        var mark = slider.SceneObject.Child($"node{row + 1}");
        mark.Get<Text>("num").Value = $"{stage.Times}";
        mark.Child("sp_yuan_complete").Active = isReached;

        FillLine(items.Child($"item{row + 1}"), stage, ActId);
    }

    /// <summary>Shows what so many spins bring, and whether it was claimed.</summary>
    public static void FillLine(SceneObject line, CActvWheelofFortuneStage stage, long actId)
    {
        line.Get<Text>("Times").Value = $"{stage.Times}";
        var rewards = CH<CReward>.I(stage.Reward)?.View ?? [];
        UIHelper.FillSlots(line.Child("Content").Children, rewards, (cell, reward) => new ItemNewWidget(cell).SetData(reward));

        bool isClaimed = ActivityGameData.I.GetActvLuckyWheelGetAccuRewardData(actId).GetValueOrDefault(stage.Level);
        line.Child("Check").Active = isClaimed;
        var claim = line.Child("ButtonYe");
        claim.Active = !isClaimed;
        claim.OnClick(
            () => ActivityGameData.I.DoActvLuckyWheelGainStageAwardReq(actId, stage.Level),
            unless: () => IsReached() ? null : "ERRCODE_actvluckywheelstagerewardconditionerr");

        bool IsReached() => ActivityGameData.I.GetActvLuckyWheelAccuTimesById(actId) >= stage.Times;
    }

    /// <summary>Where so many spins stand on the bar. Between two marks it moves evenly.</summary>
    static float PlaceOf(int spins, List<int> marks)
    {
        const int spinsBehindLast = 20;
        int reached = marks.FindLastIndex(mark => mark <= spins);
        int from = marks[reached];
        int to = reached + 1 < marks.Count ? marks[reached + 1] : from + spinsBehindLast;
        float share = Math.Min(1, (spins - from) / (float)(to - from));
        return float.Lerp(markPlaces[reached], markPlaces[reached + 1], share);
    }
}
