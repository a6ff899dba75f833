namespace Game.Data;

// Bonds between heroes: which heroes have joined them, and which bonds are active.
public sealed partial class CityDefenseGameData
{
    /// <summary>The bonds that at least one hero has joined.</summary>
    public List<WallBondageInfo> BondageInfo { get; private set; } = [];

    public bool IsActive(CHerobondage bond) => Find(bond.Id)?.actived == true;

    public bool IsActivatable(CHerobondage bond) =>
        Find(bond.Id) is { actived: false } existing && bond.Bondage.TrueForAll(existing.heroCfgIDs.Contains);

    /// <summary>Whether the hero has ever joined the bond.</summary>
    public bool HasJoined(CHerobondage bond, int heroCfgId) =>
        Find(bond.Id) is { } existing && (existing.actived || existing.heroCfgIDs.Contains(heroCfgId));

    public bool CheckDefendGateFettersRedPoint() => CH<CHerobondage>.RawList().Exists(IsActivatable);

    WallBondageInfo? Find(int bondId) => BondageInfo.Find(bond => bond.bondageId == bondId);

    void SubscribeToBonds()
    {
        MessageMgr.RegisterMsg<WallBondageDataNtf>(this, OnBonds);
        MessageMgr.RegisterMsg<WallBondageActiveAck>(this, OnBondActivated);
        MessageMgr.RegisterMsg<WallBondageHeroAddNtf>(this, OnBondHeroAdded);
    }

    void OnBonds(WallBondageDataNtf notice)
    {
        BondageInfo = notice.infoList;
        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }

    void OnBondActivated(WallBondageActiveAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        Find(answer.bondageId)?.actived = true;
        EventMgr.FireEvent(TEventType.OnUIDefendGateActiveFetters, answer.bondageId);
        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }

    void OnBondHeroAdded(WallBondageHeroAddNtf notice)
    {
        foreach (int id in notice.bondageIds)
        {
            if (Find(id) == null) BondageInfo.Add(new WallBondageInfo { bondageId = id });
            Find(id)!.heroCfgIDs.Add(notice.heroCfgID);
        }

        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }
}
