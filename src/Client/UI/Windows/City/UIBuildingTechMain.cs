using Game.Data;

namespace UI;

/// <summary>All that the city can research: a tab for each page, and on it a row for each seat, which a level of the castle opens.</summary>
[Popup("Hero/UIcj", Level = UIWidgetType.WT_Layer)]
public sealed class UIBuildingTechMain : HistoricPopupLayer
{
    [PopupField("Root/up/sp_castle")] Image m_ImgBaseIcon;
    [PopupField("Root/up/sp_castle_di")] Text m_LabBaseLv;
    [PopupField("Root/sroll_rect/ScrollView")] UIGrid m_ScrollViewPro;
    [PopupField("Root/MenuRoot/Menu/Btn1")] BuildingTechTab m_ObjBtnTab;
    [PopupField("Root/TopResource")] TopResourceWidget m_TopResBar;

    readonly Dictionary<int, BuildingTechTab> m_ListBtn = [];

    /// <summary>The grid uses its rows again and again, and each keeps its widget.</summary>
    readonly Dictionary<SceneObject, SvpItem> m_ListItem = [];

    int m_CurPage;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    static BuildSeatData Seats => GameData.I.BuildSeat;

    protected override object CreateContextData() => new CreateData { enterIndex = (int)Context!.mArgs[0] };

    protected override void OnLoad()
    {
        m_ImgBaseIcon.SceneObject.OnClick(() => Research.Castle.OpenLevelUp());
        foreach (int page in Seats.mTypes)
        {
            var tab = m_ListBtn[page] = m_ObjBtnTab.SceneObject.Clone(m_ObjBtnTab.SceneObject.Parent).Get<BuildingTechTab>();
            tab.SetInfo(page);
            tab.OnClickCallback = OnChangePage;
        }
        m_ObjBtnTab.SceneObject.Active = false;
    }

    protected override void OnShown()
    {
        m_TopResBar.SetData();
        OnChangePage(PageOf((InitData as CreateData)?.enterIndex ?? 0));
        UpdateBaseInfo();
        Every(1, RefreshTime);
        Research.AnnounceResults(this);
    }

    protected override void OnHidden() => m_TopResBar.Clear();

    /// <summary>Whoever leads here names a page, or a technology whose page it is.</summary>
    static int PageOf(int pageOrTech) => Seats.mTypes.Contains(pageOrTech) ? pageOrTech : CH<CBuildSeat>.I(pageOrTech)?.Type ?? Seats.mTypes[0];

    void OnChangePage(int page)
    {
        m_CurPage = page;
        foreach (var (type, tab) in m_ListBtn) tab.SetState(type == page);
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
        m_ScrollViewPro.Clear();
        foreach (var (_, techs) in Seats.GetBuildSeatTechByType(m_CurPage)!.OrderBy(seat => seat.Key))
        {
            var row = m_ScrollViewPro.AddItem();
            if (!m_ListItem.TryGetValue(row, out var seat)) seat = m_ListItem[row] = new SvpItem(row);
            seat.Show(techs);
        }
    }

    void UpdateBaseInfo()
    {
        m_LabBaseLv.Value = $"Lv.{Research.Castle.CurLevel}";
        Research.Castle.ShowIcon(m_ImgBaseIcon);
    }

    void RefreshTime()
    {
        foreach (var seat in m_ListItem.Values) seat.UpdateTime();
    }

    public sealed class CreateData : PopupData
    {
        /// <summary>The page to show first.</summary>
        public int enterIndex;
    }

    /// <summary>The technologies that one level of the castle opens.</summary>
    sealed class SvpItem(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("sp_bg")] SceneObject ObjUnlockRoot;
        [PopupField("sp_bg/lab_lv")] Text LabLimitLv;
        [PopupField("Lock")] SceneObject ObjLockRoot;
        [PopupField("Lock/sp_bg1_Defualt/lab_lv_Defualt")] Text LabLimitLv2;
        [PopupField("hlg/item")] SceneObject ObjItemBase;

        readonly List<BuildingItem> BuildingItemList = [];

        public void Show(List<CBuildSeat> techs)
        {
            int level = techs[0].MainTownLevel;
            LabLimitLv.Value = LabLimitLv2.Value = $"{level}";
            ObjLockRoot.Active = Research.Castle.CurLevel < level;
            ObjUnlockRoot.Active = !ObjLockRoot.Active;

            ObjItemBase.Active = false;
            while (BuildingItemList.Count < techs.Count) BuildingItemList.Add(new BuildingItem(ObjItemBase.Clone(ObjItemBase.Parent)));
            foreach (var (i, tile) in BuildingItemList.Index())
            {
                tile.rootObj.Active = i < techs.Count;
                if (!tile.rootObj.Active) continue;

                tile.m_TypeID = techs[i].Id;
                tile.Refresh();
            }
        }

        public void UpdateTime()
        {
            foreach (var tile in BuildingItemList)
                if (tile.rootObj.Active) tile.UpdateTime();
        }
    }

    sealed class BuildingItem(SceneObject root) : TechTile(root)
    {
        protected override bool IsOpen => Research.Castle.CurLevel >= Tech.BaseLimitLevel;
    }
}
