using Game.Level;

namespace UI;

/// <summary>The alliance's possessions on the map, with one page each for fortresses, flags and areas.</summary>
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("AllianceWar/UIAllianceWarList")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceWarTerritoryList : HistoricPopup
{
    const string Tabs = "Root/TopBar/Tab/tabs/";

    [PopupField("Root/FortressRoot")] TerritoryForts forts;
    [PopupField("Root/FlagRoot")] TerritoryFlags flags;
    [PopupField("Root/TerritoryListRoot")] TerritoryAreas areas;
    [PopupField("Root/NoOpenTips")] SceneObject noOpenTips;
    [PopupField("Root/TopBar/AllianceWar/ShowMapBtn/Icon")] SceneObject mapButton;
    [PopupField(Tabs + "tab1")] SkelnTab fortTab;
    [PopupField(Tabs + "tab2")] SkelnTab flagTab;
    [PopupField(Tabs + "tab3")] SkelnTab areaTab;

    internal SceneObject FortDot => fortTab.SceneObject.Child("red");

    /// <summary>Explains what this type of building is for, whether or not the alliance can build one.</summary>
    internal static void ExplainKind(UnionTerritoryType type)
    {
        var row = CH<CUnionTerritory>.RawList().Find(row => row.TerritoryType == type);
        UIActivityRules.Explain(row?.Name ?? "Union_War_Building_Name", row?.Desc ?? "Union_War_Building_Tips");
    }

    /// <summary>Closes the windows that would cover the map.</summary>
    internal void ShowMap()
    {
        Close();
        WndMgr.Hide<UIChat>();
    }

    protected override void OnLoad()
    {
        foreach (var tab in (SkelnTab[])[fortTab, flagTab, areaTab]) tab.Changed += _ => ShowPage();
        mapButton.OnClick(ShowAreasOnMap);
    }

    protected override void OnShown()
    {
        fortTab.On = true;
        RequestUpdates();
        ShowPage();
    }

    static void RequestUpdates()
    {
        LAllianceAltar.I.ReqUnionAltar();
        LAllianceWar.I.UnionWarReq();
        LAllianceMgr.I.UnionReq(LPlayer.I.UnionID);
        RankNewMgr.I.ReqRankList(RankTypeUnionWarPoint, 0, LPlayer.I.UnionID);
    }

    void ShowPage()
    {
        bool isFort = fortTab.On && LSwitchMgr.I.IsFunctionOpen(SwitchConfig.UNION_TERRITORY_FORTRESS_SHOW_SWITCH);
        bool isFlag = flagTab.On && LSwitchMgr.I.IsFunctionOpen(SwitchConfig.UNION_TERRITORY_FLAG_SWITCH);
        forts.rootObj.Active = isFort;
        flags.rootObj.Active = isFlag;
        areas.rootObj.Active = areaTab.On;
        mapButton.Active = areaTab.On;
        noOpenTips.Active = !isFort && !isFlag && !areaTab.On;

        forts.Refresh();
        flags.Refresh();
        areas.Refresh();
    }

    void ShowAreasOnMap() => FieldVisit.I.RunAfterLeaving(() =>
    {
        ShowMap();
        AllianceGameData.I.AllianceWarData.IsAutoOpenUIAllianceWarArea = true;

        // If the map isn't shown yet, the camera first has to switch to it.
        bool mustSwitch = WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.CITY;
        if (mustSwitch) WorldSwitchMgr.I.AddWolrdSwitchAction(() => UIMainPopup.I?.Parchment.QueueRise());
        MainTabs.Switch(WORLD);
        if (!mustSwitch) UIMainPopup.I?.Parchment.QueueRise();
    });
}
