namespace Logic;

/// <summary>
/// Gold earned by the merge field while the player is offline, and the line-up slots that increase it. The local server doesn't support
/// this, and nothing opens its window.
/// </summary>
public sealed class LOfflineRevenue : SessionIns<LOfflineRevenue>
{
    /// <summary>From this level on, a boss counts as much as a whole wave.</summary>
    const int FirstFullBossLevel = 100;

    const int BossInterval = 5;
    const int MonstersInWave = 10;
    const long FirstWaitMilliseconds = 300_000;
    const float CloseDelay = .6f;

    bool triple;

    /// <summary>Placeholder values. The local server never sends any others.</summary>
    public OfflineIncomeInfo offlineData { get; private set; } = new() { max = 1, maxTime = GameTime.Time + FirstWaitMilliseconds };

    public void Init()
    {
        MessageMgr.RegisterMsg<AdventureOfflineReceiveAck>(this, OnCollected);
        MessageMgr.RegisterMsg<AdventureOfflineIncomePanelAck>(this, answer => Keep(answer.offlineIncome));
        MessageMgr.RegisterMsg<AdventureOfflineBuySlotAck>(this, OnSlotBought);
        MessageMgr.RegisterMsg<AdventureOfflineIncomeNtf>(this, notice => Keep(notice.OfflineIncome));
    }

    /// <summary>Called for each answer about the player's stages. Registering the handlers again replaces the old ones.</summary>
    public void UpdateOfflineRevenue()
    {
        Init();
        SendAdventureOfflineIncomePanelReq();
    }

    public void SendAdventureOfflineIncomePanelReq() => MessageMgr.Send(new AdventureOfflineIncomePanelReq());

    /// <param name="times">Whether to request the triple amount.</param>
    public void SendAcquireOfflineRevenue(bool times)
    {
        triple = times;
        MessageMgr.Send(new AdventureOfflineReceiveReq { triple = times });
    }

    public void AdventureOfflineBuySlotReq() => MessageMgr.SendOnce(new AdventureOfflineBuySlotReq());

    public void ShowUI()
    {
        if (!LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Ad_offline_reward)) return;

        PopupManager.I.ShowPanel<UIOfflineRevenue>(new UIOfflineRevenueData
        {
            title = LocalizationMgr.Get("DIZI_19"),
            desc = LocalizationMgr.Format(
                "DIZI_20", ResourceUtils.GetResourceShowStr(offlineData.current), OfflineGiftMgr.I.GetOfflineMaxEarnings()),
            btnText = LocalizationMgr.Get("DIZI_38"),
        });
    }

    /// <summary>Income rate at the current level. Early bosses count once, all other monsters as a whole wave.</summary>
    public float GetCoinCount()
    {
        int level = LevelGameData.I.CurrGameLevel;
        bool isEarlyBoss = level < FirstFullBossLevel && (level + 1) % BossInterval == 0;
        float gold = Cfg.C.CR8Stage.GetComposeList(level).FirstOrDefault()?.MonsterGold ?? 0;
        return gold * (isEarlyBoss ? 1 : MonstersInWave) / MetaConfig.idleParm;
    }

    static void CloseWindow() => PopupManager.I.ClosePopup<UIOfflineRevenue>();

    void Keep(OfflineIncomeInfo? income)
    {
        if (income == null) return;

        offlineData = income;
        EventMgr.FireEvent(TEventType.OfflineRevenueRefresh);
    }

    void OnSlotBought(AdventureOfflineBuySlotAck answer)
    {
        Keep(answer.offlineIncome);
        if (answer.offlineIncome != null) SendAdventureOfflineIncomePanelReq();
    }

    void OnCollected(AdventureOfflineReceiveAck answer)
    {
        if (answer is not { errCode: ErrCodeSuccess, rewards: not [] }) return;

        EventMgr.FireEvent(TEventType.OfflineRevenueRefresh);
        if (triple)
        {
            CloseWindow();
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.rewards });
        }
        else
        {
            UIHelper.ShowFlyEffect(answer.rewards);
            NTimer.CountDown(CloseDelay, CloseWindow);
        }
    }
}
