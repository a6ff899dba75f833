namespace Game.Data;

/// <summary>The player's gold during a visit to the merge field, which the top bar then shows.</summary>
public sealed class CurrencyGameData : SessionIns<CurrencyGameData>
{
    public long TotalGold
    {
        get;
        set
        {
            if (value == field) return;

            field = value;
            EventMgr.FireEvent(TEventType.GoldChange);
        }
    }

    /// <summary>Gold that the player has been granted, but that is still flying to the counter.</summary>
    public long FlyingCoin { get; set; }

    /// <summary>Adds flying coins to the counter.</summary>
    public void Land(long coins)
    {
        long landed = Math.Min(FlyingCoin, coins);
        FlyingCoin -= landed;
        TotalGold += landed;
    }
}
