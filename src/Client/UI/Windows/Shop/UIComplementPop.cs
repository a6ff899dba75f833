namespace UI;

[Later("Shop")]
public sealed class UIComplementPop : HistoricPopup
{
    public enum UIComplementPopItemEnum
    {
        Shop = 164003, Pve = 164005, AllianceShop = 164011, HeroRecruit = 164014, GrowthCard = 164017, HookReward, ChapterFight,
        UseExpItem = 164021, VipGift1 = 164022, VipGift2, ArenaShop, EraGift, KingTreasure, KingLord, KingPower,
        BossAtelierTest, DragonNestGuard, ArenaSeasonReward, VipGift3, VipShop, WorldTrend, LuckyWheel,
    }
}

[Later("Shop")]
public record ComplementPopData(UIComplementPop.UIComplementPopItemEnum popItemEnum, ShopBtnTypeEnum btnTypeEnum, Action click);

public sealed record ComplementPopItemCostItemData(
    UIComplementPop.UIComplementPopItemEnum popItemEnum, ShopBtnTypeEnum btnTypeEnum, List<ItemData> costItemList, Action click, Action? quickClick)
    : ComplementPopData(popItemEnum, btnTypeEnum, click);

public sealed record ComplementPopItemStoreData(
    UIComplementPop.UIComplementPopItemEnum popItemEnum, ShopBtnTypeEnum btnTypeEnum, ItemStoreItem itemStore, Action click, Action? quickClick)
    : ComplementPopData(popItemEnum, btnTypeEnum, click);

public enum UIComplementPopEnum { Queue, Coin, Silver, Food, Diamond, Item, Hero, HeroEquip, HeroExp, HeroRebornStone, HeroBagExpand, ArenaTicket }

public sealed class UIComplementPopData : PopupData
{
    public UIComplementPopEnum popShowEnum;
    public List<ComplementPopData> datas = [];
    public CommonItem.ItemData? needData;
}
