namespace UI;

public sealed class UIEraData : PopupData
{
    public UIEra.eEraWidgetType OpenPage;

    /// <summary>The era to bring to the middle; 0 is the player's own.</summary>
    public int TargetEra;
}

/// <summary>The controls of the era window.</summary>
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
/// A strip of the eras over the tasks, the gifts or the technologies of the chosen one; on a broad page all three stand side by side.
/// The castle's page stands alone.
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

    /// <summary>The breadth at which tasks, gifts and technologies stand side by side.</summary>
    const float ThreePages = 2330;

    [PopupField("Root/up/TopScroll")] UIEra_EraScrollContent eraScrollContent;
    [PopupField("Root/up/TopScroll/ViewPort/Content/item")] SceneObject gridEraItem;

    readonly List<EraItem> eraList = [];
    readonly Dictionary<eEraWidgetType, UIWidgetBase> widgetsDic = [];
    readonly Dictionary<eEraWidgetType, Animation> btnAnims = [];

    UIEraObjWidget controls = null!;
    TopResourceWidget topResBar = null!;
    eEraWidgetType activeWidget, litButton;

    /// <summary>There is room for tasks, gifts and technologies at once.</summary>
    bool showsAllPages;

    public enum eEraWidgetType { None, Castle, Era, Gift, Tech }

    /// <summary>The player's eras; an empty record until the server has told.</summary>
    public static EraInfo Eras => TaskGameData.I.EraTaskData ?? new();

    public override int PanelId { get; set; } = 71;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    public override bool PopBackEnabled => true;

    public override bool IsSeeThrough => Screen.IsWide;

    public bool ShowsTreeBesideTasks => IsInSight(eEraWidgetType.Tech) && IsInSight(eEraWidgetType.Era);

    IEnumerable<eEraWidgetType> PagesInSight => Enum.GetValues<eEraWidgetType>().Where(IsInSight);

    static bool IsScienceOpen => MenuOepnUtils.CheckFuncOpenState(ScienceKey);

    public static void Open(eEraWidgetType page) => PopupManager.I.ShowLayer<UIEra>(new UIEraData { OpenPage = page });

    /// <param name="targetEra">The index in the strip to bring to the middle; null for that of the player's era.</param>
    public void SwitchPage(eEraWidgetType tp, int? targetEra = null)
    {
        HidePages();
        activeWidget = tp;
        Columns.Widen(sceneObject, tp == eEraWidgetType.Castle ? 0 : ThreePages);
        showsAllPages = Columns.IsBroad(sceneObject);

        // The window of a research may stand beside the tree, but not beside another page.
        if (tp != eEraWidgetType.Tech) PopupManager.I.ClosePopup<UIBuildingTechLevelUp>();

        eraScrollContent.JumpToChild(targetEra ?? Eras.curID - 1);
        ShowPages();
    }

    /// <summary>A page is made when it is first asked for.</summary>
    public UIWidgetBase? GetWidget(eEraWidgetType tp) =>
        tp == eEraWidgetType.None ? null : widgetsDic.GetOrAdd(tp, MakePage);

    public void FreshWidget()
    {
        controls.BtnLastEra.Active = eraScrollContent.ChosenIndex > 0;
        controls.BtnNextEra.Active = eraScrollContent.ChosenIndex < eraList.Count - 1;
        foreach (var page in PagesInSight) GetWidget(page)?.SetData();
    }

    /// <summary>Moves the highlight to the era that is nearest to the middle.</summary>
    public void RefeshSelectedEra(int curCenter)
    {
        for (int i = 0; i < eraList.Count; i++) eraList[i].SetSelected(i == curCenter);
    }

    protected override object CreateContextData() => new UIEraData { OpenPage = (eEraWidgetType)Context!.mArgs[0] };

    protected override void OnLoad()
    {
        controls = getWidget<UIEraObjWidget>()!;
        topResBar = new(controls.GoResBar);
        controls.BtnLastEra.OnEachClick(() => OnClickEraItem(eraScrollContent.ChosenIndex - 1));
        controls.BtnNextEra.OnEachClick(() => OnClickEraItem(eraScrollContent.ChosenIndex + 1));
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
        FreshMarks();
        SwitchPage(page, data is { TargetEra: > 0 and var era } ? era - 1 : null);
        eraScrollContent.Settle();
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

    bool IsInSight(eEraWidgetType page) => page switch
    {
        _ when page == activeWidget => true,
        eEraWidgetType.Era or eEraWidgetType.Gift => showsAllPages,
        eEraWidgetType.Tech => showsAllPages && IsScienceOpen,
        _ => false,
    };

    UIWidgetBase MakePage(eEraWidgetType page) => page switch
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
        controls.TopTabRoot.Active = IsInSight(eEraWidgetType.Era) || IsInSight(eEraWidgetType.Gift);
        controls.MenuRoot.Active = activeWidget != eEraWidgetType.Castle;
        if (controls.MenuRoot.Active) LightButton(activeWidget);

        foreach (var page in PagesInSight) GetWidget(page)?.SetRootVisible(true);
        FreshWidget();
    }

    /// <summary>Shows as many pages as the window has room for: in a narrower one only the tree, if a technology lies over it.</summary>
    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged()
    {
        if (showsAllPages == Columns.IsBroad(sceneObject)) return;

        bool isAboutResearch = PopupManager.I.IsOnTop<UIBuildingTechLevelUp>();
        SwitchPage(isAboutResearch ? eEraWidgetType.Tech : activeWidget, eraScrollContent.ChosenIndex);
    }

    /// <summary>Makes a card for each era. The first has none: its tasks have a window of their own.</summary>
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
        if (index == eraScrollContent.ChosenIndex) return;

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

    void LightButton(eEraWidgetType page)
    {
        if (page != litButton) btnAnims.GetValueOrDefault(litButton).Alive?.PlayLeave();
        btnAnims[page].PlayArrive();
        litButton = page;
    }

    /// <summary>Called when tasks have changed. The second event comes after a refused claim, too, and frees the task's button.</summary>
    [PopupEvent(TEventType.EraTaskAck)]
    [PopupEvent(TEventType.ChapterQuestInfo)]
    void OnTasksChanged()
    {
        FreshMarks();
        foreach (var page in PagesInSight.Where(page => page != eEraWidgetType.Tech))
            GetWidget(page)?.SetData();
    }

    [PopupEvent(TEventType.EraLevelUpAck)]
    void OnNewEra()
    {
        eraScrollContent.JumpToChild(Eras.curID - 1);
        FreshWidget();
        FreshMarks();
    }

    /// <summary>Shows the locks and red dots of the strip and the menu.</summary>
    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.EraGetGiftAck)]
    void FreshMarks()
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
    /// The guides point at the menu, which the castle's page doesn't have. They wait until a new era has been celebrated, and a player who
    /// has come for a gift has seen it.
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
