namespace Logic;

/// <summary>The tabs of the shop.</summary>
public enum ShopTabEnum
{
    None, Treasure, IceBreak, CommonGift, AdShop, BaseRecharge, ItemStore, Bag, SceneGift, GrowthFund, Castle, Commerce, MonthCard,
    FlashSale, DailyGift, Limited, Recharge, Diamond, Shop, KingTreasure, Count,
}
