namespace Logic;

// Timed chests, and chests from guards, of which only a limited number can be opened per day.
public sealed partial class PlayerAssetsMgr
{
    TreasureBoxInfoNtf? treasureInfo;
    int nestGuardDailyTreasureTimes;

    /// <summary>Number of timed chests that the player owns.</summary>
    public int TimedChests =>
        (int)(GetItemCountByID(ConfigID.ItemDefaultTreasureHeroID) + GetItemCountByID(ConfigID.ItemDefaultTreasureSoliderID));

    /// <summary>Whether a timed chest can be opened for free.</summary>
    public bool HasReadyChest =>
        IsReady(ConfigID.ItemDefaultTreasureHeroID, treasureInfo?.hero)
            || IsReady(ConfigID.ItemDefaultTreasureSoliderID, treasureInfo?.soldier);

    public TreasureBoxInfoNtf? GetTreasureBoxInfo() => treasureInfo;

    /// <summary>How many chests of guards were opened today.</summary>
    public int GetNestGuardDailyTreauseTimes() => nestGuardDailyTreasureTimes;

    bool IsReady(int chest, TreasureBoxInfo? clock)
    {
        bool isLocked = clock != null && GameTime.Time < clock.openTime;
        return !isLocked && GetItemCountByID(chest) > 0;
    }

    void OnTreasureBoxes(TreasureBoxInfoNtf notice)
    {
        treasureInfo = notice;
        EventMgr.FireEvent(TEventType.TreasureBoxInfoNtf);
    }

    void OnNestGuardTimes(NestGuardDailyTreauseTimesNtf notice)
    {
        nestGuardDailyTreasureTimes = notice.times;
        ShopBagMgr.I.SyncRedInfo();
        EventMgr.FireEvent(TEventType.OnNestGuardDailyTreauseTimesNtf);
    }
}
