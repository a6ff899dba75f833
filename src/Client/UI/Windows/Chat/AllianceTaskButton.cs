namespace UI;

/// <summary>
/// Button for the day's tasks, with the progress to the last chest of the day or, once all of those are claimed, of the week, and the
/// number of claimable rewards.
/// </summary>
public sealed class AllianceTaskButton(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Slider")] Slider slider;
    [PopupField("Slider/Text")] Text points;
    [PopupField("Chest1")] SceneObject dailyChest;
    [PopupField("Chest2")] SceneObject weeklyChest;

    public void Refresh()
    {
        var (reached, goal, isDailyDone) = TaskGameData.I.NextChestPoints();
        dailyChest.Active = !isDailyDone;
        weeklyChest.Active = isDailyDone;
        slider.Value = goal == 0 ? 0 : (float)reached / goal;
        points.Value = $"{Math.Min(reached, goal)}/{goal}";
        UIAllianceBtnListItemInfo.Count(rootObj, TaskGameData.I.GetTaskRedCount());
    }

    protected override void OnInit() => rootObj.OnClick(TaskMgr.I.OpenAllianceTask);
}
