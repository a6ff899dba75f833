namespace Logic;

public enum ShopTypeEnum { Treasure = 2, AdvancedTreasure, Diamond, Prop }

[Later("Shop")]
public sealed class ShopItemData
{
    public int CfgId => 0;
    public int VmNum => 0;
}
