namespace UI;

/// <summary>The player's own city, with the alliance members who help to defend it.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIPlayerSelfCity : UICityPopup
{
    const string Own = Buttons + ForOwner + "/";

    [PopupField(Detail + "Info/Grid/List2/TxtNum")] Text beaten;
    [PopupField(Detail + "BG/TitleBar/Place")] Text place;

    protected override string OwnerName => LPlayer.I.PlayerName;

    protected override string AllianceName => LPlayer.I.UnionID == 0
        ? LocalizationMgr.Get("UNION_no_union_1")
        : UIHelper.FormatAllianceNickName(LAllianceMgr.I.GetUnionName(), LAllianceMgr.I.GetUnionNickName());

    protected override int Level => LPlayer.I.GetMainCityLevel();

    protected override (int Now, int Most) Walls => (CityDefenseGameData.I.CurrentPoints, (int)CityDefenseGameData.I.getMaxDefine());

    bool AreWallsDamaged => Walls.Now < Walls.Most;

    protected override void OnLoad()
    {
        base.OnLoad();
        ShowGroup(ForOwner);
        sceneObject!.Child(Detail + "Info/Chat").Active = false;

        // This line shows the number of defeated enemies instead of the coordinates, which are beside the title here.
        placeCaption.Value = LocalizationMgr.Get("Player_infos_file_battle_desc_04");
        place.SceneObject.Active = true;
        beaten.SceneObject.Active = true;
        coordinates.SceneObject.Active = false;
        sceneObject.Child(Corner + "OtherCity").Active = false;
        sceneObject.Child(Corner + "MyCity").Active = true;
        BindShare("MyCity/ShareBtn");

        Bind("BtnSkin", () => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEraSkin, 0));
        Bind("BtnProtect", () => PopupManager.I.ShowPanel<UIPlayerCityBuff>());
        UIHelper.SetButtonText(sceneObject.Child(Own + "BtnProtect"), LocalizationMgr.Get("Rally_Function_Des"));
        header.BtnEnter.Active = false;

        // The last missing point may have been restored since the button was shown.
        header.BtnAdd.OnClick(RepairWalls, unless: () => AreWallsDamaged ? null : "Castle_Durability_Full_Tips");

        head.GetOrAdd<SelfHeadIconCompent>();
        head.OnClick(() =>
        {
            if (GuideMgr.I.IsGuideDone) PopupManager.I.ShowLayer<UIPlayerMain>();
        });
    }

    protected override void OnShown()
    {
        base.OnShown();
        RefreshReinforce();
        MessageMgr.RegisterMsg<PlayerCounterAck>(this, _ => Refresh());
        LPlayer.I.DoPlayerCounterReq();

        // The walls regain points over time.
        Every(1, Refresh);
    }

    public override void Refresh()
    {
        base.Refresh();
        title.Value = LocalizationMgr.Get("Castle_Nameboard_Mine");
        header.TextFight.Value = ResourceUtils.GetResourceShowStr(LPlayer.I.TotalPower);
        place.Value = coordinates.Value;
        beaten.Value = $"{LPlayer.I.GetPlayerCounterData(ConfigPlayData.KillEnemy):N0}";
        header.BtnAdd.Active = AreWallsDamaged;
        sceneObject!.Child(Own + "BtnSkin/red").Active = ShopSkinMgr.I.GetSkinRedCount() > 0;
    }

    [PopupEvent(TEventType.AllianceSupportQueueUpdate)]
    void RefreshReinforce() => Garrison.Show(ReinforceGameData.I.GetReinforceList(), _ => true, KickOutClick);

    static void KickOutClick(RallyTroopDetail troop) => UIMsgBox.Confirm(
        LocalizationMgr.Get("Rally_Assistance_Btn"), LocalizationMgr.Get("Rally_Assistance_Confirm_Content"),
        () => ReinforceGameData.I.DoKickOutReinforceTroopReq(troop.troopID));

    void RepairWalls()
    {
        CloseSelf();
        PopupManager.I.ShowPanel<UICityDefenseRecoverPop>();
    }

    void Bind(string button, Action action) => sceneObject!.Child(Own + button).OnClick(() =>
    {
        CloseSelf();
        action();
    });
}
