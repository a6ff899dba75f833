namespace UI;

public sealed class UIActivityLuckyWheelAccuRewardData : PopupData
{
    public long actvId;
}

/// <summary>Rewards for the total number of spins, and the player's progress towards them.</summary>
[Popup("Activity/UIActivityluckyWheelReward")]
public sealed class UIActivityLuckyWheelAccuReward : HistoricPopup
{
    const int Rows = 5;

    /// <summary>Positions of the bar's start, its marks and its end, in per cent.</summary>
    static readonly int[] markPositions = [0, 17, 35, 55, 73, 92, 100];

    [PopupField("Root/Animation/content/Slider")] Slider slider;
    [PopupField("Root/Animation/content/ItemsNode")] SceneObject items;

    long ActId => ((UIActivityLuckyWheelAccuRewardData)Data!).actvId;

    protected override void OnPreShown() => Fill();

    /// <summary>Closes the window when the event ends. Unclaimed rewards are sent by mail.</summary>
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

        slider.Value = PositionOf(spins, [0, .. stages.Select(stage => stage.Times)]);
    }

    /// <summary>Position of a number of spins on the bar, interpolated between the marks.</summary>
    static float PositionOf(int spins, List<int> marks)
    {
        const int spinsBehindLast = 20;
        int reached = marks.FindLastIndex(mark => mark <= spins);
        int from = marks[reached];
        int to = reached + 1 < marks.Count ? marks[reached + 1] : from + spinsBehindLast;
        float share = Math.Min(1, (spins - from) / (float)(to - from));
        return float.Lerp(markPositions[reached], markPositions[reached + 1], share);
    }
}
