namespace UI;

public sealed class UIWorldSituationData : PopupData
{
    /// <summary>The chapter to begin with.</summary>
    public int tagetChapterID;
}

/// <summary>The window's controls.</summary>
public sealed class UIMainWorldSituation : Component
{
    public SceneObject backBtn = null!;
}

/// <summary>The chronicle of the server, a card for each chapter.</summary>
[Popup("MainCity/UIMainWorldSituation")]
public sealed class UIMainWorldSituationPopup : HistoricPopupLayer
{
    [PopupField("")] UIMainWorldSituation parts;
    [PopupField(WorldSituationMgr.Cards)] CardList cards;

    /// <summary>Where the list stands is chosen once, not at each answer.</summary>
    bool hasJumped;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    static IReadOnlyList<WorldSituationData> Chapters => WorldSituationMgr.I.Chapters;

    /// <summary>The chapter asked for, else the first that can be claimed, else the newest that has begun.</summary>
    public static int FirstToShow(IReadOnlyList<WorldSituationData> chapters, int wanted)
    {
        var list = chapters.ToList();
        int asked = list.FindIndex(chapter => chapter.Row.Id == wanted);
        if (asked < 0) asked = list.FindIndex(chapter => chapter.State == MainWorldSituationState.CanGet);
        if (asked < 0) asked = list.FindLastIndex(chapter => chapter.State > MainWorldSituationState.UnActive);
        return Math.Max(0, asked);
    }

    protected override void OnLoad()
    {
        parts.backBtn.OnClick(() => Close());
    }

    protected override void OnShown()
    {
        hasJumped = false;
        RefreshShowUI();
        WorldSituationMgr.I.CTS_GetServerHistory();
    }

    static void ShowChapter(SceneObject card, WorldSituationData chapter)
    {
        card.Name = WorldSituationMgr.CardOf(chapter.Row.Id);
        card.Get<MainWorldSituationItem>().RefreshShowData(chapter);
    }

    [PopupEvent(TEventType.WorldSituationRefresh)]
    void RefreshShowUI()
    {
        var chapters = Chapters;
        cards.SetRows(chapters.Count, (card, index) => ShowChapter(card, chapters[index]), resetPos: false);
        WorldSituationMgr.I.ClearNewChapterInfo();
        if (hasJumped || !Chapters.Any(chapter => chapter.State > MainWorldSituationState.UnActive)) return;

        hasJumped = true;
        cards.StartWith(FirstToShow(Chapters, (Data as UIWorldSituationData)?.tagetChapterID ?? 0));
    }
}
