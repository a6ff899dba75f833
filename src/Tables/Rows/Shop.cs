namespace Cfg.G;

public partial class CR8BattlePassReward
{
    public CR8BattlePassReward() { }

    public CR8BattlePassReward(int level, int reward)
    {
        Level = level;
        Purchase = reward;
    }
}

public partial class CR8GiftPrice
{
    /// <summary>Price in paper suns, rounded up.</summary>
    public int Suns => (int)MathF.Ceiling(Dollar);
}

public partial class CUnionStoreItem
{
    const int DefaultPrice = 100;

    /// <summary>Price without a discount. If it is missing, this is an error in the table, and the item costs 100 alliance coins.</summary>
    public CValTypId_isi FullPrice
    {
        get
        {
            if (Price is [var price, ..]) return price;

            Log.Error($"配置出问题了 + {Id}");
            var substitute = new CValTypId_isi();
            substitute.Set(CfgConst.AllianceCoinId, AssetType.Vm, DefaultPrice);
            return substitute;
        }
    }
}
