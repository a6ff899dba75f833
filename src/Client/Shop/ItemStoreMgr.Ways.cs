using Game.Level;
using Way = UI.UIComplementPopItemEnum;

namespace Logic;

// The ways to get what the player lacks.
public sealed partial class ItemStoreMgr
{
    /// <summary>The feature with which gold gets a page of its own.</summary>
    const string GoldMine = "City_Resource_Mine";

    /// <param name="needNum">The diamonds that the player wants to pay, or the gold that is missing.</param>
    public void OpenGetAssetPop(GameCurrencyEnum type, int needNum = 0)
    {
        if (type == GameCurrencyEnum.CURRENCY_GOLD)
            OfferGold(needNum);
        else
            OfferDiamonds(needNum);
    }

    void OfferGold(int missing)
    {
        // The field has a purse of its own, which that page doesn't know.
        bool hasPage = !FieldVisit.I.IsOn && MenuOepnUtils.CheckFuncOpenState(GoldMine);
        bool isForSale = MenuOepnUtils.ShopOpenState && GetItemStoreData(MetaConfig.ItemstoreID) != null;
        if (hasPage)
            ShowGold(missing);
        else if (isForSale)
            PopupManager.I.ShowDialog<UIBuyGoldPop>();
        else
            SayWhyNothingIsSold("ERRCODE_assetcountcoin", isPrice: missing != 0);
    }

    static void OfferDiamonds(int price)
    {
        if (MenuOepnUtils.ShopOpenState && DiamondPack is { } pack)
            ShowDiamonds(pack, price);
        else
            SayWhyNothingIsSold("ERRCODE_assetcountgold", isPrice: price != 0);
    }

    /// <param name="tooLittle">Says that the player hasn't enough.</param>
    /// <param name="isPrice">The player wants to pay a price. Otherwise he has clicked the plus beside a counter.</param>
    static void SayWhyNothingIsSold(string tooLittle, bool isPrice)
    {
        if (isPrice)
            FloatTips.FloatKey(tooLittle);
        else if (MenuOepnUtils.CheckFuncOpenState("Unlock_Shop_1", isShowFalseTips: true))
            FloatTips.FloatKey("Common_not_open_yet");
    }

    /// <param name="num">How many the player needs in all.</param>
    /// <param name="searchEnemyIndex">The kind of monster that drops it.</param>
    public void OpenGetPropPop(CItem itemCfg, int num, int searchEnemyIndex = 0)
    {
        if (itemCfg is { Class: "item_era", Access: [var screen, ..] })
        {
            MenuOepnUtils.SwitchUI(screen, 0);
            return;
        }

        List<ComplementPopData> ways =
        [
            .. itemCfg.Access.Select(code => WayOf(code, itemCfg, num, searchEnemyIndex)).OfType<ComplementPopData>(),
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

    /// <summary>Looks for monsters of a kind. The first time the player is shown the button that does it.</summary>
    public void SendSearchEnemy(int searchEnemyIndex)
    {
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockWorldBtn", isShowFalseTips: true)) return;

        FieldVisit.I.LeaveFirst(() =>
        {
            MainTabs.CloseWindows();
            var hints = PlayerTriggerPrefMgr.I;
            int shown = hints.Get(hints.ClickSearchTimesSaveKey);
            if (shown >= MetaConfig.NewFunctionGuidelines)
            {
                MainTabs.GoTo(WORLD, () => LSearch.I.SearchMonster(searchEnemyIndex));
                return;
            }

            hints.Save(hints.ClickSearchTimesSaveKey, shown + 1);
            PointAtSearch(searchEnemyIndex);
        });
    }

    static ComplementPopData Go(Way way, Action click) => new(way, ShopBtnTypeEnum.Desc, click);

    /// <summary>Where there are diamonds: the growth fund pays most, until its last step is claimed.</summary>
    public static ShopTabEnum DiamondTab => GrouthFundMgr.I.IsUsedUp || !GiftTabs.Has(ShopTabEnum.GrowthFund)
        ? ShopTabEnum.Diamond
        : ShopTabEnum.GrowthFund;

    public static ComplementPopData MoreDiamonds() =>
        Go(DiamondTab == ShopTabEnum.GrowthFund ? Way.GrowthCard : Way.Shop, () => ShopMgr.I.OpenGiftPanel(DiamondTab));

    /// <summary>What an offer of diamonds is for: it closes when the player can pay that price. Null when he can already.</summary>
    public static CommonItem.ItemData? MissingDiamonds(long price) => PlayerAssetsMgr.I.HasDiamonds(price)
        ? null
        : new() { Typ = AssetType.Vm, Id = ConfigID.VM_Diamond, Val = int.CreateSaturating(price) };

    static ComplementPopGiftData PackRow(GiftItemData pack) =>
        new(Way.Gift, ShopBtnTypeEnum.RealMoney, pack, () => GiftMgr.I.Buy(pack));

    /// <summary>A pack that brings the item and can still be bought.</summary>
    static GiftItemData? GetPropGift(CItem item) => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Resource)
        .Find(pack => pack.GetGiftParam1() == item.Id && !GiftGameData.I.CheckGiftLimitBuy(pack.CfgId));

    /// <summary>The first pack of diamonds that can still be bought.</summary>
    static GiftItemData? DiamondPack => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Base)
        .Find(pack => !GiftGameData.I.CheckGiftLimitBuy(pack.CfgId));

    /// <summary>What the player has in the bag comes before what costs diamonds.</summary>
    static void ShowGold(int missing)
    {
        int needed = int.CreateSaturating(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold) + missing);
        CValTypId_isi price = new() { Typ = AssetType.Vm, Id = ConfigID.VM_Gold, Val = needed };
        PopupManager.I.ShowDialog<UIMainResourceView>(new UIMainResourcePopData { pageIndex = 1, needList = [price] });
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

    /// <summary>Points at the button of the map's search, and has that begin with these monsters.</summary>
    static void PointAtSearch(int searchEnemyIndex)
    {
        TaskUtils.JumpToWorld(TaskUtils.MapSearch.None);
        LSearch.I.Type = SearchTargetType.ST_Monster;
        LSearch.I.Choose = searchEnemyIndex;

        var search = new UIGuidItem
        {
            UIName = nameof(UIMainPopup),
            UIItem = "content/MenuRoot/Menu/World",
            Dialogue = "Search_button_hint",
            DialogueOffset = new(0, 220, 0),
            figherOffset = new(-40, 60, 0),
            startDelay = 1,
            slide = true,
        };
        UIGuid.StartGuid(new UIGuidData { guidItems = [search] }, forceGuid: true);
    }

    /// <summary>Null when that way is closed to the player just now.</summary>
    ComplementPopData? WayOf(int accessCode, CItem item, int num, int searchEnemyIndex) => accessCode switch
    {
        2 when GetPropGift(item) is { } pack => PackRow(pack),
        3 => FromStore(item, num),
        4 => Go(Way.Rally, FindRally),
        5 => Go(Way.Pve, () => SendSearchEnemy(searchEnemyIndex)),
        6 => Go(Way.ItemCompose, () => ItemMerging.ComposeItem(item.Id)),
        7 => Go(Way.Collect, () => SearchOnMap(SearchTargetType.ST_Resource)),
        8 => Go(Way.AllianceShop, OpenAllianceShop),
        11 => Go(Way.DragonNestGuard, HeroGameData.ShowNestGuard),
        _ => null,
    };

    ComplementPopItemStoreData? FromStore(CItem item, int num)
    {
        if (GetItemStoreDataByItemID(item.Id) is not { costs: [var price, ..] } offer || GetLeftToBuy(offer) < 1)
            return null;

        long missing = Math.Max(1, num - PlayerAssetsMgr.I.GetItemCountByID(item.Id));
        int purchases = (int)((missing + offer.assets.val - 1) / offer.assets.val);
        bool canBuyAll = GetLeftToBuy(offer) >= purchases;
        return new(Way.Shop, ShopBtnTypeEnum.Money, offer, Choose, canBuyAll ? BuyAllMissing : null);

        void Choose() => PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = item, NeedNum = (int)missing });

        void BuyAllMissing() => UIHelper.CostGoldToDo(() =>
        {
            // The ways to get more still lie beneath the question.
            PopupManager.I.ClearDialog<UIComplementPop>();
            StoreAssetsMgr.I.ItemStoreBuy(offer.cfgID, purchases);
        }, purchases * price.val, openComfirmBtn: true);
    }

    static void FindRally()
    {
        if (LPlayer.I.IsPlayerInUnion())
            SearchOnMap(SearchTargetType.ST_Gather);
        else if (MenuOepnUtils.CheckFuncOpenState("RallyBtnUnlockStage", isShowFalseTips: true))
            FindAlliance();
    }

    static void OpenAllianceShop()
    {
        if (LPlayer.I.IsPlayerInUnion())
        {
            PopupManager.I.ClearAllPanel();
            AllianceShopMgr.I.OpenAllianceShop();
        }
        else
        {
            FindAlliance();
        }
    }

    static void FindAlliance()
    {
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockUnionBtn", isShowFalseTips: true)) return;

        MainTabs.CloseWindows();
        MainTabs.Switch("Alliance");
    }

    static void SearchOnMap(SearchTargetType target)
    {
        if (!MenuOepnUtils.CheckFuncOpenState("RallyBtnUnlockStage", isShowFalseTips: true)) return;

        FieldVisit.I.LeaveFirst(() =>
        {
            MainTabs.CloseWindows();
            TaskUtils.JumpToWorld(target - SearchTargetType.ST_Monster);
        });
    }
}
