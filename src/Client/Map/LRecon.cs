namespace Logic;

/// <summary>Sends scouts to other cities and keeps what they tell.</summary>
public sealed class LRecon : SessionIns<LRecon>
{
    /// <summary>Whether the player is still where he has sent the last scout.</summary>
    Func<bool> isAwaited = () => true;

    public void Init()
    {
        MessageMgr.RegisterMsg<ScoutListAck>(this, ReconGameData.I.OnGetScoutList);
        MessageMgr.RegisterMsg<NewScoutAck>(this, OnNewScoutAck, silentRefusal: true);
        this.Forward<DealingsAck>(TEventType.DealingsTold);
        MessageMgr.Send(new ScoutListReq());
    }

    /// <summary>How the player stands with somebody, as everybody knows it; it comes with <see cref="TEventType.DealingsTold"/>.</summary>
    public void AskForDealings(long playerId) => MessageMgr.Send(new DealingsReq { playerID = playerId });

    /// <param name="force">Sends one even while the last report is fresh.</param>
    public void LaunchScout(long targetId, bool force)
    {
        if (!PhysicalPowerMgr.HasStaminaOrOffer(MetaConfig.SpyCostEnergy[0].Val)) return;

        isAwaited = MainTabs.Watch();
        MessageMgr.SendOnce(new NewScoutReq { targetID = targetId, force = force });
    }

    /// <summary>The key of why the player can't turn against a stranger's city; null if he can.</summary>
    /// <param name="act">To scout, to attack, or to rally against it.</param>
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

    /// <summary>Whether a city of this level may be scouted and attacked. The strong leave the weak alone.</summary>
    public static bool CanPorprotionScoutOrAttack(int level)
    {
        if (!LSwitchMgr.I.IsFunctionOpen(SwitchConfig.LEVEL_SHIELD)) return true;

        int own = LPlayer.I.GetMainCityLevel();
        bool areBothStrong = Math.Min(level, own) >= (int)MetaConfig.LvProtectLimit;
        if (areBothStrong) return true;

        float ratio = (float)level / own;
        float most = MetaConfig.LvProtectPara;
        return float.IsNaN(ratio) || (ratio <= most && ratio >= 1 / most);
    }

    /// <summary>A report that comes while one is read takes its place.</summary>
    public static void ShowReport(ScoutInfo info)
    {
        var report = new UIReconData { _scoutInfo = info };
        if (PopupManager.I.Refill<UIInvestigationResults>(report))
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

        // A player who has gone on meanwhile finds the report at the city for a while, and then among his letters.
        if (isAwaited() && !WndMgr.IsUIShow<UIPlayerOtherCityPopup>())
            ShowReport(ack.info);
        else
            FloatTips.FloatKey("MAIL_scout_succeed_title");
    }
}
