using Way = UI.UIComplementPopItemEnum;

namespace UI;

/// <summary>What is missing.</summary>
public enum UIComplementPopEnum
{
    Queue, Coin, Silver, Food, Diamond, Item, Hero, HeroEquip, HeroExp, HeroRebornStone, HeroBagExpand,
    ArenaTicket
}

public sealed class UIComplementPopData : PopupData
{
    public UIComplementPopEnum popShowEnum;
    public List<ComplementPopData> datas = [];

    /// <summary>
    /// The missing item and the total number needed (0 if unknown), or the price in diamonds that the player wants to pay.
    /// </summary>
    public CommonItem.ItemData? needData;
}

/// <summary>A way to get more: its type, its button and the button's action.</summary>
public record ComplementPopData(Way popItemEnum, ShopBtnTypeEnum btnTypeEnum, Action click)
{
    /// <summary>A more specific name than that of the type.</summary>
    public string? Name { get; init; }

    /// <summary>The feature that the button leads to. While it is locked, the button is grey and says what unlocks it.</summary>
    public string? UnlockKey { get; init; }
}

public sealed record ComplementPopADData(Way popItemEnum, ShopBtnTypeEnum btnTypeEnum, AdShopData adShop, Action click)
    : ComplementPopData(popItemEnum, btnTypeEnum, click);

public sealed record ComplementPopGiftData(Way popItemEnum, ShopBtnTypeEnum btnTypeEnum, GiftItemData gift, Action click)
    : ComplementPopData(popItemEnum, btnTypeEnum, click);

/// <param name="quickClick">Uses all of the items.</param>
public sealed record ComplementPopItemCostItemData(
    Way popItemEnum, ShopBtnTypeEnum btnTypeEnum, List<ItemData> costItemList, Action click, Action? quickClick)
    : ComplementPopData(popItemEnum, btnTypeEnum, click);

/// <param name="quickClick">Buys as many as are missing.</param>
public sealed record ComplementPopItemStoreData(
    Way popItemEnum, ShopBtnTypeEnum btnTypeEnum, ItemStoreItem itemStore, Action click, Action? quickClick)
    : ComplementPopData(popItemEnum, btnTypeEnum, click);
