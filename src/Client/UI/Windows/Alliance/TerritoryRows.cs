namespace UI;

/// <summary>What the player is asked before something happens to the alliance's buildings.</summary>
static class TerritoryQuestions
{
    public static void BeforeRemoving(CUnionTerritory row, Action remove) => UIMsgBox.Warn(
        LocalizationMgr.Get("Union_territory_remove_title"),
        LocalizationMgr.Format("Union_territory_remove_desc", LocalizationMgr.Get(row.Name)), remove, EMsgBoxType.two);
}

/// <summary>What a fortress or flag costs whoever builds it.</summary>
static class TerritoryPrice
{
    /// <summary>The key of what to tell who can't pay; null for who can.</summary>
    public static string? ReasonAgainst(CUnionTerritory row) =>
        row.Cost.All(cost => CountOf(cost) >= cost.Val) ? null : "Union_Store_No_Money";

    public static void Show(Text label, CUnionTerritory row)
    {
        if (row.Cost is [var cost, ..]) label.Value = UIStringUtils.ExchangeValue(cost.Val);
        LackColor.Show(label, ReasonAgainst(row) != null);
    }

    static long CountOf(CValTypId_isi cost) =>
        cost.Typ == AssetType.Vm ? PlayerAssetsMgr.I.GetVMCount(cost.Id) : PlayerAssetsMgr.I.GetItemCountByID(cost.Id);
}

/// <summary>How a fortress or flag looks in a window.</summary>
static class TerritoryPicture
{
    public const string Folder = "AllianceFortress";

    /// <summary>A kind of fortress may have a picture of its own. All else wears the colour of the alliance's land.</summary>
    public static void Show(Image image, CUnionTerritory row, long allianceId)
    {
        bool isFlag = row.TerritoryType == UnionTerritoryType.Flag;
        if (!isFlag && row.PreviewAsset > 0)
            UIHelper.SetImage(image, row.PreviewAsset, Folder);
        else
            UIHelper.SetImage(image, $"map/{(isFlag ? "flag" : "fort")}_{TerritoryUtils.GetCloth(allianceId)}");
    }
}

/// <summary>What the rows of fortresses and flags share: name, place, state, and ways to go there, to share it and to remove it.</summary>
public abstract class TerritoryBuildingRow
{
    internal const int CameraDistance = 15;

    readonly TerritoryBuildingStateTimer timer;
    readonly Action leave;

    protected TerritoryBuildingRow(SceneObject root, Action leave)
    {
        Root = root;
        this.leave = leave;
        timer = new(root.Get<Slider>("Item/Right/Slider"), root.Get<Text>("Item/Right/Slider/Num"));
        root.Child("Item/Left/Coordinate/Line/Text").OnClick(GoThere);
        root.Child("Item/Left/ShovelBtn").OnClick(AskToRemove, unless: () => ReasonOfRank);
        root.Child("Item/ShareBtn").OnClick(Share);
    }

    public SceneObject Root { get; }

    /// <summary>Null while there is none.</summary>
    public string? Place => Building is { coord: var place } ? $"X:{place.Units.X},Y:{place.Units.Z}" : null;

    /// <summary>The row's building; null while it isn't built.</summary>
    protected abstract ITerritoryBuilding? Building { get; }

    protected abstract AlliancePermissionEnum Right { get; }

    protected string? ReasonOfRank => LAllianceMgr.I.HavePermission(Right) ? null : "Union_territory_build_permission_limit_desc";

    /// <summary>Once a second.</summary>
    public void ShowProgress()
    {
        ShowState();
        timer.Tick();
    }

    /// <summary>The list closes.</summary>
    public void Clear() => timer.StopTimer();

    protected void Show(CUnionTerritory row)
    {
        Root.Get<Text>("Item/Name/Level/NameText").Value = LocalizationMgr.Get(row.Name);
        Root.Get<Text>("Item/Name/Level").Value = $"Lv.{row.Level}";
        bool isThere = Building != null;
        foreach (string part in (string[])["Left/Coordinate", "Left/ShovelBtn", "Right/Slider", "ShareBtn"])
            Root.Child("Item/" + part).Active = isThere;
        if (Building is { coord: var place })
            Root.Get<Text>("Item/Left/Coordinate/Line/Text").Value = $"{place.Units.X},{place.Units.Z}";
        ShowState();
    }

    public void GoThere() => GoThere(then: null);

    /// <summary>Its window opens when the camera has come there.</summary>
    protected void OpenOnMap()
    {
        if (Building is { id: var id })
            GoThere(() => PopupManager.I.ShowPanel<UIAllianceWarFortress>(new UIAllianceWarFortressData { entityId = id }));
    }

    void ShowState()
    {
        if (Building is not { } building) return;

        bool isBuilding = building.buildTs == 0;
        Root.Child("Item/Right/Slider/fill/Green").Active = isBuilding;
        Root.Child("Item/Right/Slider/fill/Blue").Active = !isBuilding;
        Root.Get<Text>("Item/Right/Slider/Text").Value = LAllianceTerritoryBuilding.GetState(building);
        timer.RefreshData(building);
    }

    void GoThere(Action? then)
    {
        if (Building is not { coord: var place }) return;

        MainTabs.GoTo(
            WORLD, () => RMap.JumpIntoTargetPosition(place.Units.X, place.Units.Z - CameraDistance, then, forceMoving: true), leave);
    }

    void AskToRemove()
    {
        if (Building is not { Cfg: { } row, id: var id }) return;

        TerritoryQuestions.BeforeRemoving(row, () => LAllianceTerritoryBuilding.I.ReqUnionFortUnbuild(id));
    }

    void Share()
    {
        if (Building is not { Cfg: { } row, coord: var place }) return;

        string words = LocalizationMgr.Format("Share_chatdes_1", row.Level, LocalizationMgr.Get(row.Name));
        UIChatHelper.ShareCoordinateToAllianceChannel(
            row.Name, row.Level, ShareDataTypeEnum.FavoritesPos, words, place.Units.X, place.Units.Z);
    }
}

/// <summary>A kind of fortress: what it needs, or how the alliance's own one is.</summary>
public sealed class UIAllianceWarTerritoryFortressInfo : TerritoryBuildingRow
{
    readonly CUnionTerritory cfg;
    readonly SceneObject buildButton;

    public UIAllianceWarTerritoryFortressInfo(SceneObject root, CUnionTerritory cfg, Action leave) : base(root, leave)
    {
        this.cfg = cfg;
        buildButton = root.Child("Item/BuildBtn");
        buildButton.OnClick(
            () => TerritoryUtils.GoToBuild(cfg, leave),
            unless: () => IsConditionFinish(cfg) ? ReasonOfRank : "ErrCodeUnionFortCannotBuild");
        root.Child("Item/GoBtn").OnClick(() => OpenOnMap());
        if (cfg.PreviewAsset > 0)
            UIHelper.SetRawImage(root.Get<RawImage>("Item/Left/Icon"), cfg.PreviewAsset, TerritoryPicture.Folder);

        // Its bonuses, and where there is room the flags that it allows.
        var gains = cfg.Property.Select(id => CH<CUnionTerritoryProperty>.I(id)).OfType<CUnionTerritoryProperty>()
            .Select(gain =>
                (LocalizationMgr.Get(gain.Desc), $"{PlayerBuffHelper.GetRealPropValue(gain.BuffPropertyId, gain.Value) * 100:0.#}%"))
            .Append((LocalizationMgr.Get("Union_territory_label_2"), $"+{cfg.Flag}")).ToArray();
        for (int line = 0; line < 3; line++)
        {
            var node = root.Child($"Item/Right/Desc{line + 1}");
            node.Active = line < gains.Length;
            if (node.Active) (node.Get<Text>("Title").Value, node.Get<Text>("Text").Value) = gains[line];
        }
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
        long power = LAllianceMgr.I.GetUnionPower();
        Root.Child("Item/TipText").Active = isMissing;
        ShowNeed("Member", $"{members}/{cfg.BuildMember}", members < cfg.BuildMember);
        string held = UIStringUtils.ExchangeValue(power);
        string needed = UIStringUtils.ExchangeValue((long)cfg.BuildPower);
        ShowNeed("Text", $"{held}/{needed}", power < cfg.BuildPower);
        Root.Child("Item/TipText/Text/HaveFortress").Active = isMet;
        Root.Child("Item/TipText/Text/NoFortress").Active = !isMet;
        buildButton.Active = Root.Child("Item/Cost").Active = isMissing;
        TerritoryPrice.Show(Root.Get<Text>("Item/Cost/Have"), cfg);
        Root.Child("Item/GoBtn").Active = Building is { state: not FortStateBuilding };
        Root.Get<Text>("Item/GoBtn/UniformText/txt1").Value = LocalizationMgr.Get(
            Building is { buildTs: 0 } ? "Union_territory_select_troop_build" : "Union_territory_select_troop_defend");
    }

    void ShowNeed(string name, string amounts, bool isLacking)
    {
        var label = Root.Get<Text>("Item/TipText/" + name);
        label.Value = amounts;
        LackColor.Show(label, isLacking);
    }
}

/// <summary>One flag of the alliance.</summary>
public sealed class UIAllianceWarTerritoryFlagInfo : TerritoryBuildingRow
{
    FlagInfo? info;

    public UIAllianceWarTerritoryFlagInfo(SceneObject root, Action leave) : base(root, leave)
    {
        root.Child("Item/GoBtn").OnClick(GoThere);
    }

    protected override ITerritoryBuilding? Building => info;
    protected override AlliancePermissionEnum Right => AlliancePermissionEnum.UnionAuthorityCreateFlag;

    public void UpdateShowInfo(FlagInfo flag)
    {
        info = flag;
        if (flag.Cfg is not { } row) return;

        Show(row);
        TerritoryPicture.Show(Root.Get<Image>("Item/Left/Icon"), row, LPlayer.I.UnionID);
        Root.Get<Text>("Item/Member/Text").Value = $"{flag.troops.Count}/{row.DefenseMember}";
        long power = flag.troops.Sum(troop => LMapEntityManager.I.GetEntityInfo(troop)?.PlayerTroop?.combatPower ?? 0);
        Root.Get<Text>("Item/Power/Text").Value = UIStringUtils.ExchangeValue(power);

        // The map knows only those whom it shows.
        Root.Child("Item/Power").Active = power > 0 || flag.troops is [];
    }
}

/// <summary>An area that the alliance holds or fights for.</summary>
public sealed class UIAllianceWarTerritoryInfo
{
    readonly Action leave;
    CentralCityInfo info = null!;

    public UIAllianceWarTerritoryInfo(SceneObject root, Action leave)
    {
        Root = root;
        this.leave = leave;
        root.Child("GoBtn").OnClick(GoThere);
        root.Child("JoinBtn").OnClick(GoThere);
        root.Child("ShareBtn").OnClick(() => WarBuildingView.Share(info));
        root.Child("Left/CloseBtn").OnClick(AskToGiveUp);
        root.Get<Text>("GoBtn/Text").Value = LocalizationMgr.Get("Search_Coordinates_Btn_Cap");
        root.Get<Text>("JoinBtn/Text").Value = LocalizationMgr.Get("MAP_attack_cap");
    }

    public SceneObject Root { get; }

    public void UpdateShowInfo(CentralCityInfo area)
    {
        info = area;
        if (area.BuildingCfg is not { } row) return;

        Root.Get<Text>("Name/Level").Value = LocalizationMgr.Format("MAIL_radar_player_level", row.Level);
        Root.Get<Text>("Name/Level/NameText").Value = LocalizationMgr.Get(row.Name);
        UIHelper.SetImage(Root.Get<Image>("Left/Icon"), row.DisplayKey, "AllianceWar");
        Root.Get<Text>("Left/Coordinate/Line/Text").Value = $"X:{area.Pos.X} Y:{area.Pos.Y}";
        Root.Get<Text>("Right/Addition/Text").Value = UIStringUtils.GetProduceInfoHour(area.Produce);
        Root.Get<Text>("Right/Pre/Text").Value = LocalizationMgr.Format("Union_War_Hero_Card", row.DropTimes / 60_000);
        Root.Get<Text>("Right/Power/Text").Value = UIStringUtils.ExchangeValue(area.power);
        Root.Get<Text>("Right/Member/Text").Value = $"{area.troopCount}/{row.NumberLimit}";
        UpdateStoreGold();

        bool isContested = area.status == CentralCityStatusContesting;
        Root.Child("BG").Active = Root.Child("GoBtn").Active = !isContested;
        Root.Child("BG1").Active =
            Root.Child("JoinBtn").Active = Root.Child("AttackTime").Active = Root.Child("Left/AttrackIcon").Active = isContested;
        Root.Child("Left/ProtectIcon").Active = area.SurplusProjectTime > 0;
        Root.Child("Left/CloseBtn").Active = LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UpdateTerritory);
    }

    public void UpdateStoreGold() => Root.Get<Text>("Right/Coin/Text").Value = UIStringUtils.ExchangeValue(info.GetAllTroopGatherCount());

    void GoThere() => MainTabs.GoTo(WORLD, () => WarBuildingView.GoThere(info), leave);

    void AskToGiveUp() => UIMsgBox.Confirm(
        LocalizationMgr.Get("Union_Territory_Abandon_Title"), LocalizationMgr.Get("Union_Territory_Abandon_Desc"),
        () => LAllianceWar.I.UnionWarGiveUpReq(info.cfgID));
}
