namespace Logic;

/// <summary>Notices when a new day begins, and updates everything that is counted per day.</summary>
public sealed class DayChangeWatcher : SessionIns<DayChangeWatcher>
{
    long today = Today;

    /// <summary>Days end at midnight UTC. The server has a second to notice it first.</summary>
    static long Today => (GameTime.Time - 1000) / TimeSpan.MillisecondsPerDay;

    public void InitData() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => CheckForNewDay());

    /// <summary>Called when a new day has begun. Requests everything that is counted per day, and updates the screen.</summary>
    public void OnDayStarted()
    {
        TaskMgr.I.QuestInfoReq();
        AdShopMgr.I.AdShopReq();
        ItemStoreMgr.I.RequestOffers();
        GiftMgr.I.RefreshAllPages();
        if (PopupManager.I.FindPopup<UIVipStore>() is { IsShow: true } store) VipManager.I.OpenVipStore(store.Context);
        EventMgr.FireEvent(TEventType.DayStarted);
    }

    void CheckForNewDay()
    {
        // Compares dates, since a countdown would stop while the computer is asleep.
        if (today == Today) return;

        today = Today;
        OnDayStarted();
    }
}
