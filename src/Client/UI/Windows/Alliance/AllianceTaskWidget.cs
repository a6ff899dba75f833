namespace UI;

/// <summary>The alliance's tasks, below the daily or weekly chests.</summary>
public sealed class AllianceTaskWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Chests = "Top/";

    [PopupField("TaskGrid/ScrollView")] SkelnLoopListView loopListView;
    [PopupField(Chests + "FlyEffectAnchor")] SceneObject flyEffectAnchor;
    [PopupField(Chests + "FlyEffectAnchorIcon")] SceneObject flyEffectAnchorIcon;
    [PopupField(Chests + "Title")] Text titleText;
    [PopupField(Chests + "Today")] Text integral;
    [PopupField(Chests + "Time")] SceneObject time;
    [PopupField(Chests + "Time/BG/Text")] Text timeText;
    [PopupField(Chests + "DailyTask")] AllianceTaskChestModelWidget dailyChestWidget;
    [PopupField(Chests + "WeeklyTask")] AllianceTaskChestModelWidget weekChestWidget;
    [PopupField(Chests + "Arrow/LeftArrow")] SceneObject leftBtn;
    [PopupField(Chests + "Arrow/RightArrow")] SceneObject rightBtn;

    AllianceTaskEnum curTabEnum = AllianceTaskEnum.Day;

    /// <summary>Day on which <see cref="OnSecond"/> last ran; 0 if it hasn't run yet.</summary>
    long lastDay;

    static TaskGameData Tasks => TaskGameData.I;

    AllianceTaskChestModelWidget Track => curTabEnum == AllianceTaskEnum.Day ? dailyChestWidget : weekChestWidget;

    public void SetData(UIAllianceTaskData taskData, bool resetPos)
    {
        R8Quest[] quests = [.. taskData.quests.Where(quest => CH<CNewQuestCommon>.I(quest.cfgID) != null)
            .OrderBy(quest => quest.state.Order)
            .ThenByDescending(quest => CH<CNewQuestCommon>.I(quest.cfgID)!.Sortord)];
        loopListView.SetRows(
            quests, row => new AllianceTaskItemWidget(row, FlyPoints), (row, quest) => row.SetData(quest), resetPos);
        ShowChests(resetPos ? AllianceTaskEnum.Day : curTabEnum);
    }

    /// <summary>Shows the time left until the day ends, then requests the new tasks.</summary>
    public void OnSecond()
    {
        var (day, elapsed) = Math.DivRem(GameTime.Time, TimeSpan.MillisecondsPerDay);
        timeText.Value = UIHelper.GetFormatTime(TimeSpan.MillisecondsPerDay - elapsed);

        bool isNewDay = lastDay != 0 && lastDay != day;
        lastDay = day;
        if (isNewDay) TaskMgr.I.QuestInfoReq();
    }

    public void ShowOpening(int chestId) => Track.ShowOpening(chestId);

    protected override void OnInit()
    {
        leftBtn.OnClick(() => ShowChests(AllianceTaskEnum.Day));
        rightBtn.OnClick(() => ShowChests(AllianceTaskEnum.Week));
    }

    void ShowChests(AllianceTaskEnum track)
    {
        bool isDay = track == AllianceTaskEnum.Day;
        curTabEnum = track;
        titleText.Value = LocalizationMgr.Get(isDay ? "Quest_Daily_Chest_Name" : "Quest_Weekly_Chest_Name");
        integral.Value = $"{Tasks.GetIntegralByType((int)track)}";
        ShowArrows(isDay);

        dailyChestWidget.SetRootVisible(isDay);
        weekChestWidget.SetRootVisible(!isDay);
        Track.SetData(Tasks.GetChestDatasByType((int)track) ?? [], track);

        time.Active = isDay;
        OnSecond();
    }

    void ShowArrows(bool isDay)
    {
        leftBtn.Active = !isDay;
        leftBtn.Child("Red").Active = Tasks.GetAllianceTaskHaveRedByType((int)AllianceTaskEnum.Day);
        rightBtn.Active = isDay;
        rightBtn.Child("Red").Active = Tasks.GetAllianceTaskHaveRedByType((int)AllianceTaskEnum.Week);
    }

    void FlyPoints(SceneObject icon)
    {
        GameAudio.PlayAudioInQ5R8(AudioID.UiGoldIn2);
        TaskUtils.FlyObj(flyEffectAnchorIcon, flyEffectAnchorIcon.Parent!.Transform, icon.Transform, flyEffectAnchor.Transform);
    }
}
