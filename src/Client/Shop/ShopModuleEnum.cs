namespace Logic;

/// <summary>The parts of the shop that can be told to refresh.</summary>
public enum ShopModuleEnum
{
    None, MonthCard, DailyGift, TreasureBox, Icebreaking, HeroGift, CommonGift, GrowthFund, AdShop, SceneGift, BaseRecharge, ItemStroe,
    Bag, Castle, Commerce, FlashSale, Limited, Recharge, Diamond,
}
