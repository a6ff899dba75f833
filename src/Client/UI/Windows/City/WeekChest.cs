namespace UI;

/// <summary>The chest of the week on a broad page, where that of the day doesn't make way for it.</summary>
public sealed class WeekChest(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Points")] Slider points;
    [PopupField("Points/Text")] Text pointText;
    [PopupField("Hint")] SceneObject readyHint;

    ChestLook look = null!;

    public void Refresh()
    {
        var chest = TaskChest.OfWeek;
        look.Show(chest.State);
        chest.ShowPoints(points, pointText, readyHint);
    }

    protected override void OnInit() => look = new(rootObj, "Closed", "Opened", "Ready");
}
