namespace Logic;

/// <summary>The pages of the shop.</summary>
public enum ShopTypeEnum { Treasure = 2, AdvancedTreasure, Diamond, Prop }

[Later("Shop")]
public sealed class ShopItemData(CR8Shop row, long id)
{
    public long Id => id;
    public int CfgId => row.Id;
    public int VmNum => row.VmNum;
    public CR8Shop D_Cfg => row;
}
