namespace UI;

/// <summary>Begins rallies, for all windows that offer one.</summary>
static class RallyOrders
{
    /// <summary>Below this share of the target's strength the player is asked whether he is sure.</summary>
    const double WeakShare = .2;

    public static bool CanRallyByItself => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Auto_Rally)
        && MenuOepnUtils.CheckFuncOpenState("UnlockUnionRally") && LPlayer.I.IsPlayerInUnion();

    /// <summary>Asks first when no line-up of the player's could do much there.</summary>
    public static void Start(long entityId, long power)
    {
        if (MenuOepnUtils.CheckFuncOpenState("UnlockUnionRally", isShowFalseTips: true))
            AskIfWeak(power, "Rally_Power_Enough_Toast", () => Go(entityId));
    }

    /// <summary>Asks who leads the rally. A player without an alliance is led to where one can be found.</summary>
    /// <param name="wait">How long it waits for allies, in milliseconds.</param>
    public static void Begin(long entityId, int wait)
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

    /// <summary>Goes on at once, unless no line-up of the player's could do much against that strength.</summary>
    public static void AskIfWeak(long power, string question, Action goOn)
    {
        long strongest = LineUpGameData.I.lockedList
            .Select(LineUpGameData.I.GetLineUpDataByIndex)
            .OfType<Lineup>()
            .Where(lineup => lineup.heroes.Count > 0 && lineup.state != 0)
            .Select(lineup => lineup.combatPower)
            .DefaultIfEmpty()
            .Max();

        bool isWeak = strongest < power * WeakShare;
        if (isWeak)
            UIMsgBox.Warn(Text("MAIL_mail_pop_up_title"), Text(question), goOn);
        else
            goOn();
    }

    /// <summary>
    /// Whether an attack on it costs the player his shield: it belongs to people or to their alliance. Only for the throne everybody may
    /// fight from behind one.
    /// </summary>
    public static bool EndsShield(EntityInfo? target) =>
        target is { PlayerCity: not null } or { PlayerTroop: not null } or { FortressInfo: not null } or { FlagInfo: not null }
            or { CentralCity.BuildingMarchAct: MarchActAttack };

    /// <summary>Whether the thing is still on the map. If others have beaten it, the player is told.</summary>
    public static bool IsThere(long entityId)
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
            OfferList(entityId);
            return;
        }

        if (!IsThere(entityId)) return;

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

    /// <summary>Whether it is a monster with chests, of which the day brings no more. Automatic rallies may have brought them all.</summary>
    static bool HasNoChestsLeft(EntityInfo? target) =>
        target?.NpcTroop is { IsRallyNpc: true, IsGuardOrSummoned: false } && RallyGameData.I.PayingLeft < 1;

    /// <summary>Says that there is a rally against it already, and leads to the list of all.</summary>
    static void OfferList(long entityId)
    {
        bool isSummoned = LMapEntityManager.I.GetEntityInfo(entityId)?.NpcTroop is { Type: NpcType.SummonBoss };
        string words = Text(isSummoned ? "Rally_Behavior_Already_Exists" : "Rally_Been_Host_Toast");
        UIMsgBox.Push(
            EMsgBoxType.two_nc, Text("MAIL_mail_pop_up_title"), words, new(Text("MENU_cancel_cap")),
            new(Text("Quest_Go_Btn"), () => PopupManager.I.ShowLayer<UIRallyList>()) { TakesEnter = true });
    }
}
