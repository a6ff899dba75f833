namespace UI;

/// <summary>A daily task, with a button that leads to it or claims its reward.</summary>
sealed class UITaskItem
{
    readonly Text title, progressText;
    readonly Slider progress;
    readonly Image icon;
    readonly SceneObject goButton, doneMark, rewards;

    public UITaskItem(SceneObject root)
    {
        Root = root;
        title = root.Get<Text>("Item/Title");
        icon = root.Get<Image>("Item/BG/BG2");
        progress = root.Get<Slider>("Item/Slider");
        progressText = root.Get<Text>("Item/Slider/TxtNum");
        doneMark = root.Child("Item/Slider/fill/fill_rect1");
        rewards = root.Child("Item/Reward/Reward2");

        goButton = root.Child("Item/GoButton");
        goButton.Get<Text>("Text").Value = LocalizationMgr.Get("Quest_Go_Btn");
        ClaimButton = root.Child("Item/GetButton");
        ClaimButton.Get<Text>("Text").Value = LocalizationMgr.Get("Quest_Collect_Btn");
        root.Active = true;
    }

    public SceneObject Root { get; }

    public SceneObject ClaimButton { get; }

    public void SetData(Quest quest)
    {
        if (CH<CQuestCommon>.I(quest.cfgID) is not { } row) return;

        title.Value = LocalizationMgr.Format(row.LcDesc, row.Value);
        if (CH<CQuestType>.I(row.QuestType) is { } kind) UIHelper.SetImage(icon, kind.DisplayKey, "Task");

        int done = Math.Min(quest.curCnt, row.Value);
        progress.Value = (float)done / row.Value;
        progressText.Value = $"{done}/{row.Value}";
        ShowRewards(row);

        bool isDone = quest.state == QuestStateFinish;
        doneMark.Active = isDone;
        ClaimButton.Active = isDone;
        ClaimButton.OnClick(() => QuestGameData.I.GetQuestReward(row.Id));
        goButton.Active = !isDone;
        goButton.OnClick(() => GoTo(row));
    }

    /// <summary>Shows the reward. The template has room for one besides the points.</summary>
    void ShowRewards(CQuestCommon row)
    {
        rewards.Active = row.RewardShow.Count == 1;
        rewards.Children[0].Get<Text>("Title").Value = $"x{row.RewardShow.FirstOrDefault()?.Val}";
        rewards.Children[1].Get<Text>("Title").Value = $"x{row.QuestPoint}";
    }

    public void Dispose() => Root.Destroy();

    static void GoTo(CQuestCommon row)
    {
        if (RunningClick.IsClaiming) return;

        PopupManager.I.ClosePopup<UITask>();
        PopupManager.I.ClosePopup<UIDailyTask>();
        PopupManager.I.ClosePopup<UIAllianceMain>();
        TaskUtils.GoTo(row.QuestType, []);
    }
}
