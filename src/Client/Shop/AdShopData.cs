namespace Game.Data;

/// <summary>Offers that are paid for by watching videos, and share a daily limit. Turned off, since the game has no videos.</summary>
public sealed class AdShopData(CADShopGroup row)
{
    public int groupId => row.Id;

    /// <summary>Videos seen today.</summary>
    public int limit { get; private set; }

    /// <summary>When the last video was watched, in milliseconds; 0 for never.</summary>
    public long timeStamp { get; private set; }

    public void SyncAdShopData(int seen, long lastSeen)
    {
        limit = seen;
        timeStamp = lastSeen;
    }

    public int GetMaxAdCount() => row.Limit;

    public int GetAdCountNow() => limit;

    public int GetAdLeftTime() => Math.Max(0, row.Limit - limit);

    public long GetLastTimeStamp() => timeStamp;

    /// <summary>Minimum time between two videos, in seconds.</summary>
    public int GetInterValTime() => MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common) ? row.MonthCardInterval : row.Interval;

    /// <summary>Earliest time for the next video, in milliseconds. In the distant past if no video has been watched yet.</summary>
    public long NextTime => timeStamp + GetInterValTime() * 1000L;

    /// <param name="popTips">Whether to tell the player why it isn't possible.</param>
    public bool IsCanGetAd(bool popTips)
    {
        if (GetAdLeftTime() == 0)
        {
            if (popTips) FloatTips.FloatKey("Gift_Adshop_tips_03");
            return false;
        }

        long left = NextTime - GameTime.Time;
        if (left <= 0) return true;

        long seconds = (left + 999) / 1000;
        if (popTips)
            FloatTips.FloatMsg(LocalizationMgr.Format("Gift_Adshop_tips_02", seconds / 60 % 60, seconds % 60));
        return false;
    }
}
