using UI.TroopPopup;

namespace UI;

/// <summary>Another player's city. The player can help an ally, or scout, attack or start a rally against anyone else.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIPlayerOtherCityPopup : UICityPopup
{
    const string Hostile = Buttons + ForStrangers + "/";
    const string Allied = Buttons + ForAllies + "/";

    [PopupField(Detail + "Info/HeadIcon/Head_q5")] PlayerIconWidget portrait;
    [PopupField(Detail + "Dealings")] Dealings dealings;

    /// <summary>Switches between an attack and a rally.</summary>
    [PopupField(Detail + "Button/Toggle")] Toggle rallyToggle;

    /// <summary>Null until the owner's data has arrived.</summary>
    UnifyPlayerInfo? playerInfo;

    long OwnerId => Entity?.owner?.ID ?? 0;

    bool IsAlly => Entity is { IsAlly: true };

    /// <summary>Whether there is a recent scout report, which can be shown again for free.</summary>
    bool HasFreshReport => !ReconGameData.I.CheckCanRecon(EntityId, out _);

    string? ReasonNotToScout => HasFreshReport ? null : ReasonAgainst(MarchActScout);

    string? ReasonNotToAttack => rallyToggle.On ? ReasonNotToRally : ReasonAgainst(MarchActAttack);

    string? ReasonNotToRally => MenuOepnUtils.RallyLockReason ?? ReasonAgainst(MarchActRally);

    protected override string OwnerName => Entity?.GetOwnerName() ?? "";

    protected override string AllianceName => Entity?.owner?.unionNickName is { Length: > 0 } tag
        ? UIHelper.FormatAllianceNickName(playerInfo?.unionName ?? tag, tag)
        : LocalizationMgr.Get("UNION_no_union_1");

    protected override int Level => City?.level ?? 0;

    protected override (int, int) Walls => playerInfo is { maxCityArmor: > 0 } owner
        ? (CityDefenseGameData.PointsAt(owner.maxCityArmor, owner.cityArmorDur, owner.cityArmorRecoverTs), owner.maxCityArmor)
        : (City?.armor ?? 0, (int)MetaConfig.CastleDurabilityValue);

    protected override void OnLoad()
    {
        base.OnLoad();
        header.BtnAdd.Active = false;
        ownerName.SceneObject.Active = false;
        head.OnClick(ShowProfile);
        sceneObject!.Child(Hostile + "BtnMail").OnClick(ShowProfile);
        sceneObject.Child(Detail + "Info/Chat").OnClick(Chat);
        sceneObject.Child(Corner + "OtherCity/StarBtn").OnClick(SavePlace);
        sceneObject.Child(Corner + "OtherCity/MarkBtn").OnClick(() => FloatTips.FloatKey("DIZI_30"));
        BindShare("OtherCity/ShareBtn");

        sceneObject.Child(Hostile + "BtnHelp").OnClick(OnScoutClick, unless: () => ReasonNotToScout);
        sceneObject.Child(Hostile + "BtnReinforce").OnClick(OnAttackClick, unless: () => ReasonNotToAttack);
        sceneObject.Child(Hostile + "BtnMass").OnClick(OnRallyClick, unless: () => ReasonNotToRally);
        rallyToggle.SceneObject.Get<Text>("Label").Value = LocalizationMgr.Get("Rally_Function_Title");
        sceneObject.Child(Allied + "BtnReinforce").OnClick(OnReinforceClick);
    }

    protected override void OnShown()
    {
        playerInfo = null;
        rallyToggle.On = false;
        Every(1, ShowScouting);
        base.OnShown();
        portrait.InitData(Entity?.owner?.icon);
        LPlayer.I.TargetPlayerBaseReq(OwnerId, forceUpdate: true, isPreUseCache: true);
        RequestHelpers();
        dealings.Ask(OwnerId);
    }

    public override void Refresh()
    {
        base.Refresh();
        if (Entity == null) return;

        title.Value = LocalizationMgr.Format("MAIL_mail_city_name", UIHelper.PlainName(OwnerName));
        header.TextFight.Value = ResourceUtils.GetResourceShowStr(playerInfo?.powers.Sum(power => power.val) ?? 0);

        ShowGroup(IsAlly ? ForAllies : ForStrangers);
        rallyToggle.SceneObject.Active = !IsAlly;
        Caption(Allied + "BtnReinforce", "Rally_Assistance_Btn", 0);
        ShowScouting();
        Caption(Hostile + "BtnReinforce", "MAP_attack_cap", MarchUtils.GetActionValue(EntityId, MarchActAttack));
        Caption(Hostile + "BtnMass", "Rally_Function_Start1", MetaConfig.RallyInitiateAPExtra[0].Val, ConfigID.Player_Clarion);
        sceneObject!.Child(Hostile + "BtnMass").Active = LPlayer.I.IsPlayerInUnion();
    }

    /// <summary>
    /// Shows whether a click opens the last report or sends a scout. The report can expire while the window is open.
    /// </summary>
    void ShowScouting()
    {
        if (HasFreshReport)
            Caption(Hostile + "BtnHelp", "Map_Scout_Info_Cap", 0);
        else
            Caption(Hostile + "BtnHelp", "MAP_scout_cap", MetaConfig.SpyCostEnergy[0].Val);
    }

    [PopupEvent(TEventType.PlayerTargetPlayerBase)]
    void OnPlayerInfoAck(UnifyPlayerInfo info)
    {
        if (info.ID != OwnerId) return;

        playerInfo = info;
        portrait.InitData(info.head);
        Refresh();
    }

    /// <summary>Requests the troops that help an ally. One of the player's line-ups may be among them.</summary>
    [PopupEvent(TEventType.RefreshLineData)]
    void RequestHelpers()
    {
        if (IsAlly) ReinforceGameData.I.DoOtherReinforceInfoReq(OwnerId);
    }

    [PopupEvent(TEventType.SupportOtherInfo)]
    void OnOtherReinforceInfo(OtherReinforceInfoAck answer)
    {
        bool isHelping = answer.troop.Exists(IsOwn);
        Garrison.Show(IsAlly && isHelping ? answer.troop : [], IsOwn, QuitClick);

        static bool IsOwn(RallyTroopDetail troop) => troop.ownerID == LPlayer.I.PlayerID;
    }

    [PopupEvent(TEventType.OnNewScoutAck)]
    void OnNewScoutAck(NewScoutAck answer)
    {
        if (answer.info.targetId == EntityId) CloseSelf();
    }

    /// <param name="kind">Type of the points in which the price is given.</param>
    void Caption(string button, string key, int cost, int kind = ConfigID.Player_Action)
    {
        var node = sceneObject!.Child(button);
        UIHelper.SetButtonText(node, LocalizationMgr.Get(key));
        node.Child("Physical").Active = cost > 0;
        var label = node.Get<Text>("Physical/Text");
        label.Value = $"-{cost}";
        ShortageColor.Show(label, () => PhysicalPowerMgr.Lacks(cost, kind));
    }

    void OnScoutClick()
    {
        long target = EntityId;
        if (!ReconGameData.I.CheckCanRecon(target, out var report))
        {
            CloseSelf();
            LRecon.ShowReport(report!);
        }
        else
        {
            ShieldWarning.Before(() => LRecon.I.LaunchScout(target, force: false));
        }
    }

    void OnAttackClick()
    {
        if (rallyToggle.On)
            OnRallyClick();
        else
            AttackCommand.March(EntityId, leaving: CloseSelf);
    }

    void OnRallyClick()
    {
        long target = EntityId;
        ShieldWarning.Before(() =>
        {
            CloseSelf();
            RallyOrders.StartPlanning(target, wait: 0);
        });
    }

    /// <summary>Checks the city's current state, since it may have activated a shield while the window was open.</summary>
    string? ReasonAgainst(MarchAct act) => City is { } city ? LRecon.ReasonAgainst(act, city) : "";

    void OnReinforceClick()
    {
        long target = EntityId;
        CloseSelf();
        MarchOrders.Give(new MarchArgs { targetId = target, act = MarchActReinforce });
    }

    void QuitClick(RallyTroopDetail troop)
    {
        long city = EntityId;
        UIMsgBox.Confirm(
            LocalizationMgr.Get("Rally_Assistance_Btn"), LocalizationMgr.Get("Rally_Assistance_Quit_Tips"),
            () => ReinforceGameData.I.DoReinforceQuit(city, troop.troopID));
    }

    void SavePlace()
    {
        if (Entity is not { } city) return;

        var (x, _, z) = Formula.WorldToSharePosition(city.Position);
        UIFavoritesTipsPanel.Show(x, z, OwnerName);
    }

    void ShowProfile() => UIOtherPlayerData.Open(OwnerId);

    void Chat()
    {
        if (playerInfo is { } owner && UIChat.StartChatWithSomeone(owner)) CloseSelf();
    }
}
