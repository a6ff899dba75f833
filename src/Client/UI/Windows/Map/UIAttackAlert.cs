using Game.Level;
using Skeln.Map;

namespace UI;

/// <summary>Attacks on the player's city and their alliance's land, and shields for the city.</summary>
[Popup("ProtectionCover/UIAttackAlert")]
[OverTab(TRAIN, WORLD)]
public sealed class UIAttackAlert : HistoricPopup
{
    const string List = "Root/Content/Grid/Viewport/Content";
    const string ShieldsPath = "Root/Content/Buttom";

    readonly List<UIAttackAlertItem> rows = [];
    readonly List<UIAttackAlertBuffItem> shields = [];

    [PopupText("Root/Title/TitleText", "Player_Attacked_title")] Text title;
    [PopupField("Root/Content/Top/Text")] Text tipText;
    [PopupField(List + "/Item")] SceneObject attackAlertItemTemp;
    [PopupField(ShieldsPath)] SceneObject protectBuffContent;
    [PopupField(ShieldsPath + "/ProtectBuffItem")] SceneObject attackAlertBuffTemp;
    [PopupField("Root/Content/Advice")] SceneObject advice;
    [PopupField("Root/Content/Nobody")] SceneObject nobody;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    /// <summary>The attacks, as last reported by the watchtower.</summary>
    List<WatchTowerInfo> infos { get; set; } = [];

    protected override void OnLoad()
    {
        foreach (int item in TableSet.ShieldItems) shields.Add(new(UIHelper.Clone(attackAlertBuffTemp), item));
        attackAlertBuffTemp.Active = false;
        attackAlertItemTemp.Active = false;
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<WatchTowerInfosAck>(this, OnWatchTowerInfosAck);
        MessageMgr.RegisterMsg<WatchTowerInfoAck>(this, OnWatchTowerInfoAck);
        infos = [];
        OnPlayerAttackAlert();
        RefreshShields();
        Every(1, () => rows.ForEach(row => row.ShowTime()));
    }

    [PopupEvent(TEventType.PlayerAttackAlert)]
    void OnPlayerAttackAlert()
    {
        MessageMgr.Send(new WatchTowerInfosReq());
        OnRefreshAttackAlertItem();
    }

    [PopupEvent(TEventType.ActiveShieldSucceed)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    void RefreshShields() => shields.ForEach(shield => shield.RefreshBuffItem());

    void OnWatchTowerInfosAck(WatchTowerInfosAck ack)
    {
        if (ack.errCode != ErrCodeSuccess) return;

        infos = ack.infos;
        OnRefreshAttackAlertItem();
    }

    void OnWatchTowerInfoAck(WatchTowerInfoAck ack)
    {
        if (ack.errCode == ErrCodeSuccess) JumpTo(ack.info.coord);
    }

    void OnRefreshAttackAlertItem()
    {
        bool isUnderAttack = LPlayer.I.GetAttackAlertState(out _);
        tipText.SceneObject.Parent!.Active = isUnderAttack;
        nobody.Active = !isUnderAttack;

        bool isOnlyLand = infos.Count > 0 && infos.TrueForAll(IsOnLand);
        tipText.Value = LocalizationMgr.Get(isOnlyLand ? "Player_Attacked_land" : "Player_Attacked_desc_01");
        protectBuffContent.Active = !isOnlyLand;
        advice.Active = isOnlyLand;

        while (rows.Count < infos.Count) rows.Add(new(UIHelper.Clone(attackAlertItemTemp)));
        foreach (var (place, row) in rows.Index()) row.Show(infos.ElementAtOrDefault(place));
    }

    /// <summary>Whether the target is the alliance's territory, where shields don't help, rather than the player's city.</summary>
    static bool IsOnLand(WatchTowerInfo attack) => attack.targetID != 0 && attack.targetID != LPlayer.I.MainCityID;

    void JumpTo(Coord coord)
    {
        Close();

        const float moveSeconds = .3f;
        var place = coord.WorldPosition;
        bool comesFromCity = !WorldSwitchMgr.I.IsMapShown;
        float zoomSeconds = comesFromCity ? .8f : .5f;
        FieldVisit.I.RunAfterLeaving(() =>
        {
            if (comesFromCity) MainTabs.Switch(WORLD);
            MapCameraMgr.MoveCameraToTarget(
                place.X, place.Z, "city_world", moveSeconds, zoomSeconds, onReach: null, forceMoving: comesFromCity,
                clampToBorder: comesFromCity);
        });
    }
}

/// <summary>
/// An attack with its leader, its power, and the time until it arrives. The loudspeaker button mutes its alarm or turns it back on, the
/// magnifier moves the camera to the attackers or to the area under attack.
/// </summary>
public sealed class UIAttackAlertItem : UIWidgetBase
{
    [PopupField("item/Name")] Text nameText;
    [PopupField("item/Number")] Text powerText;
    [PopupField("item/Time")] Text remainTimeText;
    [PopupField("Head_q5")] PlayerIconWidget iconImage;
    [PopupField("SpyonBtn/Gray")] SceneObject mutedMark;

    WatchTowerInfo? entityInfo;

    public UIAttackAlertItem(SceneObject root) : base(root)
    {
        root.Child("SpyonBtn").OnClick(ToggleAlarm);
        root.Child("SearchBtn").OnClick(OnClickRedirection);
    }

    /// <param name="attack">Null hides the row.</param>
    public void Show(WatchTowerInfo? attack)
    {
        entityInfo = attack;
        rootObj.Active = attack != null;
        if (attack == null) return;

        nameText.Value = UIHelper.PlainName(attack.ph?.name);
        powerText.Value = ResourceUtils.GetResourceShowStr(attack.power);
        iconImage.InitData(attack.ph);
        mutedMark.Active = LPlayer.I.IsContainsCloseId(attack.attackID);
        ShowTime();
    }

    public void ShowTime()
    {
        if (entityInfo is { } attack)
            remainTimeText.Value = SCommon.Seconds2DHMS(Math.Max(0, attack.endTime - GameTime.Time) / 1000);
    }

    void ToggleAlarm()
    {
        if (entityInfo is not { } attack) return;

        bool wasMuted = LPlayer.I.IsContainsCloseId(attack.attackID);
        LPlayer.I.SwitchAttackData(attack.attackID, wasMuted);
        EventMgr.FireEvent(TEventType.PlayerAttackAlert);
        FloatTips.FloatKey(wasMuted ? "Player_Attacked_heard" : "Player_Attacked_muted");
    }

    void OnClickRedirection()
    {
        if (entityInfo is { } attack) MessageMgr.SendOnce(new WatchTowerInfoReq { unitID = attack.attackID });
    }
}
