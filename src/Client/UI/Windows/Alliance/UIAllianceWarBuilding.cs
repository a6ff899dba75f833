namespace UI;

/// <summary>
/// The building of an area, with its holder and yields, and buttons to capture or defend it. Opened with a <see cref="CentralCityInfo"/>.
/// </summary>
[Popup("AllianceWar/UIAllianceWar")]
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIAllianceWarBuilding : BasePopup
{
    const string Top = "Root/BG/Top/";
    const string Content = "Root/BG/Content/";
    const string Buttons = "Root/BG/Button/BtnGroup/";

    UIAllianceWarBuildingInfo buildingInfo = null!;
    AllianceShare share = null!;
    CentralCityInfo? info;

    public override bool PopBackEnabled => true;
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    protected override void OnInit()
    {
        base.OnInit();
        buildingInfo = new(sceneObject);
    }

    protected override void OnStart()
    {
        share = new(() => info!.entityID, () => WarBuildingView.Share(info!), () => Close());
        share.Bind(sceneObject.Child(Top + "ShareBtn"));
        Click(Top + "StarBtn", building =>
            UIFavoritesTipsPanel.Show(building.Pos.X, building.Pos.Y, LocalizationMgr.Get(building.BuildingCfg?.Name ?? "")));
        Click(Top + "InfoBtn", building =>
            UIActivityRules.Explain(building.BuildingCfg?.Name ?? "", building.BuildingCfg?.Desc ?? ""));

        Click(
            Buttons + "AttackBtn", building => Leave(building, WarBuildingView.Attack),
            unless: building => WarBuildingView.ReasonNotToAttack(building, () => Close()));
        Click(
            Buttons + "AssembleBtn", building => Leave(building, WarBuildingView.Rally),
            unless: building => WarBuildingView.ReasonNotToRally(building));
        Click(Buttons + "CollectBtn", ShowGarrison);
        Click(Buttons + "GarrisonBtn", ShowGarrison);

        Click(Buttons + "RankBtn", ShowNpcDamageRankUI);
        Click(Content + "BossInfo/button", ShowNpcDamageRankUI);
        Click(Content + "Reward_cont/cont2/button", ShowNpcDamageRankUI);
        Click(Content + "Reward_cont/cont1/button", building =>
            PopupManager.I.ShowPanel<UIAllianceWarNpcReward>(
                new UIAllianceWarNpcRewardData { rewardCfgId = building.BuildingCfg?.NPCWarReward ?? 0 }));
    }

    protected override void OnDataReady()
    {
        OnDataUpdated(Data);
        Every(1, buildingInfo.UpdatePerSecondInfo);
    }

    /// <summary>Called when the window opens, and when the player selects another area on the paper map while it is open.</summary>
    protected internal override void OnDataUpdated(object? data)
    {
        if (data is not CentralCityInfo building) return;

        // The paper map doesn't scroll to the selected area, so the arrow would point at a different one.
        sceneObject.Child("Root/cont_arrows").Active = !WndMgr.IsUIShow<UIAllianceWarArea>();

        // The window may have been opened with older data.
        Show(AllianceGameData.I.AllianceWarData.GetCentralCityInfo(building.cfgID) ?? building);
        LAllianceWar.I.RequestAllianceWarRankInfo(RankTypeUnionWarDamage, 0, building.cfgID);
        MessageMgr.Send(new CentralCityInfoReq { id = building.entityID });
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsReceived() => share.OnRoomsReceived();

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID == info?.entityID && entity.CentralCity is { } building) Show(building);
    }

    [PopupEvent(TEventType.AllianceWarCentralCityInfoAck)]
    void OnAllianceWarCentralCityInfoAck(CentralCityInfo building)
    {
        if (building.entityID == info?.entityID) Show(building);
    }

    [PopupEvent(TEventType.AllianceWarDamageRankUpdate)]
    void OnAllianceWarRankUpdate() => buildingInfo.RefreshDamageTop3();

    void Show(CentralCityInfo building)
    {
        info = building;
        LAllianceWar.I.LevelRequest = building.BuildingCfg?.LevelRequest ?? 0;
        buildingInfo.ShowBuildingInfo(building);
    }

    void Click(string path, Action<CentralCityInfo> action, Func<CentralCityInfo, Reason?>? unless = null)
    {
        sceneObject.Child(path).OnClick(Act, unless == null ? null : ReasonAgainst);

        void Act()
        {
            if (info is { } building) action(building);
        }

        Reason? ReasonAgainst() => info is { } building ? unless(building) : null;
    }

    /// <summary>Closes the window and continues, unless the click only moved the camera to the building.</summary>
    void Leave(CentralCityInfo building, Action<CentralCityInfo> next)
    {
        if (WarBuildingView.AutoLookTarget(building)) return;

        Close();
        next(building);
    }

    void ShowGarrison(CentralCityInfo building)
    {
        Close();
        PopupManager.I.ShowPanel<UIAllianceWarCollect>(building);
    }

    void ShowNpcDamageRankUI(CentralCityInfo building)
    {
        bool canAttack = buildingInfo.GetAttackBtnVis();
        bool canAssemble = buildingInfo.GetAssembleBtnVis();
        Leave(building, target => PopupManager.I.ShowPanel<UIAllianceWarNpcDamageRank>(
            new UIAllianceWarNpcDamageRankData { Obj = target, canAttack = canAttack, canAssemble = canAssemble }));
    }
}
