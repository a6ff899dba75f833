namespace Logic;

// Chests that open by the clock, and those of guards, of which only some can be opened in a day.
public sealed partial class PlayerAssetsMgr
{
    TreasureBoxInfoNtf? treasureInfo;
    int nestGuardDailyTreasureTimes;

    /// <summary>How many of the chests that open by the clock the player has.</summary>
    public int TimedChests =>
        (int)(GetItemCountByID(ConfigID.ItemDefaultTreasureHeroID) + GetItemCountByID(ConfigID.ItemDefaultTreasureSoliderID));

    /// <summary>Whether one of them can be opened without a price.</summary>
    public bool HasReadyChest =>
        IsReady(ConfigID.ItemDefaultTreasureHeroID, treasureInfo?.hero)
            || IsReady(ConfigID.ItemDefaultTreasureSoliderID, treasureInfo?.soldier);

    public TreasureBoxInfoNtf? GetTreasureBoxInfo() => treasureInfo;

    /// <summary>How many chests of guards were opened today.</summary>
    public int GetNestGuardDailyTreauseTimes() => nestGuardDailyTreasureTimes;

    /// <summary>A chest of which the server has told no time can be opened at once.</summary>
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
