namespace Dizi.UI;

/// <summary>Chapters of the current series of special levels. Those whose reward has been claimed come last.</summary>
public sealed class UISpecialLevelChapter : UIBase
{
    [PopupField("Root/BG/name")] Text textChapterTitle;
    [PopupField("Root/BG/Des")] Text textChapterDesc;
    [PopupField("Root/BG/sp_bg/ScrollView")] SkelnLoopListView loopListView;

    readonly Dictionary<SceneObject, UISpecialLevelChapterItem> cacheItem = [];

    public override string assetPath => "Level/UISpecialOperations";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    static SpecialLevelGameData Progress => SpecialLevelGameData.I;

    protected override void OnShown()
    {
        LoadListView(BuildListViewData());
        UpdateView();
        Every(1, Refresh);
    }

    static CLevelSpecialChapter[] BuildListViewData() =>
    [
        .. TableSet.Current.All<CLevelSpecialChapter>()
            .Where(chapter => chapter.Type == Progress.CurrChapterType)
            .OrderBy(chapter => UISpecialLevelChapterItem.StateOf(chapter) == SpecialAdvStateClaimed)
            .ThenBy(chapter => chapter.Id),
    ];

    void LoadListView(CLevelSpecialChapter[] chapters) =>
        loopListView.SetRows(chapters, (row, chapter) => CreateChapterItem(row).SetData(chapter));

    void UpdateView()
    {
        if (CH<CLevelSpecialOpen>.I(Progress.OpenID) is not { } series) return;

        textChapterTitle.Value = LocalizationMgr.Get(series.Tittle);
        textChapterDesc.Value = LocalizationMgr.Get(series.Desc);
    }

    [PopupEvent(TEventType.LevelSpecialChange)]
    public override void Refresh()
    {
        foreach (var item in cacheItem.Values) item.SetChapterItemState();
    }

    UISpecialLevelChapterItem CreateChapterItem(SceneObject row) =>
        cacheItem.GetOrAdd(row, newRow => new UISpecialLevelChapterItem(newRow, Fight));

    void Fight()
    {
        GameLevelMgr.I.gameLevel.IsLevelSpecialReady = true;
        CloseSelf();
        MainTabs.Switch(TRAIN);
    }
}
