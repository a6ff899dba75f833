namespace UI;

/// <summary>One of the chapter's tasks with its rewards, and a button that leads to the task or claims them.</summary>
public sealed class ChapterTaskItem : UIGridItem
{
    public UIGrid rewardGrid;
    public Text taskName;
    public SceneObject btnyes, btngo, geted;

    R8Quest? quest;

    /// <summary>Id of the task that is being claimed.</summary>
    int claimed;

    public override void InitData(object? data)
    {
        quest = data as R8Quest;
        claimed = 0;
        RefreshData();
    }

    public void RefreshData()
    {
        if (quest is not { ConfigData: { } row }) return;

        taskName.Value = quest.GetDes() + UIHelper.Aside(quest.ProgressText);
        btnyes.Active = quest.state == QuestStateFinish;
        btngo.Active = quest.state == QuestStateGoOn;
        geted.Active = quest.state == QuestStateReward;

        rewardGrid.Clear();
        foreach (var reward in RewardsOf(row)) rewardGrid.AddItem<CommonItem>().InitData(reward);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        btnyes.OnClick(GetReward);
        btngo.OnClick(TaskGoTo);
    }

    static IEnumerable<CommonItem.ItemData> RewardsOf(CChapterQuest row)
    {
        if (row.DragonEXP > 0) yield return new() { Typ = AssetType.DragonExp, Val = row.DragonEXP };
        foreach (var reward in CH<CReward>.I(row.RewardId)?.View ?? []) yield return new(reward);
    }

    void GetReward()
    {
        if (quest is not { state: QuestStateFinish } || claimed == quest.cfgID) return;

        claimed = quest.cfgID;
        foreach (var reward in rewardGrid.ItemList) ((CommonItem)reward).Fly();
        ChapterTaskGameData.I.GetChapterQuestReward(quest.cfgID);
    }

    void TaskGoTo()
    {
        if (quest is not { state: QuestStateGoOn } || RunningClick.IsClaiming) return;

        PopupManager.I.ClosePopup<UIDailyTask>();
        quest.TaskGoTo();
    }
}
