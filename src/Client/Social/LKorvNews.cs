namespace Logic;

/// <summary>The current news item from the server for this player.</summary>
public sealed class LKorvNews : SessionIns<LKorvNews>
{
    public KorvNews? CurrentNews { get; private set; }

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.PlayerInfoReceived, () => CurrentNews = LPlayer.I.KorvNews, this);
        MessageMgr.RegisterMsg<KorvNewsNtf>(this, OnKorvNewNtf);
    }

    void OnKorvNewNtf(KorvNewsNtf notice)
    {
        D.Log("[LKorvNews] News {0}", notice.korvnews.cfgID);
        CurrentNews = notice.korvnews;
        EventMgr.FireEvent(TEventType.KorvNewsUpdate);
        if (CH<CKorvnews>.I(notice.korvnews.cfgID)?.Type == NewsType.BrakingNews)
            EventMgr.FireEvent(TEventType.BreakingNews);
    }
}
