using Game.Data;

namespace UI;

/// <summary>What the alliance has on the map: its fortresses, built or to be built, and its flags.</summary>
[Popup("AllianceWar/UIAllianceWarList")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceWarTerritoryList : HistoricPopup
{
    const string Forts = "Root/FortressRoot", Flags = "Root/FlagRoot", FlagPage = Flags + "/PageFlag/", FortPage = Forts + "/PageFortress/", Tabs = "Root/TopBar/Tab/tabs/";
    const int FortSwitch = 29, FlagSwitch = 30;

    [PopupField(Forts)] SceneObject fortressRoot;
    [PopupField(Flags)] SceneObject flagRoot;
    [PopupField("Root/NoOpenTips")] SceneObject noOpenTips;
    [PopupField(FortPage + "Top/Coordinate")] SceneObject fortressPosRoot;
    [PopupField(FortPage + "ScrollView/Viewport/Content/Item")] SceneObject fortTemplate;
    [PopupField(FortPage + "ScrollView/Viewport/Content/TerritoryTip")] SceneObject altars;
    [PopupField(FlagPage + "Top/Title")] Text flagCount;
    [PopupField(FlagPage + "ScrollView")] ScrollViewPro flagScrollView;
    [PopupField(Tabs + "tab1")] SkelnTab fortTab;
    [PopupField(Tabs + "tab2")] SkelnTab flagTab;
    [PopupField(Tabs + "tab3")] SkelnTab areaTab;

    readonly List<UIAllianceWarTerritoryFortressInfo> fortRows = [];
    readonly Dictionary<SceneObject, UIAllianceWarTerritoryFlagInfo> flagRows = [];
    List<FlagInfo> flags = [];

    static LAllianceTerritoryBuilding Territory => LAllianceTerritoryBuilding.I;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/TopBar/CloseBtn").OnClick(() => Close());
        sceneObject.Child(FlagPage + "Add").OnClick(PlaceFlag);
        sceneObject.Child(FortPage + "Top/Title/TipBtn").OnClick(() => Explain(CH<CUnionTerritory>.RawList().FirstOrDefault()));
        sceneObject.Child(FlagPage + "Top/Title/TipBtn").OnClick(() => Explain(CUnionTerritory.FlagCfg));
        flagScrollView.onInitializeItem = FillFlag;
        foreach (var tab in (SkelnTab[])[fortTab, flagTab, areaTab]) tab.Changed += _ => ShowPage();

        foreach (var row in CH<CUnionTerritory>.RawList().Where(row => row.TerritoryType == UnionTerritoryType.Fort))
            fortRows.Add(new(fortTemplate.Clone(fortTemplate.Parent!), row, () => Close()));
        fortTemplate.Active = altars.Active = fortressPosRoot.Active = false;
    }

    protected override void OnShown()
    {
        fortTab.On = true;
        ShowPage();
        Every(1, () =>
        {
            fortRows.ForEach(row => row.ShowProgress());
            foreach (var row in flagRows.Values) row.ShowProgress();
        });
    }

    [PopupEvent(TEventType.UnionFortsInfo)]
    void RefreshFortress()
    {
        // Who has none sees only the first one that can be built.
        foreach (var (place, row) in fortRows.Index())
        {
            row.Root.Active = place == 0 || Territory.HaveFort;
            row.Refresh();
        }
        UpdateFlagsInfo();
    }

    [PopupEvent(TEventType.UnionFortsInfoDel)]
    void OnFortGone(int row) => RefreshFortress();

    [PopupEvent(TEventType.UnionFlagsInfo)]
    void UpdateFlagsInfo()
    {
        flags = Territory.Flags;
        flagCount.Value = $"{LocalizationMgr.Get("Union_territory_label_2")} {flags.Count}/{Territory.MaxFlagsCount}";
        flagScrollView.maxNum = flags.Count;
        flagScrollView.refresh_list();
    }

    void ShowPage()
    {
        bool isFort = fortTab.On && LSwitchMgr.I.IsFunctionOpen(FortSwitch), isFlag = flagTab.On && LSwitchMgr.I.IsFunctionOpen(FlagSwitch);
        fortressRoot.Active = isFort;
        flagRoot.Active = isFlag;
        noOpenTips.Active = !isFort && !isFlag;
        RefreshFortress();
    }

    void FillFlag(SceneObject cell, int number)
    {
        if (flags.ElementAtOrDefault(number - 1) is not { } flag) return;

        if (!flagRows.TryGetValue(cell, out var row)) flagRows[cell] = row = new(cell, () => Close());
        row.UpdateShowInfo(flag);
    }

    void PlaceFlag()
    {
        if (Territory.MaxFlagsCount == 0)
            FloatTips.FloatKey("Alliance_Territory_No_Fort_Flag_Desc");
        else if (Territory.Flags.Count >= Territory.MaxFlagsCount || CUnionTerritory.FlagCfg is not { } row)
            FloatTips.FloatKey("Union_territory_flag_limit_desc");
        else if (!UIAllianceWarTerritoryFortressInfo.IsConditionFinish(row))
            FloatTips.FloatKey("ErrCodeUnionFortCannotBuild");
        else
        {
            Close();
            TerritoryUtils.GoToBuild(row);
        }
    }

    static void Explain(CUnionTerritory? row)
    {
        if (row != null) UIMsgBox.Push(EMsgBoxType.one, LocalizationMgr.Get(row.Name), LocalizationMgr.Get(row.Desc), new(LocalizationMgr.Get("MENU_confirm_cap")));
    }
}

/// <summary>What the player is asked before something happens to the alliance's buildings.</summary>
static class TerritoryQuestions
{
    /// <summary>Who lacks the right is told so instead.</summary>
    public static void BeforeRemoving(CUnionTerritory row, AlliancePermissionEnum right, Action remove)
    {
        if (!LAllianceMgr.I.HavePermission(right))
        {
            FloatTips.FloatKey("Union_territory_build_permission_limit_desc");
            return;
        }

        UIMsgBox.Push(
            EMsgBoxType.two, LocalizationMgr.Get("Union_territory_remove_title"), LocalizationMgr.Format("Union_territory_remove_desc", LocalizationMgr.Get(row.Name)),
            new(LocalizationMgr.Get("MENU_confirm_cap"), remove), new(LocalizationMgr.Get("MENU_cancel_cap")), ButtonColorGroup.RedBlue);
    }
}

/// <summary>What the rows of fortresses and flags share: name, place, state, and ways to go there, to share it and to remove it.</summary>
public abstract class TerritoryBuildingRow
{
    const int CameraDistance = 15;

    readonly Slider slider;
    readonly Action close;

    protected TerritoryBuildingRow(SceneObject root, Action close)
    {
        Root = root;
        this.close = close;
        slider = root.Get<Slider>("Item/Right/Slider");
        root.Child("Item/Left/Coordinate/Line/Text").OnClick(GoThere);
        root.Child("Item/Left/ShovelBtn").OnClick(AskToRemove);
        root.Child("Item/ShareBtn").OnClick(Share);
    }

    public SceneObject Root { get; }

    /// <summary>Null for one that isn't built yet.</summary>
    protected abstract ITerritoryBuilding? Building { get; }

    protected abstract AlliancePermissionEnum Right { get; }

    public void ShowProgress()
    {
        if (Building is not { Cfg: { } row } building) return;

        var progress = LAllianceTerritoryBuilding.CalcProgress(building);
        bool isBuilding = building.buildTs == 0;
        Root.Child("Item/Right/Slider/fill/Green").Active = isBuilding;
        Root.Child("Item/Right/Slider/fill/Blue").Active = !isBuilding;
        slider.Value = progress.Share;
        Root.Get<Text>("Item/Right/Slider/Text").Value = LAllianceTerritoryBuilding.GetState(building);
        Root.Get<Text>("Item/Right/Slider/Num").Value = progress.Left > 0 ? UIHelper.GetFormatTime(progress.Left) : $"{progress.Value}/{row.Durability}";
    }

    protected void Show(CUnionTerritory row)
    {
        Root.Get<Text>("Item/Name/Level/NameText").Value = LocalizationMgr.Get(row.Name);
        Root.Get<Text>("Item/Name/Level").Value = $"Lv.{row.Level}";
        bool isThere = Building != null;
        foreach (string part in (string[])["Left/Coordinate", "Left/ShovelBtn", "Right/Slider", "ShareBtn"]) Root.Child("Item/" + part).Active = isThere;
        if (Building is { coord: var place }) Root.Get<Text>("Item/Left/Coordinate/Line/Text").Value = $"{place.X / 1000},{place.Z / 1000}";
        ShowProgress();
    }

    protected void GoThere()
    {
        if (Building is not { coord: var place }) return;

        close();
        WndMgr.Hide<UIChat>();
        UIMainPopup.I?.TrySwitch(WORLD);
        RMap.JumpIntoTargetPosition(place.X / 1000, place.Z / 1000 - CameraDistance, null, forceMoving: true);
    }

    void AskToRemove()
    {
        if (Building is not { Cfg: { } row, id: var id }) return;

        TerritoryQuestions.BeforeRemoving(row, Right, () => LAllianceTerritoryBuilding.I.ReqUnionFortUnbuild(id));
    }

    void Share()
    {
        if (Building is not { Cfg: { } row, coord: var place }) return;

        string words = LocalizationMgr.Format("Share_chatdes_1", row.Level, LocalizationMgr.Get(row.Name));
        UIChatHelper.ShareCoordinateToAllianceChannel(row.Name, row.Level, ShareDataTypeEnum.FavoritesPos, words, place.X / 1000, place.Z / 1000);
    }
}

/// <summary>A kind of fortress: what it needs, or how the alliance's own one is.</summary>
public sealed class UIAllianceWarTerritoryFortressInfo : TerritoryBuildingRow
{
    readonly CUnionTerritory cfg;
    readonly ButtonScale buildButton;

    public UIAllianceWarTerritoryFortressInfo(SceneObject root, CUnionTerritory cfg, Action close) : base(root, close)
    {
        this.cfg = cfg;
        buildButton = root.Get<ButtonScale>("Item/BuildBtn");
        buildButton.SceneObject.OnClick(() =>
        {
            close();
            TerritoryUtils.GoToBuild(cfg);
        });
        for (int line = 1; line <= 3; line++) root.Child($"Item/Right/Desc{line}").Active = line == 1;
        root.Get<Text>("Item/Right/Desc1/Title").Value = LocalizationMgr.Get("Union_territory_label_2");
        root.Get<Text>("Item/Right/Desc1/Text").Value = $"+{cfg.Flag}";
    }

    protected override ITerritoryBuilding? Building => LAllianceTerritoryBuilding.I.TryGetFortInfoByCfgId(cfg.Id);
    protected override AlliancePermissionEnum Right => AlliancePermissionEnum.UnionAuthorityCreateFort;

    /// <summary>Whether the alliance is large and strong enough.</summary>
    public static bool IsConditionFinish(CUnionTerritory row)
    {
        LAllianceMgr.I.GetUnionMemberNum(out int members, out _);
        return members >= row.BuildMember && LAllianceMgr.I.GetUnionPower() >= row.BuildPower;
    }

    public void Refresh()
    {
        Show(cfg);
        bool isMissing = Building == null, isMet = IsConditionFinish(cfg);
        LAllianceMgr.I.GetUnionMemberNum(out int members, out _);
        Root.Child("Item/TipText").Active = isMissing;
        Root.Get<Text>("Item/TipText/Member").Value = $"{members}/{cfg.BuildMember}";
        Root.Get<Text>("Item/TipText/Text").Value = $"{UIStringUtils.ExchangeValue(LAllianceMgr.I.GetUnionPower(), 1)}/{UIStringUtils.ExchangeValue((long)cfg.BuildPower, 1)}";
        Root.Child("Item/TipText/Text/HaveFortress").Active = isMet;
        Root.Child("Item/TipText/Text/NoFortress").Active = !isMet;
        buildButton.SceneObject.Active = isMissing;
        buildButton.Interactable = isMet;
        Root.Child("Item/GoBtn").Active = false;
    }
}

/// <summary>One flag of the alliance.</summary>
public sealed class UIAllianceWarTerritoryFlagInfo : TerritoryBuildingRow
{
    FlagInfo? info;

    public UIAllianceWarTerritoryFlagInfo(SceneObject root, Action close) : base(root, close)
    {
        root.Child("Item/GoBtn").OnClick(GoThere);
        root.Child("Item/Power").Active = root.Child("Item/Member").Active = false;
    }

    protected override ITerritoryBuilding? Building => info;
    protected override AlliancePermissionEnum Right => AlliancePermissionEnum.UnionAuthorityCreateFlag;

    public void UpdateShowInfo(FlagInfo flag)
    {
        info = flag;
        if (flag.Cfg is { } row) Show(row);
    }
}
