namespace Logic;

/// <summary>Notices when a new day begins, and updates the tasks and offers that are counted per day.</summary>
public sealed class DayChangeWatcher : SessionIns<DayChangeWatcher>
{
    long today = Today;

    /// <summary>Changes at midnight UTC, plus a second for the server to notice it first.</summary>
    static long Today => (GameTime.Time - 1000) / TimeSpan.MillisecondsPerDay;

    public void InitData() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => CheckForNewDay());

    /// <summary>Requests the tasks and offers that are counted per day, and updates the screen.</summary>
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
