namespace UI;

/// <summary>Page of the alliance round with the player's tasks.</summary>
public sealed class MobilizeTaskWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("ScrollView")] SkelnLoopListView list;

    public void SetData(bool resetPos)
    {
        var tasks = TaskGameData.I.allianceMobilizeTaskData;
        tasks?.SortQuest();
        MobilizeData[] shown = [.. (tasks?.mobilizeQuests ?? []).Where(task => task.cfg != null)];
        list.SetRows(shown, row => new MoBilizeTaskItemWidget(row), (row, task) => row.SetData(task), resetPos);
    }
}

/// <summary>A task, with its name on a band in the colour of its quality.</summary>
public sealed class MoBilizeTaskItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("TitleIcon")] Image recommended;
    [PopupField("name")] Text nameText;
    [PopupField("BGTitle")] Image band;
    [PopupField("RewardGrid")] SceneObject rewardGrid;
    [PopupField("Btn")] BtnGetGoWidget button;

    IconTextWidget[] rewards = [];

    public void SetData(MobilizeData task)
    {
        var row = task.cfg!;
        long done = Math.Min(task.quest.status, row.Count);
        nameText.Value = LocalizationMgr.Format(row.LcDesc, row.Count) + UIHelper.Aside($"{done}/{row.Count}");

        bool isBandDark = row.Rarity <= (int)UIHelper.QualityEnum.Quality_Purple;
        nameText.Color = Theme.Color(isBandDark ? "cream" : "ink");
        UIHelper.SetQualityPaper(band, row.Rarity);

        recommended.Enabled = row.Recommend == 1;
        foreach (var (widget, reward) in rewards.Zip(task.reward)) widget.SetData(reward);
        button.SetData(task.quest.state, _ => Act(task));
    }

    protected override void OnInit() => rewards = [.. rewardGrid.Children.Select(child => new IconTextWidget(child))];

    static void Act(MobilizeData task)
    {
        if (task.quest.state == QuestStateFinish)
        {
            TaskMgr.I.MobilizeQuestRewardReq(task.quest.cfgID);
            return;
        }

        if (RunningClick.IsClaiming) return;

        PopupManager.I.ClosePopup<UIAllianceMobilize>();
        TaskUtils.GoTo(task.cfg!.QuestType);
    }
}
