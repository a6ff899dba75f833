using Game.Level;

namespace UI;

/// <summary>What the alliance has on the map: its fortresses, built or to be built, and its flags.</summary>
[Beside(typeof(UIChat))]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("AllianceWar/UIAllianceWarList")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceWarTerritoryList : HistoricPopup
{
    const string Tabs = "Root/TopBar/Tab/tabs/";
    const string MapButton = "Root/TopBar/AllianceWar/ShowMapBtn/Icon";
    const string Forts = "Root/FortressRoot", FortPage = Forts + "/PageFortress/";
    const string Flags = "Root/FlagRoot", FlagPage = Flags + "/PageFlag/";
    const string Areas = "Root/TerritoryListRoot";

    /// <summary>The server's switches for the two pages.</summary>
    const int FortSwitch = 29, FlagSwitch = 30;

    const int SecondsBetweenQuestions = 60;

    [PopupField(Forts)] SceneObject fortressRoot;
    [PopupField(Flags)] SceneObject flagRoot;
    [PopupField(Areas)] SceneObject territoryListRoot;
    [PopupField("Root/NoOpenTips")] SceneObject noOpenTips;
    [PopupField(FortPage + "Top/Coordinate")] SceneObject fortressPosRoot;
    [PopupField(FortPage + "Top/Coordinate/Line/Text")] Text fortressPos;
    [PopupField(FortPage + "ScrollView/Viewport/Content/Item")] SceneObject fortTemplate;
    [PopupField(FortPage + "ScrollView/Viewport/Content/TerritoryTip")] SceneObject altars;
    [PopupField(FlagPage + "Top/Title")] Text flagCount;
    [PopupField(FlagPage + "ScrollView")] ScrollViewPro flagScrollView;
    [PopupField(FlagPage + "Empty/Text")] Text noFlags;
    [PopupField(Tabs + "tab1")] SkelnTab fortTab;
    [PopupField(Tabs + "tab2")] SkelnTab flagTab;
    [PopupField(Tabs + "tab3")] SkelnTab areaTab;

    readonly List<UIAllianceWarTerritoryFortressInfo> fortRows = [];
    readonly Dictionary<SceneObject, UIAllianceWarTerritoryFlagInfo> flagRows = [];
    readonly Dictionary<int, UIAllianceWarTerritoryInfo> areaRows = [];
    AltarPanel altarPanel = null!;
    int secondsOpen;

    static LAllianceTerritoryBuilding Territory => LAllianceTerritoryBuilding.I;

    /// <summary>The key of why the alliance can't place another flag; null if it can.</summary>
    static string? ReasonAgainstFlag
    {
        get
        {
            if (Territory.MaxFlagsCount == 0) return "Alliance_Territory_No_Fort_Flag_Desc";
            if (Territory.Flags.Count >= Territory.MaxFlagsCount) return "Union_territory_flag_limit_desc";
            if (CUnionTerritory.FlagCfg is not { } row) return "Union_territory_flag_limit_desc";
            if (!UIAllianceWarTerritoryFortressInfo.IsConditionFinish(row)) return "ErrCodeUnionFortCannotBuild";

            bool mayBuild = LAllianceMgr.I.HavePermission(TerritoryUtils.RightToBuild(row));
            return mayBuild ? null : "Union_territory_build_permission_limit_desc";
        }
    }

    protected override void OnLoad()
    {
        sceneObject.Child(FlagPage + "Add").OnClick(
            () => TerritoryUtils.GoToBuild(CUnionTerritory.FlagCfg!, ShowMap), unless: () => ReasonAgainstFlag);
        sceneObject.Child(FortPage + "Top/Title/TipBtn").OnClick(() => ExplainKind(UnionTerritoryType.Fort));
        sceneObject.Child(FlagPage + "Top/Title/TipBtn").OnClick(() => ExplainKind(UnionTerritoryType.Flag));
        foreach (var tab in (SkelnTab[])[fortTab, flagTab, areaTab]) tab.Changed += _ => ShowPage();

        foreach (var row in CH<CUnionTerritory>.RawList().Where(row => row.TerritoryType == UnionTerritoryType.Fort))
            fortRows.Add(new(fortTemplate.Clone(fortTemplate.Parent!), row, ShowMap));
        fortTemplate.Active = false;
        fortressPos.SceneObject.OnClick(() => fortRows[0].GoThere());

        altarPanel = new(altars, sceneObject.Child(Tabs + "tab1/red"));
        sceneObject.Child(Areas + "/Top/Title/TipBtn")
            .OnClick(() => UIActivityRules.Explain("Alliance_Land_Areas", "Union_War_Building_Rules"));
        sceneObject.Child(Areas + "/NoHaveBtn").OnClick(FindArea);
        sceneObject.Child(MapButton).OnClick(ShowAreasOnMap);
    }

    protected override void OnShown()
    {
        fortTab.On = true;
        AskForNews();
        ShowPage();
        secondsOpen = 0;
        Every(1, Tick);
    }

    static void AskForNews()
    {
        LAllianceAltar.I.ReqUnionAltar();
        LAllianceWar.I.UnionWarReq();
        LAllianceMgr.I.UnionReq(LPlayer.I.UnionID);
        RankNewMgr.I.ReqRankList(RankTypeUnionWarPoint, 0, LPlayer.I.UnionID);
    }

    void Tick()
    {
        fortRows.ForEach(row => row.ShowProgress());
        foreach (var row in flagRows.Values) row.ShowProgress();
        foreach (var row in areaRows.Values) row.UpdateStoreGold();
        altarPanel.ShowButton();

        // Nobody tells what gathers at the altars.
        secondsOpen++;
        if (secondsOpen % SecondsBetweenQuestions == 0) LAllianceAltar.I.ReqUnionAltar();
    }

    protected override void OnHidden()
    {
        fortRows.ForEach(row => row.Clear());
        foreach (var row in flagRows.Values) row.Clear();
    }

    [PopupEvent(TEventType.UnionAltarAck)]
    [PopupEvent(TEventType.UnionAltarCollectAck)]
    void OnAltars() => altarPanel.Show();

    [PopupEvent(TEventType.AllianceWarAreaInfoUpdate)]
    [PopupEvent(TEventType.RankListAck)]
    void UpdateShowInfo()
    {
        var areas = AllianceGameData.I.AllianceWarData.OwnerCentralCityList;
        sceneObject.Get<Text>(Areas + "/Top/Title").Value =
            LocalizationMgr.Format("Union_War_Territory_Text", areas.Count, MetaConfig.UnionWarBuildingNum);
        sceneObject.Child(Areas + "/NoHaveBtn").Active = areas.Count == 0;
        ShowShareOfGold(areas.Sum(area => area.storedGold));
        ListAreas(areas);
    }

    void ListAreas(List<CentralCityInfo> areas)
    {
        foreach (int gone in areaRows.Keys.Where(id => !areas.Exists(area => area.cfgID == id)).ToArray())
        {
            areaRows[gone].Root.Destroy();
            areaRows.Remove(gone);
        }

        var template = sceneObject.Child(Areas + "/Template/Item");
        var list = sceneObject.Child(Areas + "/Scroll View/Viewport/Content");
        foreach (var area in areas)
        {
            var row = areaRows.GetOrAdd(area.cfgID, _ => new(template.Clone(list), ShowMap));
            row.UpdateShowInfo(area);
        }
    }

    /// <summary>What has gathered in all areas, the player's share of that, and how much it comes to.</summary>
    void ShowShareOfGold(long stored)
    {
        float share = RankNewMgr.I.GetSelfPointPercentage();
        string[] totals = [UIStringUtils.ExchangeValue(stored), $"{share * 100:F1}%", UIStringUtils.ExchangeValue((long)(share * stored))];
        for (int item = 0; item < totals.Length; item++)
            sceneObject.Get<Text>($"{Areas}/Top/Reward/Item{item + 1}/Num").Value = totals[item];
    }

    [PopupEvent(TEventType.AllianceWarCentralCityInfoAck)]
    void OnAreaTold(CentralCityInfo area) => UpdateShowInfo();

    [PopupEvent(TEventType.AllianceWarAreaGiveUp)]
    [PopupEvent(TEventType.AllianceWarAreaRobbed)]
    void OnAreaLost(int area) => UpdateShowInfo();

    [PopupEvent(TEventType.UnionFortsInfo)]
    [PopupEvent(TEventType.AllianceInfoChange)]
    void RefreshFortress()
    {
        // Who has none sees only the first one that can be built.
        foreach (var (place, row) in fortRows.Index())
        {
            row.Root.Active = place == 0 || Territory.HaveFort;
            row.Refresh();
        }

        // At the head of the page stands where the first one is.
        string? firstPlace = fortRows is [var first, ..] ? first.Place : null;
        fortressPosRoot.Active = firstPlace != null;
        fortressPos.Value = firstPlace ?? "";

        // Where a fortress has fallen, the land around its flags still holds them.
        altars.Active = Territory.HaveFort || Territory.Flags.Count > 0;
        UpdateFlagsInfo();
    }

    [PopupEvent(TEventType.UnionFortsInfoDel)]
    void OnFortGone(int row) => RefreshFortress();

    [PopupEvent(TEventType.UnionFlagsInfo)]
    void UpdateFlagsInfo()
    {
        var flags = Territory.Flags;
        flagCount.Value = $"{LocalizationMgr.Get("Union_territory_label_2")} {flags.Count}/{Territory.MaxFlagsCount}";
        var price = sceneObject.Child(FlagPage + "Cost");
        price.Active = flags.Count < Territory.MaxFlagsCount && CUnionTerritory.FlagCfg != null;
        if (price.Active) TerritoryPrice.Show(price.Get<Text>("Have"), CUnionTerritory.FlagCfg!);
        noFlags.SceneObject.Parent!.Active = flags is [];
        noFlags.Value = LocalizationMgr.Get(Territory.MaxFlagsCount == 0 ? "Alliance_Territory_No_Fort_Flag_Desc" : "Common_nothing_here");
        flagScrollView.SetRows(flags, FillFlag, resetPos: false);
    }

    void ShowPage()
    {
        bool isFort = fortTab.On && LSwitchMgr.I.IsFunctionOpen(FortSwitch);
        bool isFlag = flagTab.On && LSwitchMgr.I.IsFunctionOpen(FlagSwitch);
        fortressRoot.Active = isFort;
        flagRoot.Active = isFlag;
        territoryListRoot.Active = areaTab.On;
        sceneObject.Child(MapButton).Active = areaTab.On;
        noOpenTips.Active = !isFort && !isFlag && !areaTab.On;
        RefreshFortress();
        UpdateShowInfo();
    }

    void FillFlag(SceneObject cell, FlagInfo flag)
    {
        if (!flagRows.TryGetValue(cell, out var row))
        {
            row = new(cell, ShowMap);
            flagRows[cell] = row;
        }
        row.UpdateShowInfo(flag);
    }

    /// <summary>Leads to the area nearest to the player's city. Its window opens when the camera has come there.</summary>
    void FindArea()
    {
        if (LRandomMapBuilding.I.cityNearWarBuilding is not { IntPos: var (x, z) }) return;

        MainTabs.GoTo(
            WORLD, () => RMap.JumpIntoTargetPosition(x, z - TerritoryBuildingRow.CameraDistance, Open, forceMoving: true), ShowMap);

        void Open()
        {
            if (AllianceGameData.I.AllianceWarData.GetCentralCityInfoByPos(x, z) is { } building)
                PopupManager.I.ShowPanel<UIAllianceWarBuilding>(building);
        }
    }

    /// <summary>Closes what would lie over the map.</summary>
    void ShowMap()
    {
        Close();
        WndMgr.Hide<UIChat>();
    }

    void ShowAreasOnMap() => FieldVisit.I.LeaveFirst(() =>
    {
        ShowMap();
        AllianceGameData.I.AllianceWarData.IsAutoOpenUIAllianceWarArea = true;

        // From the city the camera first comes to the map.
        bool isFromCity = WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.CITY;
        if (isFromCity) WorldSwitchMgr.I.AddWolrdSwitchAction(() => UIMainPopup.I?.Map.RiseToParchment());
        MainTabs.Switch(WORLD);
        if (!isFromCity) UIMainPopup.I?.Map.RiseToParchment();
    });

    /// <summary>Says what such a building is for, whether or not the alliance can have one.</summary>
    static void ExplainKind(UnionTerritoryType type)
    {
        var row = CH<CUnionTerritory>.RawList().Find(row => row.TerritoryType == type);
        UIActivityRules.Explain(row?.Name ?? "Union_War_Building_Name", row?.Desc ?? "Union_War_Building_Tips");
    }
}
