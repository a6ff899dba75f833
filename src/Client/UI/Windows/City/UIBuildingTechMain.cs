namespace UI;

/// <summary>The city's technologies, with a tab for each page. Each row requires a certain castle level.</summary>
[Popup("Hero/UIcj", Level = UIWidgetType.WT_Layer)]
public sealed class UIBuildingTechMain : HistoricPopupLayer
{
    [PopupField("Root/up/sp_castle")] Image imgBaseIcon;
    [PopupField("Root/up/sp_castle_di")] Text labBaseLv;
    [PopupField("Root/sroll_rect/ScrollView")] UIGrid scrollViewPro;
    [PopupField("Root/MenuRoot/Menu/Btn1")] BuildingTechTab objBtnTab;
    [PopupField("Root/TopResource")] TopResourceWidget topResBar;

    readonly Dictionary<int, BuildingTechTab> tabs = [];

    /// <summary>Widgets by row. The grid reuses its rows, so each keeps its widget.</summary>
    readonly Dictionary<SceneObject, SvpItem> listItem = [];

    int curPage;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    static BuildSeatData Seats => BuildSeatData.I;

    protected override object CreateContextData() => new CreateData { enterIndex = (int)Context!.mArgs[0] };

    protected override void OnLoad()
    {
        imgBaseIcon.SceneObject.OnClick(() => Research.Castle.OpenLevelUp());
        foreach (int page in Seats.mTypes)
        {
            var tab = objBtnTab.SceneObject.Clone(objBtnTab.SceneObject.Parent).Get<BuildingTechTab>();
            tab.SetInfo(page);
            tab.OnClickCallback = OnChangePage;
            tabs[page] = tab;
        }

        objBtnTab.SceneObject.Active = false;
    }

    protected override void OnShown()
    {
        topResBar.SetData();
        OnChangePage(PageOf((InitData as CreateData)?.enterIndex ?? 0));
        UpdateBaseInfo();
        Every(1, RefreshTime);
        Research.AnnounceResults(this);
    }

    protected override void OnHidden() => topResBar.Clear();

    /// <summary>Callers pass either a page or a technology, in which case this returns the technology's page.</summary>
    static int PageOf(int pageOrTech) =>
        Seats.mTypes.Contains(pageOrTech) ? pageOrTech : CH<CBuildSeat>.I(pageOrTech)?.Type ?? Seats.mTypes[0];

    void OnChangePage(int page)
    {
        curPage = page;
        foreach (var (type, tab) in tabs) tab.SetState(type == page);
        UpdateList();
    }

    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.UpdateTech)]
    void OnTechsChanged()
    {
        UpdateList();
        UpdateBaseInfo();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void UpdateList()
    {
        scrollViewPro.Clear();
        foreach (var (_, techs) in Seats.GetBuildSeatTechByType(curPage)!.OrderBy(seat => seat.Key))
        {
            var row = scrollViewPro.AddItem();
            listItem.GetOrAdd(row, root => new SvpItem(root)).Show(techs);
        }
    }

    void UpdateBaseInfo()
    {
        labBaseLv.Value = $"Lv.{Research.Castle.CurLevel}";
        Research.Castle.ShowIcon(imgBaseIcon);
    }

    void RefreshTime()
    {
        foreach (var seat in listItem.Values) seat.UpdateTime();
    }

    public sealed class CreateData : PopupData
    {
        /// <summary>The page to show first, or a technology on it.</summary>
        public int enterIndex;
    }

    /// <summary>A row of technologies that share the required castle level.</summary>
    sealed class SvpItem(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("sp_bg")] SceneObject objUnlockRoot;
        [PopupField("sp_bg/lab_lv")] Text labLimitLv;
        [PopupField("Lock")] SceneObject objLockRoot;
        [PopupField("Lock/sp_bg1_Defualt/lab_lv_Defualt")] Text labLimitLv2;
        [PopupField("hlg/item")] SceneObject objItemBase;

        readonly List<BuildingItem> buildingItemList = [];

        public void Show(List<CBuildSeat> techs)
        {
            int level = techs[0].MainTownLevel;
            labLimitLv.Value = $"{level}";
            labLimitLv2.Value = $"{level}";
            objLockRoot.Active = Research.Castle.CurLevel < level;
            objUnlockRoot.Active = !objLockRoot.Active;

            objItemBase.Active = false;
            while (buildingItemList.Count < techs.Count)
                buildingItemList.Add(new BuildingItem(objItemBase.Clone(objItemBase.Parent)));
            UIHelper.FillSlots(buildingItemList, techs, (tile, tech) =>
            {
                tile.m_TypeID = tech.Id;
                tile.Refresh();
            });
        }

        public void UpdateTime()
        {
            foreach (var tile in buildingItemList)
                if (tile.rootObj.Active) tile.UpdateTime();
        }
    }

    sealed class BuildingItem(SceneObject root) : TechTile(root)
    {
        protected override bool IsOpen => Research.Castle.CurLevel >= Tech.BaseLimitLevel;
    }
}
