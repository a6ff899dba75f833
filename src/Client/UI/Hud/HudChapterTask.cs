namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField(HudChapterTask.ChapterTaskPath)] public HudChapterTask ChapterTask;
}

/// <summary>The bar above the menu that shows the next task of the era, a gift to claim, or that the next era can begin.</summary>
public sealed class HudChapterTask(SceneObject root) : HudPart(root)
{
    public const string ChapterTaskPath = "content/Right_Top/chapter_task";

    const string TaskArrowRoutine = "SetChapterTaskEffectRoutineName";
    const string PromotionGuideRoutine = "SetChapterTaskUpgradeGuideRoutineName";

    /// <summary>The nodes of the emblems, indexed by the column MainCityShow of an era's row.</summary>
    static readonly string[] eraEmblems = ["dragon_node", "build_node", "world_node"];

    [PopupField("UI_jiantouyindao")] SceneObject arrow;
    [PopupField("task_di")] SceneObject taskLine;
    [PopupField("task_di/des")] Text taskDescription;
    [PopupField("task_di/num")] Text taskCount;
    [PopupField("task_di/bar")] Slider taskProgress;
    [PopupField("Age_dI")] SceneObject iconLine;
    [PopupField("Age_dI/gift_iocn")] SceneObject giftIcon;
    [PopupField("Age_dI/promote_iocn")] SceneObject promotionIcon;
    [PopupField("Age_dI/name")] Text iconTitle;

    static EraInfo? Era => TaskGameData.I.EraTaskData;

    static string ChapterSeenKey => $"ChapterNew_{LPlayer.I.PlayerID}";

    [PopupEvent(TEventType.ShowMainUIChapterTaskNode)]
    public void ShowMainUIChapterTaskNode() => OnRefreshChapterTaskNode(isForceShow: true);

    [PopupEvent(TEventType.HideMainUIChapterTaskNode)]
    public void HideMainUIChapterTaskNode() => rootObj.Active = false;

    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.QuestChangeNtf)]
    [PopupEvent(TEventType.ChapterQuestInfo)]
    [PopupEvent(TEventType.ChapterReward)]
    [PopupEvent(TEventType.EraGetGiftAck)]
    public override void Refresh() => OnRefreshChapterTaskNode(isForceShow: false);

    public override void OnTabSelected() => Refresh();

    /// <param name="isForceShow">Whether to show the bar even during the first era, and on tabs that don't normally have it.</param>
    public void OnRefreshChapterTaskNode(bool isForceShow)
    {
        bool belongsHere = Era is { curID: > 0 } && Tab is TRAIN or CITY;
        if (Era is not { } era || !(isForceShow || belongsHere))
        {
            HideMainUIChapterTaskNode();
            return;
        }

        rootObj.Active = true;
        arrow.Active = false;
        RefreshChapterTaskShow();
        RestartRoutine(TaskArrowRoutine, ShowChapterTaskEffect());
        ShowNext(era);
    }

    /// <summary>Shows the emblem of the current era. It is marked as new until the player clicks the bar for the first time.</summary>
    public void RefreshChapterTaskShow()
    {
        if (Era is not { } era || CH<CChapterReward>.I(era.curID) is not { } row) return;

        for (int i = 0; i < eraEmblems.Length; i++)
        {
            var emblem = rootObj.Child(eraEmblems[i]);
            emblem.Active = i == row.MainCityShow;
            emblem.FindChild("new")?.Active = GamePlayerPrefs.GetInt(ChapterSeenKey) == 0;
        }
    }

    protected override void OnLoad() => rootObj.Child("TouchNode").OnClick(OnClickChapterTask);

    protected override void OnHidden() => StopChapterTaskRoutines();

    static R8Quest? OpenTaskOf(EraInfo era) => era.chapterQuests.Find(quest => quest.state != QuestStateFinish);

    /// <summary>Whether all tasks have been claimed and there is another era.</summary>
    static bool IsPromotionDue(EraInfo era) => OpenTaskOf(era) == null && CH<CChapterReward>.I(era.curID + 1) != null;

    /// <summary>Whether the reward for all tasks of the last era can be claimed. For any other era, it comes with the next one.</summary>
    static bool IsLastPrizeDue(EraInfo era) =>
        OpenTaskOf(era) == null && !IsPromotionDue(era) && ChapterTaskGameData.I.mChapterQuestInfo.CanRewardChapter;

    /// <summary>Returns the first era whose free gift hasn't been claimed; null if there is none.</summary>
    static int? EraWithGift(EraInfo era)
    {
        for (int id = 1; id <= era.curID; id++)
        {
            if (CH<CChapterReward>.I(id) is not { } row || CH<CReward>.I(row.RewardId) == null) continue;
            if (era.GetEraItem(id)?.claimed.Contains(row.Id) == false) return id;
        }

        return null;
    }

    static void StopChapterTaskRoutines()
    {
        RoutineMgr.StopRoutine(TaskArrowRoutine);
        RoutineMgr.StopRoutine(PromotionGuideRoutine);
    }

    [PopupEvent(TEventType.HideUI)]
    void OnHideUI(string name)
    {
        if (name != nameof(UIGuid)) RestartRoutine(PromotionGuideRoutine, ShowChapterTaskGuideFinger());
    }

    void RestartRoutine(string name, IEnumerator routine)
    {
        RoutineMgr.StopRoutine(name);
        RoutineMgr.StartRoutine(routine, name, Hud.sceneObject);
    }

    /// <summary>Shows the next thing to do: a new era takes precedence over a gift, and a gift over a task.</summary>
    void ShowNext(EraInfo era)
    {
        var task = OpenTaskOf(era);
        if (task == null && era.curID == 0)
        {
            ShowTaskLine(LocalizationMgr.Get("Main_Task_Bttton1"), LocalizationMgr.Get("Main_Task_Bttton2"), 1);
        }
        else if (IsPromotionDue(era))
        {
            ShowIconLine(promotionIcon, LocalizationMgr.Get("Age_ProCondition_Title"));
            RestartRoutine(PromotionGuideRoutine, ShowChapterTaskGuideFinger());
        }
        else if (EraWithGift(era) != null || IsLastPrizeDue(era))
        {
            ShowIconLine(giftIcon, LocalizationMgr.Get("Age_Gift_Title"));
        }
        else if (task?.ConfigData is { } row)
        {
            ShowTask(row, task.status);
        }
        else
        {
            HideMainUIChapterTaskNode();
            StopChapterTaskRoutines();
        }
    }

    void ShowTask(CChapterQuest row, long progress)
    {
        ShowTaskLine(
            LocalizationMgr.Get(row.QuestDesShow), ColorText.OfProgress(progress, row.Count), (float)progress / Math.Max(row.Count, 1));
    }

    void ShowTaskLine(string description, string count, float progress)
    {
        taskLine.Active = true;
        iconLine.Active = false;
        taskDescription.Value = description;
        taskCount.Value = count;
        taskProgress.Value = progress;
    }

    void ShowIconLine(SceneObject icon, string title)
    {
        taskLine.Active = false;
        iconLine.Active = true;
        giftIcon.Active = icon == giftIcon;
        promotionIcon.Active = icon == promotionIcon;
        iconTitle.Value = title;
    }

    IEnumerator ShowChapterTaskEffect()
    {
        yield return Wait.Seconds(MetaConfig.Main_Task_Ftetime);
        arrow.Active = MetaConfig.Main_Task_Fte_on.Contains(CurrentLevel);
    }

    IEnumerator ShowChapterTaskGuideFinger()
    {
        yield return Wait.Seconds(1);
        bool isDue = promotionIcon.IsActiveInScene && Era is { } era && MetaConfig.Fte_Era_Levelup.Contains(era.curID);
        if (!isDue || PopupManager.I.FindPopupCountExceptType(null) > 0) yield break;

        WndMgr.Hide<UIGuid>();
        if (WndMgr.GetTopStackShowUI() is not (UIGameChapter or UIMainCity)) yield break;

        HudGuides.StartGuide(
            new UIGuidItem { UIName = nameof(UIMainPopup), UIItem = ChapterTaskPath + "/TouchNode" },
            new UIGuidItem { UIName = nameof(UIEra), UIItem = "Root/Page_Era/TaskRoot/FinishRoot/BtnUpgrade" });
    }

    void OnClickChapterTask()
    {
        GamePlayerPrefs.Set(ChapterSeenKey, 1);
        RefreshChapterTaskShow();

        if (Era is not { curID: > 0 } era)
            PopupManager.I.ShowLayer<UIChapterTask>();
        else if (!IsPromotionDue(era) && EraWithGift(era) is { } giver)
            PopupManager.I.ShowLayer<UIEra>(new UIEraData { OpenPage = UIEra.eEraWidgetType.Gift, TargetEra = giver });
        else if (IsLastPrizeDue(era))
            ChapterTaskGameData.I.GetChapterReward();
        else
            PopupManager.I.ShowLayer<UIEra>(new UIEraData { OpenPage = UIEra.eEraWidgetType.Era });
    }
}
