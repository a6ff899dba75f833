namespace UI;

public sealed class UIEraData : PopupData
{
    public UIEra.eEraWidgetType OpenPage;

    /// <summary>Era to show in the centre; 0 for the player's own.</summary>
    public int TargetEra;
}

/// <summary>Template references of the era window.</summary>
public sealed class UIEraObjWidget : UIWidget
{
    public SceneObject GoResBar;

    public SceneObject TopTabRoot;
    public SceneObject BtnLastEra, BtnNextEra;

    public SceneObject MenuRoot;
    public SceneObject BtnEra, BtnGift, BtnTech;
    public SceneObject TaskRed, GiftRed, CastleRed;

    public SceneObject PageCastle, PageEra, PageGift, PageTech;
}

/// <summary>
/// Pages with the tasks and the gifts of the era selected in a strip, and with the technologies. A wide page shows all three side by side.
/// The castle's page has the window to itself.
/// </summary>
[Popup("Era/UIEra", Level = UIWidgetType.WT_Panle)]
public sealed class UIEra : HistoricPopupLayer
{
    public const string FOLDER_UPGRADEICON = "EraUpgradeIcon";
    public const string FOLDER_CASTLEICON = "EraCastle";
    public const string FOLDER_COMPLETEICON = "EraCastleComplete";

    const string ScienceKey = "Unlock_Science";
    const string UIEraCheckGuideRoutineName = "UIEraCheckGuideRoutineName";
    const int FramesBeforeGuide = 3;

    /// <summary>Width needed to show tasks, gifts and technologies side by side.</summary>
    const float ThreePageWidth = 2330;

    [PopupField("Root/up/TopScroll")] UIEra_EraScrollContent eraScrollContent;
    [PopupField("Root/up/TopScroll/ViewPort/Content/item")] SceneObject gridEraItem;

    readonly List<EraItem> eraList = [];
    readonly Dictionary<eEraWidgetType, UIWidgetBase> widgetsDic = [];
    readonly Dictionary<eEraWidgetType, Animation> btnAnims = [];

    UIEraObjWidget controls = null!;
    TopResourceWidget topResBar = null!;
    eEraWidgetType activeWidget, highlightedButton;

    /// <summary>Whether tasks, gifts and, once unlocked, technologies are shown at the same time.</summary>
    bool showsAllPages;

    public enum eEraWidgetType { None, Castle, Era, Gift, Tech }

    /// <summary>The player's eras; an empty record until the server has sent them.</summary>
    public static EraInfo Eras => TaskGameData.I.EraTaskData ?? new();

    public override int PanelId { get; set; } = 71;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    public override bool PopBackEnabled => true;

    public override bool IsSeeThrough => Screen.IsWide;

    public bool ShowsTreeBesideTasks => IsPageVisible(eEraWidgetType.Tech) && IsPageVisible(eEraWidgetType.Era);

    IEnumerable<eEraWidgetType> VisiblePages => Enum.GetValues<eEraWidgetType>().Where(IsPageVisible);

    static bool IsScienceOpen => MenuOepnUtils.CheckFuncOpenState(ScienceKey);

    public static void Open(eEraWidgetType page) => PopupManager.I.ShowLayer<UIEra>(new UIEraData { OpenPage = page });

    /// <param name="targetEra">Index in the strip of the era to centre; null for the player's own.</param>
    public void SwitchPage(eEraWidgetType tp, int? targetEra = null)
    {
        HidePages();
        activeWidget = tp;
        Columns.OverrideWidth(sceneObject, tp == eEraWidgetType.Castle ? 0 : ThreePageWidth);
        showsAllPages = Columns.IsBroad(sceneObject);

        // The research window belongs to the technologies.
        if (tp != eEraWidgetType.Tech) PopupManager.I.ClosePopup<UIBuildingTechLevelUp>();

        eraScrollContent.JumpToChild(targetEra ?? Eras.curID - 1);
        ShowPages();
    }

    /// <summary>Returns the page, which is created on first use.</summary>
    public UIWidgetBase? GetWidget(eEraWidgetType tp) =>
        tp == eEraWidgetType.None ? null : widgetsDic.GetOrAdd(tp, CreatePage);

    public void FreshWidget()
    {
        controls.BtnLastEra.Active = eraScrollContent.SelectedIndex > 0;
        controls.BtnNextEra.Active = eraScrollContent.SelectedIndex < eraList.Count - 1;
        foreach (var page in VisiblePages) GetWidget(page)?.SetData();
    }

    /// <summary>Highlights the era closest to the centre.</summary>
    public void RefeshSelectedEra(int curCenter)
    {
        for (int i = 0; i < eraList.Count; i++) eraList[i].SetSelected(i == curCenter);
    }

    protected override object CreateContextData() => new UIEraData { OpenPage = (eEraWidgetType)Context!.mArgs[0] };

    protected override void OnLoad()
    {
        controls = getWidget<UIEraObjWidget>()!;
        topResBar = new(controls.GoResBar);
        controls.BtnLastEra.OnEachClick(() => OnClickEraItem(eraScrollContent.SelectedIndex - 1));
        controls.BtnNextEra.OnEachClick(() => OnClickEraItem(eraScrollContent.SelectedIndex + 1));
        BindMenuButton(controls.BtnEra, eEraWidgetType.Era);
        BindMenuButton(controls.BtnGift, eEraWidgetType.Gift);
        BindMenuButton(controls.BtnTech, eEraWidgetType.Tech);
        InitTopLab();
    }

    protected override void OnShown()
    {
        var data = InitData as UIEraData;
        var page = data?.OpenPage ?? eEraWidgetType.None;
        if (page == eEraWidgetType.None || (page == eEraWidgetType.Tech && !IsScienceOpen))
            page = eEraWidgetType.Era;

        MessageMgr.Send(new QuestInfoReq());
        topResBar.SetData();
        RefreshMarks();
        SwitchPage(page, data is { TargetEra: > 0 and var era } ? era - 1 : null);
        eraScrollContent.FinishGlide();
        RoutineMgr.StopRoutine(UIEraCheckGuideRoutineName);
        RoutineMgr.StartRoutine(CheckGuide(), UIEraCheckGuideRoutineName);
    }

    protected override void OnHidden()
    {
        RoutineMgr.StopRoutine(UIEraCheckGuideRoutineName);
        topResBar.Clear();
        HidePages();
        activeWidget = eEraWidgetType.None;
    }

    bool IsPageVisible(eEraWidgetType page) => page switch
    {
        _ when page == activeWidget => true,
        eEraWidgetType.Era or eEraWidgetType.Gift => showsAllPages,
        eEraWidgetType.Tech => showsAllPages && IsScienceOpen,
        _ => false,
    };

    UIWidgetBase CreatePage(eEraWidgetType page) => page switch
    {
        eEraWidgetType.Castle => new UIEra_CastleWidget(controls.PageCastle),
        eEraWidgetType.Era => new UIEra_EraWidget(controls.PageEra, eraScrollContent),
        eEraWidgetType.Gift => new UIEra_GiftWidget(controls.PageGift, eraScrollContent),
        _ => new UIEra_TechWidget(controls.PageTech, eraScrollContent),
    };

    void HidePages()
    {
        foreach (var page in widgetsDic.Values) page.SetRootVisible(false);
    }

    void ShowPages()
    {
        controls.TopTabRoot.Active = IsPageVisible(eEraWidgetType.Era) || IsPageVisible(eEraWidgetType.Gift);
        controls.MenuRoot.Active = activeWidget != eEraWidgetType.Castle;
        if (controls.MenuRoot.Active) HighlightButton(activeWidget);

        foreach (var page in VisiblePages) GetWidget(page)?.SetRootVisible(true);
        FreshWidget();
    }

    /// <summary>
    /// Shows as many pages as there is room for. If the window has become narrow while a technology is open above it, keeps only the tree.
    /// </summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        if (showsAllPages == Columns.IsBroad(sceneObject)) return;

        bool isAboutResearch = PopupManager.I.IsOnTop<UIBuildingTechLevelUp>();
        SwitchPage(isAboutResearch ? eEraWidgetType.Tech : activeWidget, eraScrollContent.SelectedIndex);
    }

    /// <summary>Creates a card for each era except the first, whose tasks are shown on the second one's card.</summary>
    void InitTopLab()
    {
        eraScrollContent.EraPanel = this;
        foreach (var (index, row) in CH<CChapterReward>.RawList().Skip(1).Index())
        {
            var item = eraScrollContent.AddCard(gridEraItem).Get<EraItem>();
            item.SetData(row);
            item.Icon.SceneObject.OnClick(() => OnClickEraItem(index));
            eraList.Add(item);
        }
    }

    void OnClickEraItem(int index)
    {
        if (index == eraScrollContent.SelectedIndex) return;

        eraScrollContent.JumpToChild(index);
        FreshWidget();
    }

    void BindMenuButton(SceneObject button, eEraWidgetType page)
    {
        btnAnims[page] = button.Get<Animation>();
        button.OnClick(() =>
        {
            if (page != activeWidget) SwitchPage(page);
        });
    }

    void HighlightButton(eEraWidgetType page)
    {
        if (page != highlightedButton) btnAnims.GetValueOrDefault(highlightedButton).Alive?.PlayDeselect();
        btnAnims[page].PlaySelect();
        highlightedButton = page;
    }

    /// <summary>Called when tasks have changed. The second event also follows a refused claim, to unblock the task's button.</summary>
    [PopupEvent(TEventType.EraTaskAck)]
    [PopupEvent(TEventType.ChapterQuestInfo)]
    void OnTasksChanged()
    {
        RefreshMarks();
        foreach (var page in VisiblePages.Where(page => page != eEraWidgetType.Tech))
            GetWidget(page)?.SetData();
    }

    [PopupEvent(TEventType.EraLevelUpAck)]
    void OnNewEra()
    {
        eraScrollContent.JumpToChild(Eras.curID - 1);
        FreshWidget();
        RefreshMarks();
    }

    /// <summary>Updates the locks and red dots of the strip and the menu.</summary>
    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.EraGetGiftAck)]
    void RefreshMarks()
    {
        int gifts = Eras.TotalGiftRedCount();
        controls.BtnTech.Active = IsScienceOpen;
        controls.TaskRed.Active = UIEra_EraWidget.HasNews;
        controls.GiftRed.Active = gifts > 0;
        controls.GiftRed.Get<Text>("Num").Value = $"{gifts}";
        controls.CastleRed.Active = UIEra_CastleWidget.CheckCastleUpdate();
        eraList.ForEach(item => item.Refresh());
    }

    /// <summary>
    /// Starts the guide, which points at the menu. The castle's page has no menu, so no guide either. Waits while another window is on top,
    /// such as the celebration of a new era, and while there are gifts to claim on the open page.
    /// </summary>
    IEnumerator CheckGuide()
    {
        for (int i = 0; i < FramesBeforeGuide; i++) yield return null;
        while (IsBusy()) yield return null;
        if (controls.MenuRoot.Active)
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.UIEraCityPageOpen, Eras.curID);
    }

    bool IsBusy()
    {
        bool isCovered = PopupManager.I.Top != Context;
        bool awaitsGift = activeWidget == eEraWidgetType.Gift && Eras.TotalGiftRedCount() > 0;
        return isCovered || awaitsGift;
    }
}
