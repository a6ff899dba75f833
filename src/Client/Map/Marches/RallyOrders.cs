namespace UI;

/// <summary>Starts rallies, and contains checks that several windows share.</summary>
static class RallyOrders
{
    /// <summary>If the player's strongest line-up has less than this fraction of the target's power, they are asked to confirm.</summary>
    const double WeakPowerRatio = .2;

    public static bool CanAutoRally => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Auto_Rally)
        && MenuOepnUtils.CheckFuncOpenState("UnlockUnionRally") && LPlayer.I.IsPlayerInUnion();

    /// <summary>Starts a rally. Asks for confirmation if all of the player's line-ups are much weaker than the target.</summary>
    public static void Start(long entityId, long power)
    {
        if (MenuOepnUtils.CheckFuncOpenState("UnlockUnionRally", isShowFalseTips: true))
            ConfirmIfWeak(power, "Rally_Power_Enough_Toast", () => Go(entityId));
    }

    /// <summary>Lets the player choose a line-up for the rally. A player without an alliance is sent to the alliance tab instead.</summary>
    /// <param name="wait">How long the rally waits for allies, in milliseconds.</param>
    public static void StartPlanning(long entityId, int wait)
    {
        if (LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID) == null || LMapEntityManager.I.GetEntityInfo(entityId) == null)
            return;

        if (!LPlayer.I.IsPlayerInUnion())
        {
            MainTabs.Switch(ALLIANCE);
            return;
        }

        PopupManager.I.ClosePopup<UIRallyBattleNpcPop>();
        PopupManager.I.ClosePopup<UIDragonNestGuardPopup>();
        PopupManager.I.ClosePopup<UIBattleSummonMonsterPop>();
        MarchOrders.Give(MarchArgs.ForRally(entityId, wait));
    }

    /// <summary>Continues, but first asks for confirmation if all of the player's line-ups are much weaker than this power.</summary>
    public static void ConfirmIfWeak(long power, string question, Action goOn)
    {
        long strongest = LineUpGameData.I.lockedList
            .Select(LineUpGameData.I.GetLineUpDataByIndex)
            .OfType<Lineup>()
            .Where(lineup => lineup.heroes.Count > 0 && lineup.state != 0)
            .Select(lineup => lineup.combatPower)
            .DefaultIfEmpty()
            .Max();

        bool isWeak = strongest < power * WeakPowerRatio;
        if (isWeak)
            UIMsgBox.Warn(Text("MAIL_mail_pop_up_title"), Text(question), goOn);
        else
            goOn();
    }

    /// <summary>
    /// Whether attacking the target ends the player's shield. This is the case for other players and for the buildings of alliances, except
    /// the throne.
    /// </summary>
    public static bool EndsShield(EntityInfo? target) =>
        target is { PlayerCity: not null } or { PlayerTroop: not null } or { FortressInfo: not null } or { FlagInfo: not null }
            or { CentralCity.BuildingMarchAct: MarchActAttack };

    /// <summary>Whether there is a record of the entity. If not, tells the player that it is gone.</summary>
    public static bool CheckExists(long entityId)
    {
        bool isThere = LMapEntityManager.I.GetEntityInfo(entityId) != null;
        if (!isThere) FloatTips.FloatKey("ERRCODE_entitynotfound");
        return isThere;
    }

    static string Text(string key) => LocalizationMgr.Get(key);

    static void Go(long entityId)
    {
        if (RallyGameData.I.CheckExsitRally(entityId))
        {
            OfferRallyList(entityId);
            return;
        }

        if (!CheckExists(entityId)) return;

        if (!LPlayer.I.IsPlayerInUnion())
        {
            MainTabs.Switch(ALLIANCE);
            return;
        }

        var order = MarchArgs.ForRally(entityId, wait: 0);
        var target = LMapEntityManager.I.GetEntityInfo(entityId);
        if (HasNoChestsLeft(target))
            UIMsgBox.Ask("", Text("Rally_without_chests"), () => MarchOrders.Give(order));
        else
            ShieldWarning.If(EndsShield(target), () => MarchOrders.Give(order));
    }

    /// <summary>True if rallies against the target normally yield chests, but the player has already received all of today's.</summary>
    static bool HasNoChestsLeft(EntityInfo? target) =>
        target?.NpcTroop is { IsRallyNpc: true, IsGuardOrSummoned: false } && RallyGameData.I.RewardedRalliesLeft < 1;

    /// <summary>Tells the player that there is already a rally against the target, and offers to open the list of rallies.</summary>
    static void OfferRallyList(long entityId)
    {
        bool isSummoned = LMapEntityManager.I.GetEntityInfo(entityId)?.NpcTroop is { Type: NpcType.SummonBoss };
        string message = Text(isSummoned ? "Rally_Behavior_Already_Exists" : "Rally_Been_Host_Toast");
        UIMsgBox.Push(
            EMsgBoxType.two_nc, Text("MAIL_mail_pop_up_title"), message, new(Text("MENU_cancel_cap")),
            new(Text("Quest_Go_Btn"), () => PopupManager.I.ShowLayer<UIRallyList>()) { AcceptsEnter = true });
    }
}
