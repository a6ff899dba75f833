namespace Logic;

/// <summary>Notices when a new day begins, and tells all that count by the day.</summary>
public sealed class DayWatch : SessionIns<DayWatch>
{
    long today = Today;

    /// <summary>Days end at midnight UTC. The server has a second to notice it first.</summary>
    static long Today => (GameTime.Time - 1000) / TimeSpan.MillisecondsPerDay;

    public void InitData() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => LookForNewDay());

    /// <summary>Called when a new day has begun. Whatever counts by the day starts anew, and what is on the screen follows.</summary>
    public void BeginDay()
    {
        TaskMgr.I.QuestInfoReq();
        AdShopMgr.I.AdShopReq();
        ItemStoreMgr.I.RequestOffers();
        GiftMgr.I.RefreshAllPages();
        if (PopupManager.I.FindPopup<UIVipStore>() is { IsShow: true } store) VipManager.I.OpenVipStore(store.Context);
        EventMgr.FireEvent(TEventType.DayBegun);
    }

    void LookForNewDay()
    {
        // Dates are compared, since a countdown would stand still while the machine sleeps.
        if (today == Today) return;

        today = Today;
        BeginDay();
    }
}
