namespace Logic;

/// <summary>Values of the column Category of <see cref="CR8Shop"/>.</summary>
public enum ShopTypeEnum { Treasure = 2, AdvancedTreasure, Diamond, Prop }

/// <summary>A row of <see cref="CR8Shop"/>: a chest, or diamonds.</summary>
public sealed class ShopItemData(CR8Shop row, long id)
{
    public long Id => id;
    public int CfgId => row.Id;
    public int VmNum => row.VmNum;
    public CR8Shop D_Cfg => row;

    /// <summary>The texts of a chest.</summary>
    public CR8Chest? D_ChestCfg => CH<CR8Chest>.I(row.Id);

    public VMData PriceOf(int count) => new(row.Cost.Id, (long)row.Cost.Val * count);
}
