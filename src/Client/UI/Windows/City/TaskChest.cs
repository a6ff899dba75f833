namespace UI;

/// <summary>The daily or the weekly chest, with the points that fill it.</summary>
/// <param name="Data">Data of the chest; null until the server has sent it.</param>
readonly record struct TaskChest(Chest? Data, int Points)
{
    public static TaskChest Daily => new(QuestGameData.I.GetDayChest(), QuestGameData.I.DailyIntegral);

    public static TaskChest Weekly => new(QuestGameData.I.GetWeekChest(), QuestGameData.I.WeekendIntegral);

    public DailyChestType State => Data?.state ?? DailyChestType.ChestStateGoOn;

    /// <summary>Progress from 0 to 1.</summary>
    public float Share => Goal > 0 ? Math.Min(1, (float)Points / Goal) : 0;

    /// <summary>Points needed to fill the chest.</summary>
    int Goal => CH<CQuestChest>.I(Data?.chestId ?? 0)?.NeedQuestPoint ?? 0;

    /// <summary>Shows the points or, if the chest can be opened, a hint instead of the bar.</summary>
    public void ShowPoints(Slider bar, Text label, SceneObject readyHint)
    {
        readyHint.Active = State == DailyChestType.ChestStateFinish;
        bar.SceneObject.Active = !readyHint.Active;
        bar.Value = Share;
        label.Value = $"{Math.Min(Goal, Points)}/{Goal}";
    }
}

/// <summary>The pictures of a chest: closed, ready or open.</summary>
sealed class ChestLook(SceneObject plate, string closedPath, string openedPath, string readyPath)
{
    readonly SceneObject closed = plate.Child(closedPath);
    readonly SceneObject opened = plate.Child(openedPath);
    readonly SceneObject ready = plate.Child(readyPath);

    /// <param name="state">Null hides the chest.</param>
    public void Show(DailyChestType? state)
    {
        closed.Active = state == DailyChestType.ChestStateGoOn;
        opened.Active = state == DailyChestType.ChestStateReward;
        ready.Active = state == DailyChestType.ChestStateFinish;
    }
}
