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
    [PopupField("Root/Content/Personal/ScrollView")] ScrollViewPro m_scrollPro;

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
        m_scrollPro.onInitializeItem = (item, number) => item.Get<MainWorldSituationItem>().RefreshShowData(Chapters[number - 1]);
    }

    protected override void OnShown()
    {
        hasJumped = false;
        RefreshShowUI();
        WorldSituationMgr.I.CTS_GetServerHistory();
    }

    [PopupEvent(TEventType.WorldSituationRefresh)]
    void RefreshShowUI()
    {
        m_scrollPro.maxNum = Chapters.Count;
        m_scrollPro.refresh_list();
        WorldSituationMgr.I.ClearNewChapterInfo();
        if (hasJumped || !Chapters.Any(chapter => chapter.State > MainWorldSituationState.UnActive)) return;

        hasJumped = true;
        m_scrollPro.tweenToIndex(FirstToShow(Chapters, (Data as UIWorldSituationData)?.tagetChapterID ?? 0) + 1);
    }
}
