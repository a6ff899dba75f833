namespace UI;

/// <summary>The row of an area that the alliance holds. It looks different while the area is contested.</summary>
public sealed class UIAllianceWarTerritoryInfo
{
    readonly Action leave;
    CentralCityInfo info = null!;

    public UIAllianceWarTerritoryInfo(SceneObject root, Action leave)
    {
        Root = root;
        this.leave = leave;
        root.Child("GoBtn").OnClick(GoToBuilding);
        root.Child("JoinBtn").OnClick(GoToBuilding);
        root.Child("ShareBtn").OnClick(() => WarBuildingView.Share(info));
        root.Child("Left/CloseBtn").OnClick(ConfirmGiveUp);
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
        Root.Child("Left/ProtectIcon").Active = area.SurplusProjectTime > 0;
        Root.Child("Left/CloseBtn").Active = LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UpdateTerritory);

        Root.Get<Text>("Right/Addition/Text").Value = UIStringUtils.GetProduceInfoHour(area.Produce);
        Root.Get<Text>("Right/Pre/Text").Value = LocalizationMgr.Format("Union_War_Hero_Card", row.DropTimes / 60_000);
        Root.Get<Text>("Right/Power/Text").Value = UIStringUtils.ExchangeValue(area.power);
        Root.Get<Text>("Right/Member/Text").Value = $"{area.troopCount}/{row.NumberLimit}";
        UpdateStoreGold();

        SetContested(area.status == CentralCityStatusContesting);
    }

    public void UpdateStoreGold() => Root.Get<Text>("Right/Coin/Text").Value = UIStringUtils.ExchangeValue(info.GetAllTroopGatherCount());

    void SetContested(bool isContested)
    {
        Root.Child("BG").Active = !isContested;
        Root.Child("GoBtn").Active = !isContested;
        foreach (string inWar in (string[])["BG1", "JoinBtn", "AttackTime", "Left/AttrackIcon"])
            Root.Child(inWar).Active = isContested;
    }

    void GoToBuilding() => MainTabs.GoTo(WORLD, () => WarBuildingView.GoToBuilding(info), leave);

    void ConfirmGiveUp() => UIMsgBox.Confirm(
        LocalizationMgr.Get("Union_Territory_Abandon_Title"), LocalizationMgr.Get("Union_Territory_Abandon_Desc"),
        () => LAllianceWar.I.UnionWarGiveUpReq(info.cfgID));
}
