namespace UI;

public sealed class UIWorldSituationData : PopupData
{
    /// <summary>Chapter to show first.</summary>
    public int tagetChapterID;
}

/// <summary>Template references of the window.</summary>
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

    /// <summary>Chapter to show, until the server has answered; 0 for none.</summary>
    int wanted;

    /// <summary>Index of the chapter that the list has last scrolled to since the window was opened.</summary>
    int? lastScrolledTo;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    static IReadOnlyList<WorldSituationData> Chapters => WorldSituationMgr.I.Chapters;

    /// <summary>
    /// Index of the wanted chapter or, failing that, of the first with claimable rewards, or else of the latest that has begun.
    /// </summary>
    public static int GetInitialIndex(IReadOnlyList<WorldSituationData> chapters, int targetId)
    {
        var list = chapters.ToList();
        int place = list.FindIndex(chapter => chapter.Row.Id == targetId);
        if (place < 0) place = list.FindIndex(chapter => chapter.State == MainWorldSituationState.CanGet);
        if (place < 0) place = list.FindLastIndex(chapter => chapter.State > MainWorldSituationState.UnActive);
        return Math.Max(0, place);
    }

    protected override void OnLoad() => parts.backBtn.OnClick(() => Close());

    protected override void OnShown()
    {
        wanted = (Data as UIWorldSituationData)?.tagetChapterID ?? 0;
        lastScrolledTo = null;
        RefreshShowUI();
        WorldSituationMgr.I.CTS_GetServerHistory();
    }

    static void ShowChapter(SceneObject card, WorldSituationData chapter)
    {
        card.Name = WorldSituationMgr.CardNameOf(chapter.Row.Id);
        card.Get<MainWorldSituationItem>().RefreshShowData(chapter);
    }

    [PopupEvent(TEventType.WorldSituationRefresh)]
    void OnChaptersReceived()
    {
        RefreshShowUI();
        wanted = 0;
    }

    void RefreshShowUI()
    {
        var chapters = Chapters;
        cards.SetRows(chapters, ShowChapter, resetPos: false);
        ScrollTo(GetInitialIndex(chapters, wanted));
        WorldSituationMgr.I.ClearNewChapterInfo();
    }

    /// <summary>Scrolls to a chapter, but not twice in a row to the same one, since the player may have scrolled away from it.</summary>
    void ScrollTo(int chapter)
    {
        if (lastScrolledTo == chapter) return;

        lastScrolledTo = chapter;
        cards.ScrollToRow(chapter);
    }
}
