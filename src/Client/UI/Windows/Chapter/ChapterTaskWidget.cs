namespace UI;

/// <summary>The chapter's tasks, the reward for completing all of them, and the dragon that gains experience from them.</summary>
public sealed class ChapterTaskWidget(SceneObject root) : UIWidgetBase(root)
{
    const int MaxUnlockRequests = 3;
    const float BarSeconds = .16f;

    [PopupField("TaskGrid/ScrollView/Viewport/Content")] UIGrid rows;
    [PopupField("Top/TitleText")] Text chapterNumber;
    [PopupField("Top/DescText")] Text chapterName;
    [PopupField("Top/Desc/ScrollView/Viewport/Content/Text")] Text description;
    [PopupField("Top/Slider")] Slider experience;
    [PopupField("Top/Slider/fill/TxtNum")] Text experienceText;
    [PopupField("Top/Slider/Dragon")] Image nextLook;
    [PopupField("Top/SkeletalParent")] SceneObject stand;
    [PopupField("Top/DragonSkeletal")] SceneObject dragonArea;
    [PopupField("Reward/Grid")] UIGrid prizes;
    [PopupField("Reward/ButtomText")] Text prizeText;
    [PopupField("Reward/canreward")] SceneObject claimButton;
    [PopupField("Reward/maxChapter")] SceneObject lastChapterMark;

    DragonFigure dragon = null!;

    /// <summary>Number of unlock requests sent since the window was opened.</summary>
    int unlockReq;

    static ChapterTaskGameData Tasks => ChapterTaskGameData.I;

    public override void OnShow()
    {
        EventMgr.RegisterEvent(TEventType.ChapterQuestInfo, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.ChapterQuestReward, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.ChapterQuestProcessChange, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.ChapterQuestStateChange, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.ChapterReward, OnChapterReward, this);
        EventMgr.RegisterEvent(TEventType.DragonDataRefresh, RefreshDragonData, this);
        EventMgr.RegisterEvent(TEventType.DragonLevelUp, (int _) => Grow(), this);
        SetData();
    }

    public override bool SetData()
    {
        unlockReq = 0;
        experience.Value = 0;
        RefreshData();
        return true;
    }

    public override void Clear()
    {
        EventMgr.UnregisterEvent(this);
        unlockReq = 0;
    }

    protected override void OnInit()
    {
        dragon = new(stand);
        claimButton.OnClick(OnBtnGetRewardClick);
        dragonArea.OnClick(dragon.Greet);
    }

    static (bool IsUnknown, int State, int Place) SortKeyOf(R8Quest quest) =>
        (quest.ConfigData == null, quest.state.Order, quest.ConfigData?.DisplayID ?? 0);

    void RefreshData()
    {
        var chapter = Tasks.mChapterQuestInfo;
        if (!chapter.isUnlock || chapter.Config is not { } row)
        {
            RequestUnlock();
            return;
        }

        rows.Clear();
        foreach (var quest in chapter.chapterQuests.OrderBy(SortKeyOf))
            rows.AddItem<ChapterTaskItem>().InitData(quest);

        ShowChapter(chapter, row);
        ShowPrize(chapter);
        RefreshDragonData();
    }

    void ShowChapter(ChapterQuestInfo chapter, CChapterReward row)
    {
        // During the first era, the server sends the id of the second chapter, but the first chapter's tasks.
        int shownId = chapter.chapterQuests.FirstOrDefault()?.ConfigData?.ChapterID ?? row.Id;
        var shown = CH<CChapterReward>.I(shownId) ?? row;
        int first = CH<CChapterReward>.RawList()[0].Id;
        chapterNumber.Value = LocalizationMgr.Format("ChapterQuest_Chapter", shown.Id - first + 1);
        chapterName.Value = LocalizationMgr.Get(shown.ChapterName);
        description.Value = LocalizationMgr.Get(shown.ChapterDesc);
    }

    void RequestUnlock()
    {
        unlockReq++;
        if (unlockReq > MaxUnlockRequests)
        {
            D.Error("The chapter's tasks stay locked.");
            PopupManager.I.ClosePopup<UIDailyTask>();
            return;
        }

        Tasks.UnLockChapterQuest();
        Tasks.GetChapterQuestInfo();
    }

    void ShowPrize(ChapterQuestInfo chapter)
    {
        bool isLast = chapter.CurState == QuestStateReward;
        lastChapterMark.Active = isLast;
        claimButton.Active = chapter.CanRewardChapter;
        prizeText.SceneObject.Active = !isLast;
        prizeText.Value = LocalizationMgr.Get(chapter.CanRewardChapter ? "ChapterQuest_Text4" : "ChapterQuest_Text3");

        prizes.Clear();
        if (isLast) return;

        foreach (var reward in CH<CReward>.I(RewardConst.Chapter)?.View ?? [])
            prizes.AddItem<ChapterTaskRewardItem>().InitData(new CommonItem.ItemData(reward));
    }

    void OnBtnGetRewardClick()
    {
        if (Tasks.mChapterQuestInfo.CanRewardChapter) Tasks.GetChapterReward();
    }

    void OnChapterReward()
    {
        RefreshData();

        // The table currently has 0: no chapter opens the dragon's hole.
        int opensDragon = MenuOepnUtils.GetFuncOpenSpecialVal("Drangon_open_chapter");
        if (opensDragon == 0 || Tasks.mChapterQuestInfo.curChapterID != opensDragon + 1) return;

        PopupManager.I.ClosePopup<UIDailyTask>();
        UIMainPopup.I?.StartDragonHoleOpenGuide();
    }

    void RefreshDragonData()
    {
        var info = DragonData.I.mDragonInfo;
        dragon.Refresh();

        int nextPicture = info.GetNextLevelSkin(inCity: true);
        nextLook.SceneObject.Active = nextPicture != 0;
        if (nextPicture != 0) UIHelper.SetImage(nextLook, nextPicture, "Dragon");

        bool feedsDragon = Tasks.mChapterQuestInfo.chapterQuests.Exists(quest => quest.ConfigData?.DragonEXP > 0);
        experience.SceneObject.Active = feedsDragon;
        ShowExperience(info);
    }

    void ShowExperience(DragonDataInfo info)
    {
        int needed = Math.Max(1, info.ConfigExp);
        experienceText.Value = $"{Math.Min(needed, info.Exp)}/{needed}";

        float from = experience.Value;
        float to = Math.Min(1, (float)info.Exp / needed);
        Tween.KillAll(experience);

        // After a level-up, fill the bar completely before starting again.
        if (to < from)
            Tween.Chain(Fill(from, 1), Fill(0, to));
        else
            Fill(from, to);
    }

    Tween Fill(float from, float to) => Tween.Run(experience, BarSeconds, share => experience.Value = float.Lerp(from, to, share));

    void Grow()
    {
        RefreshDragonData();
        dragon.Grow();
    }
}
