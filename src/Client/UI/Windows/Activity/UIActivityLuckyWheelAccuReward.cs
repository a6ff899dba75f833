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
        UIHelper.FillSlots(
            UIHelper.NumberedNodes(items, "item", Rows), stages, (line, stage) => new WheelPrizeLine(line).Show(stage, ActId));
        UIHelper.FillSlots(UIHelper.NumberedNodes(slider.SceneObject, "node", Rows), stages, (mark, stage) =>
        {
            mark.Get<Text>("num").Value = $"{stage.Times}";
            mark.Child("sp_yuan_complete").Active = spins >= stage.Times;
        });

        slider.Value = PlaceOf(spins, [0, .. stages.Select(stage => stage.Times)]);
    }

    /// <summary>Where that many spins stand on the bar. Between two marks it moves evenly.</summary>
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
