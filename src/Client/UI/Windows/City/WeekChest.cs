namespace UI;

/// <summary>The weekly chest on a wide page, which shows it in addition to the daily one.</summary>
public sealed class WeekChest(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Points")] Slider points;
    [PopupField("Points/Text")] Text pointText;
    [PopupField("Hint")] SceneObject readyHint;

    ChestLook look = null!;

    public void Refresh()
    {
        var chest = TaskChest.Weekly;
        look.Show(chest.State);
        chest.ShowPoints(points, pointText, readyHint);
    }

    protected override void OnInit() => look = new(rootObj, "Closed", "Opened", "Ready");
}
