using Game.Level;
using Way = UI.UIComplementPopItemEnum;

namespace Logic;

/// <summary>Shows the player how to get more gold, diamonds or items.</summary>
public static class WaysToGet
{
    /// <summary>The feature that unlocks a separate page for gold.</summary>
    const string GoldMine = "City_Resource_Mine";

    /// <summary>Ways to get an item, as numbered in <see cref="CItem.Access"/>.</summary>
    enum Access { Pack = 2, Store, Rallies, Monsters, Merging, ResourcePoints, AllianceShop, DragonNest = 11 }

    /// <summary>The tab to get diamonds from: the growth fund if it is offered and not fully claimed, otherwise the packs.</summary>
    public static ShopTabEnum DiamondTab => GrouthFundMgr.I.IsFullyClaimed || !GiftTabs.Has(ShopTabEnum.GrowthFund)
        ? ShopTabEnum.Diamond
        : ShopTabEnum.GrowthFund;

    public static ComplementPopData MoreDiamonds() =>
        Go(DiamondTab == ShopTabEnum.GrowthFund ? Way.GrowthCard : Way.Shop, () => ShopMgr.I.OpenGiftPanel(DiamondTab));

    /// <summary>The price for which diamonds are offered; null if the player can already pay it.</summary>
    public static CommonItem.ItemData? MissingDiamonds(long price) => PlayerAssetsMgr.I.HasDiamonds(price)
        ? null
        : new() { Typ = AssetType.Vm, Id = ConfigID.VM_Diamond, Val = int.CreateSaturating(price) };

    /// <param name="missing">0 if the player has only clicked the plus beside a counter.</param>
    public static void OfferGold(int missing)
    {
        // The field has its own gold, which that page doesn't include.
        bool hasPage = !FieldVisit.I.IsOn && MenuOepnUtils.CheckFuncOpenState(GoldMine);
        bool isForSale = MenuOepnUtils.ShopOpenState && ItemStoreMgr.I.GetItemStoreData(MetaConfig.ItemstoreID) != null;
        if (hasPage)
            ShowGold(missing);
        else if (isForSale)
            PopupManager.I.ShowDialog<UIBuyGoldPop>();
        else
            ShowNothingForSale("ERRCODE_assetcountcoin", isPrice: missing != 0);
    }

    /// <param name="price">0 if there is no price in diamonds, for example after a click on the plus beside a counter.</param>
    public static void OfferDiamonds(int price)
    {
        if (MenuOepnUtils.ShopOpenState && GiftGameData.I.ForSale(GiftTypeEnum.Base).FirstOrDefault() is { } pack)
            ShowDiamonds(pack, price);
        else
            ShowNothingForSale("ERRCODE_assetcountgold", isPrice: price != 0);
    }

    /// <param name="num">How many the player needs in all.</param>
    /// <param name="searchEnemyIndex">The kind of monster that drops it, as an index in the map's search.</param>
    public static void OfferItem(CItem itemCfg, int num, int searchEnemyIndex)
    {
        if (itemCfg is { Class: "item_era", Access: [var screen, ..] })
        {
            MenuOepnUtils.SwitchUI(screen, 0);
            return;
        }

        List<ComplementPopData> ways =
        [
            .. itemCfg.Access.Select(code => CreateOption((Access)code, itemCfg, num, searchEnemyIndex)).OfType<ComplementPopData>(),
        ];
        if (ways is [])
        {
            FloatTips.FloatKey("ERRCODE_assetcountitem");
            return;
        }

        PopupManager.I.ShowDialog<UIComplementPop>(new UIComplementPopData
        {
            popShowEnum = UIComplementPopEnum.Item,
            datas = ways,
            needData = new() { Typ = AssetType.Item, Id = itemCfg.Id, Val = num },
        });
    }

    /// <param name="tooLittle">Text key for telling the player that they don't have enough.</param>
    /// <param name="isPrice">Whether the player wants to pay a price in that currency.</param>
    static void ShowNothingForSale(string tooLittle, bool isPrice)
    {
        if (isPrice)
            FloatTips.FloatKey(tooLittle);
        else if (MenuOepnUtils.CheckFuncOpenState("Unlock_Shop_1", isShowFalseTips: true))
            FloatTips.FloatKey("Common_not_open_yet");
    }

    /// <summary>Opens the page with ways to get gold.</summary>
    /// <param name="missing">0 if the player just wants more.</param>
    static void ShowGold(int missing)
    {
        int needed = int.CreateSaturating(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold) + missing);
        CValTypId_isi price = new() { Typ = AssetType.Vm, Id = ConfigID.VM_Gold, Val = needed };
        PopupManager.I.ShowDialog<UIMainResourceView>(
            new UIMainResourcePopData { pageIndex = 1, needList = missing > 0 ? [price] : [] });
    }

    static void ShowDiamonds(GiftItemData pack, long price) => PopupManager.I.ShowDialog<UIComplementPop>(new UIComplementPopData
    {
        popShowEnum = UIComplementPopEnum.Diamond,
        needData = MissingDiamonds(price),
        datas =
        [
            PackRow(pack),
            MoreDiamonds(),
        ],
    });

    /// <summary>Null for an unknown code, and if nothing is on sale.</summary>
    static ComplementPopData? CreateOption(Access way, CItem item, int num, int searchEnemyIndex) => way switch
    {
        Access.Pack when PackWith(item) is { } pack => PackRow(pack),
        Access.Store => FromStore(item, num),
        Access.Rallies => Go(Way.Rally, ItemSources.FindRallies, "RallyBtnUnlockStage"),
        Access.Monsters => Go(Way.Pve, () => ItemSources.FindMonsters(searchEnemyIndex), "UnlockWorldBtn"),
        Access.Merging => Go(Way.ItemCompose, () => ItemMerging.ComposeItem(item.Id)),
        Access.ResourcePoints => Go(Way.Collect, ItemSources.FindResourcePoints, "RallyBtnUnlockStage"),
        Access.AllianceShop => Go(Way.AllianceShop, ItemSources.OpenAllianceShop, "UnlockUnionBtn"),
        Access.DragonNest => Go(Way.DragonNestGuard, HeroGameData.ShowNestGuard, "City_Era"),
        _ => null,
    };

    static ComplementPopData Go(Way way, Action click, string? unlockKey = null) =>
        new(way, ShopBtnTypeEnum.Desc, click) { UnlockKey = unlockKey };

    static ComplementPopGiftData PackRow(GiftItemData pack) =>
        new(Way.Gift, ShopBtnTypeEnum.RealMoney, pack, () => GiftMgr.I.Buy(pack));

    static GiftItemData? PackWith(CItem item) =>
        GiftGameData.I.ForSale(GiftTypeEnum.Resource).Find(pack => pack.GetGiftParam1() == item.Id);

    static ComplementPopItemStoreData? FromStore(CItem item, int num)
    {
        var store = ItemStoreMgr.I;
        if (store.GetItemStoreDataByItemID(item.Id) is not { costs: [var price, ..] } offer || store.GetRemainingPurchases(offer) < 1)
            return null;

        long missing = Math.Max(1, num - PlayerAssetsMgr.I.GetItemCountByID(item.Id));
        int purchases = (int)((missing + offer.assets.val - 1) / offer.assets.val);
        bool canBuyAll = store.GetRemainingPurchases(offer) >= purchases;
        return new(Way.Shop, ShopBtnTypeEnum.Money, offer, Choose, canBuyAll ? BuyAllMissing : null);

        void Choose() => PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = item, NeedNum = (int)missing });

        void BuyAllMissing() => UIHelper.CostGoldToDo(() =>
        {
            // The list of ways to get more is still open.
            PopupManager.I.ClearDialog<UIComplementPop>();
            StoreAssetsMgr.I.ItemStoreBuy(offer.cfgID, purchases);
        }, purchases * price.val, openComfirmBtn: true);
    }
}
