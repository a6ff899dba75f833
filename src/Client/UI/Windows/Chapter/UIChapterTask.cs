namespace UI;

public sealed class UIChapterTaskData : PopupData
{
    /// <summary>Whether to show the animation of the tasks flying to the main screen instead of the list.</summary>
    public bool isPlayChapterTaskUnlockEffect;
}

/// <summary>Tasks of the first era. The button leads into battle or, once all tasks are done, to the next era.</summary>
[Popup("GameChapter/UIChapterTask")]
public sealed partial class UIChapterTask : HistoricPopupLayer
{
    const string FinishedColor = "#345241";

    [PopupField("Root")] SceneObject body;
    [PopupField("Root/BG/TitleText")] Text title;
    [PopupField("Root/BG/Desc")] Text description;
    [PopupField("Root/BG/sp_bg/ScrollView/Viewport/Content")] UIGrid rows;
    [PopupField("Root/BG/button_battle")] SceneObject battleButton;
    [PopupField("Root/BG/button_go")] SceneObject goButton;
    [PopupField("Root/BG/button_go/Text")] Text goLabel;
    [PopupField("Root/BG/agree_icon")] SceneObject agreeIcon;

    /// <summary>Whether the player has started the battle. The window then closes by itself.</summary>
    bool isLock;

    public static bool AreAllFinished => Quests.TrueForAll(IsDone);

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override PopupOverlayType OverlayType => PopupOverlayType.None;
    public override bool IsSeeThrough => true;
    public override bool PopBackEnabled => true;
    public override bool IgnoresBackKey => isLock;

    static List<R8Quest> Quests => TaskGameData.I.EraTaskData?.chapterQuests ?? [];

    static bool IsOpen(R8Quest quest) => quest.state == QuestStateGoOn;

    static bool IsDone(R8Quest quest) => quest.state == QuestStateFinish;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/BG/CloseBtn").OnClick(OnClickClose);
        battleButton.OnClick(OnClickGoBattleBtn);
        goButton.OnClick(OnClickGoBtn);
    }

    protected override void OnShown()
    {
        if (isLock) return;

        HideEffects();
        if (Data is UIChapterTaskData { isPlayChapterTaskUnlockEffect: true })
        {
            DoFly();
            return;
        }

        EventMgr.RegisterEvent(TEventType.ChapterQuestInfo, UpdateAll, this);
        EventMgr.RegisterEvent(TEventType.EraTaskAck, UpdateAll, this);
        EventMgr.RegisterEvent(TEventType.EraLevelUpAck, OnEraLevelUpAck, this);
        UpdateAll();
    }

    protected override void OnHidden()
    {
        isLock = false;
        StopEffects();
    }

    void UpdateAll()
    {
        if (isLock) return;

        var era = CH<CChapterReward>.I(TaskGameData.I.EraTaskData?.curID ?? 0);
        title.Value = LocalizationMgr.Get(era?.ChapterName ?? "");
        description.Value = LocalizationMgr.Get(era?.ChapterDesc ?? "");

        body.Active = true;
        agreeIcon.Active = false;
        goButton.Active = MenuOepnUtils.IsPassFirstGameLevel;
        battleButton.Active = !goButton.Active;
        goLabel.Value = LocalizationMgr.Get(AreAllFinished ? "Main_Task_Bttton1" : "Fte_Talk_7");

        rows.Clear();
        var openFirst = Quests.OrderBy(IsDone).ToList();
        foreach (var (index, quest) in openFirst.Index())
        {
            bool isNext = index == 0 && IsOpen(quest);
            FillRow(rows.AddItem(), quest, isNext);
        }
    }

    void FillRow(SceneObject row, R8Quest quest, bool isNext)
    {
        bool isDone = IsDone(quest);
        var lead = row.Child("Status1");
        var plain = row.Child("Status2");
        lead.Active = isNext;
        plain.Active = !isNext;

        row.Child("Fulfill_icon").Active = isDone;
        plain.Child("di2").Active = isDone;
        plain.Child("di1").Active = !isDone;
        plain.Child("slider").Active = !isDone;

        row.OnClick(() => OnClickTaskItem(quest), isAllowed: IsOpen(quest));
        UIHelper.SetImage(row.Get<Image>("Icon"), quest.ConfigData?.Icon ?? "", "EraTaskIcon");

        lead.Get<Text>("txt").Value = quest.GetDes() + UIHelper.Aside(quest.ProgressText);
        plain.Get<Text>("txt").Value = isDone ? $"<color={FinishedColor}>{quest.GetDes()}</color>" : quest.GetDes();
        plain.Get<Text>("num").Value = isDone ? "" : quest.ProgressText;
        plain.Get<Slider>("slider").Value = quest.Goal == 0 ? 0 : 100f * quest.Progress / quest.Goal;
    }

    void OnClickClose()
    {
        if (!isLock) Close();
    }

    void OnClickTaskItem(R8Quest quest)
    {
        if (isLock || !IsOpen(quest)) return;

        // Until the first stage is won, nothing else is available.
        if (!MenuOepnUtils.IsPassFirstGameLevel)
        {
            OnClickGoBattleBtn();
            return;
        }

        if (quest.ConfigData is { } task && TaskUtils.GetLockReason(task) is { } reason)
        {
            FloatTips.FloatMsg(reason);
            return;
        }

        Close();
        quest.TaskGoTo();
    }

    void OnClickGoBtn()
    {
        if (AreAllFinished)
        {
            MessageMgr.SendOnce(new EraLevelUpReq());
            return;
        }

        Close();
        EventMgr.FireEvent(TEventType.FightBtnClick);
    }

    void OnEraLevelUpAck()
    {
        Close();
        PopupManager.I.ShowLayer<UIEra>(new UIEraData { OpenPage = UIEra.eEraWidgetType.Era });
    }
}
