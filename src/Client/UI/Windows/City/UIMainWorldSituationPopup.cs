namespace UI;

public sealed class UIWorldSituationData : PopupData
{
    /// <summary>The chapter to begin with.</summary>
    public int tagetChapterID;
}

/// <summary>The window's controls.</summary>
public sealed class UIMainWorldSituation : Component
{
    public SceneObject backBtn;
}

/// <summary>The chronicle of the server, a card for each chapter.</summary>
[Popup("MainCity/UIMainWorldSituation")]
public sealed class UIMainWorldSituationPopup : HistoricPopupLayer
{
    [PopupField("")] UIMainWorldSituation parts;
    [PopupField(WorldSituationMgr.Cards)] CardList cards;

    /// <summary>The chapter asked for, until the server has answered; 0 for none.</summary>
    int wanted;

    /// <summary>The place of the chapter to which the list was led last; null after the opening.</summary>
    int? ledTo;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    static IReadOnlyList<WorldSituationData> Chapters => WorldSituationMgr.I.Chapters;

    /// <summary>The chapter asked for, else the first that can be claimed, else the newest that has begun.</summary>
    public static int FirstToShow(IReadOnlyList<WorldSituationData> chapters, int wanted)
    {
        var list = chapters.ToList();
        int place = list.FindIndex(chapter => chapter.Row.Id == wanted);
        if (place < 0) place = list.FindIndex(chapter => chapter.State == MainWorldSituationState.CanGet);
        if (place < 0) place = list.FindLastIndex(chapter => chapter.State > MainWorldSituationState.UnActive);
        return Math.Max(0, place);
    }

    protected override void OnLoad() => parts.backBtn.OnClick(() => Close());

    protected override void OnShown()
    {
        wanted = (Data as UIWorldSituationData)?.tagetChapterID ?? 0;
        ledTo = null;
        RefreshShowUI();
        WorldSituationMgr.I.CTS_GetServerHistory();
    }

    static void ShowChapter(SceneObject card, WorldSituationData chapter)
    {
        card.Name = WorldSituationMgr.CardOf(chapter.Row.Id);
        card.Get<MainWorldSituationItem>().RefreshShowData(chapter);
    }

    /// <summary>Shows the chapters, and leads whoever has claimed prizes on to the next that has some.</summary>
    [PopupEvent(TEventType.WorldSituationRefresh)]
    void OnChaptersTold()
    {
        RefreshShowUI();
        wanted = 0;
    }

    void RefreshShowUI()
    {
        var chapters = Chapters;
        cards.SetRows(chapters, ShowChapter, resetPos: false);
        LeadTo(FirstToShow(chapters, wanted));
        WorldSituationMgr.I.ClearNewChapterInfo();
    }

    /// <summary>Scrolls to a chapter, but only once: the player may have scrolled on meanwhile.</summary>
    void LeadTo(int chapter)
    {
        if (ledTo == chapter) return;

        ledTo = chapter;
        cards.StartWith(chapter);
    }
}
