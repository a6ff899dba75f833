namespace UI;

/// <summary>One chest as it stands closed, ready or open.</summary>
sealed class ChestLook(SceneObject plate, string closedPath, string openedPath, string readyPath)
{
    readonly SceneObject closed = plate.Child(closedPath);
    readonly SceneObject opened = plate.Child(openedPath);
    readonly SceneObject ready = plate.Child(readyPath);

    /// <param name="state">Null hides it.</param>
    public void Show(DailyChestType? state)
    {
        closed.Active = state == DailyChestType.ChestStateGoOn;
        opened.Active = state == DailyChestType.ChestStateReward;
        ready.Active = state == DailyChestType.ChestStateFinish;
    }
}

/// <summary>The chest of the week on a broad page, where that of the day doesn't make way for it.</summary>
public sealed class WeekChest(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Points")] Slider points;
    [PopupField("Points/Text")] Text pointText;
    [PopupField("Hint")] SceneObject readyHint;

    ChestLook look = null!;

    public void Refresh()
    {
        var chest = QuestGameData.I.GetWeekChest();
        var state = chest?.state ?? DailyChestType.ChestStateGoOn;
        int goal = CH<CQuestChest>.I(chest?.chestId ?? 0)?.NeedQuestPoint ?? 0;
        int reached = Math.Min(goal, QuestGameData.I.WeekendIntegral);
        look.Show(state);
        readyHint.Active = state == DailyChestType.ChestStateFinish;
        points.SceneObject.Active = !readyHint.Active;
        points.Value = goal == 0 ? 0 : (float)reached / goal;
        pointText.Value = $"{reached}/{goal}";
    }

    protected override void OnInit() => look = new(rootObj, "Closed", "Opened", "Ready");
}
