namespace Logic;

/// <summary>Sends scouts to other players' cities and troops, and receives their reports.</summary>
public sealed class LRecon : SessionIns<LRecon>
{
    /// <summary>Whether the player is still where they were when they sent the last scout.</summary>
    Func<bool> isStillRelevant = () => true;

    public void Init()
    {
        MessageMgr.RegisterMsg<ScoutListAck>(this, ReconGameData.I.OnGetScoutList);
        MessageMgr.RegisterMsg<NewScoutAck>(this, OnNewScoutAck, silentRefusal: true);
        this.Forward<DealingsAck>(TEventType.DealingsTold);
        MessageMgr.Send(new ScoutListReq());
    }

    /// <summary>
    /// Requests another player's position, the chances of an attack on them, and recent fights with them. The answer fires
    /// <see cref="TEventType.DealingsTold"/>.
    /// </summary>
    public void RequestDealings(long playerId) => MessageMgr.Send(new DealingsReq { playerID = playerId });

    /// <param name="force">Whether to send a scout even if the last report is still recent.</param>
    public void LaunchScout(long targetId, bool force)
    {
        if (!PhysicalPowerMgr.EnsureStamina(MetaConfig.SpyCostEnergy[0].Val)) return;

        isStillRelevant = MainTabs.Watch();
        MessageMgr.SendOnce(new NewScoutReq { targetID = targetId, force = force });
    }

    /// <summary>Returns the text key of the reason if a city's shield or level prevents this action, otherwise null.</summary>
    /// <param name="act">Scouting, attacking, or starting a rally against the city.</param>
    public static string? ReasonAgainst(MarchAct act, MapCityInfo city)
    {
        var (shieldTip, levelTip) = act switch
        {
            MarchActScout => ("TIP_cant_scout_shield", "ERRCODE_cannotscout"),
            MarchActAttack => ("TIP_cant_attack_shield", "ERRCODE_cannotatk"),
            _ => ("TIP_cant_rally_shield", "ERRCODE_cannotsgather"),
        };
        if (city.ShieldOpen) return shieldTip;
        return CanPorprotionScoutOrAttack(city.level) ? null : levelTip;
    }

    /// <summary>
    /// Whether the level of the player's city allows scouting and attacking cities of this level. Currently always true, because the switch
    /// for this limit is off.
    /// </summary>
    public static bool CanPorprotionScoutOrAttack(int level)
    {
        if (!LSwitchMgr.I.IsFunctionOpen(SwitchConfig.LEVEL_SHIELD)) return true;

        int own = LPlayer.I.GetMainCityLevel();
        bool areBothStrong = Math.Min(level, own) >= (int)MetaConfig.LvProtectLimit;
        if (areBothStrong) return true;

        float ratio = (float)level / own;
        float maxRatio = MetaConfig.LvProtectPara;
        return float.IsNaN(ratio) || (ratio <= maxRatio && ratio >= 1 / maxRatio);
    }

    /// <summary>Shows a report. If another one is already open, replaces it.</summary>
    public static void ShowReport(ScoutInfo info)
    {
        var report = new UIReconData { _scoutInfo = info };
        if (PopupManager.I.UpdateData<UIInvestigationResults>(report))
            FloatTips.FloatKey("MAIL_scout_succeed_title");
        else
            PopupManager.I.ShowPanel<UIInvestigationResults>(report);
    }

    void OnNewScoutAck(NewScoutAck ack)
    {
        if (ack.errCode != ErrCodeSuccess)
        {
            FloatTips.FloatMsg(GameUtils.GetErrorCodeLocalization(ack.errCode));
            return;
        }

        if (ack.info == null) return;

        ReconGameData.I.UpdateReconData(ack.info);
        EventMgr.FireEvent(TEventType.OnNewScoutAck, ack);

        // If the player has moved on in the meantime, the report remains available at the target for a while, and then in their letters.
        if (isStillRelevant() && !WndMgr.IsUIShow<UIPlayerOtherCityPopup>())
            ShowReport(ack.info);
        else
            FloatTips.FloatKey("MAIL_scout_succeed_title");
    }
}
