namespace Game.Data;

/// <summary>The gold that the top bar counts.</summary>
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

    /// <summary>Granted, but still on its way to the counter.</summary>
    public long FlyingCoin { get; set; }

    /// <summary>Counts coins that were on their way.</summary>
    public void Land(long coins)
    {
        long landed = Math.Min(FlyingCoin, coins);
        FlyingCoin -= landed;
        TotalGold += landed;
    }
}
