namespace Game.Data;

[Later("Shop")]
public sealed class CurrencyGameData : SessionIns<CurrencyGameData>
{
    public long TotalGold { get; set; }

    public long FlyingCoin { get; set; }
}
