using Way = UI.UIComplementPopItemEnum;

namespace UI;

/// <summary>Shows the player how to get more of what heroes need, from experience to line-ups.</summary>
public static class HeroSupply
{
    public const int RebirthStone = 20010001, SealStone = 20010002;

    const string ChestKey = "Unlock_Chest_Show";

    public static void OnGoHerpExpAccess()
    {
        List<ComplementPopData> ways =
        [
            Row(Way.HookReward, TaskUtils.JumpToSupplies) with { UnlockKey = ChestKey },
            Row(Way.ChapterFight, TaskUtils.ShowChapter),
        ];
        var hourglasses = PlayerAssetsMgr.I.GetItemListByClass("item_hu_time_vm").FindAll(item => item.Cfg?.ShowName == "HU_Vm_Time_Exp");
        if (hourglasses is not [])
            ways.Insert(0, new ComplementPopItemCostItemData(Way.UseExpItem, ShopBtnTypeEnum.Desc, hourglasses, ShowInBag, UseAll));
        Offer(new() { popShowEnum = UIComplementPopEnum.HeroExp, datas = ways });

        void ShowInBag()
        {
            if (IsOpen(ChestKey))
                ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false, item: hourglasses.MinBy(item => item.ConfigID));
        }

        void UseAll() => PlayerAssetsMgr.I.UseAll(hourglasses);
    }

    public static void OnGoHeroRebornStoneAccess()
    {
        var stone = CH<CItem>.I(RebirthStone);
        List<ComplementPopData> ways = [Row(Way.Pve, SearchMonster) with { UnlockKey = "UnlockWorldBtn", Name = GetStoneMonsterText() }];
        HeroGameData.I.AddArenaShop(RebirthStone, ways);

        var sale = ItemStoreMgr.I.GetItemStoreDataByItemID(RebirthStone);
        bool isOnSale = sale is { costs: not [] } && sale.times < CH<CItemStore>.I(sale.cfgID)?.Limit;
        if (isOnSale) ways.Insert(0, new ComplementPopItemStoreData(Way.Shop, ShopBtnTypeEnum.Money, sale!, Buy, null));
        Offer(new() { popShowEnum = UIComplementPopEnum.HeroRebornStone, datas = ways });

        void SearchMonster()
        {
            if (IsOpen("UnlockWorldBtn")) ItemStoreMgr.I.SendSearchEnemy(0);
        }

        void Buy()
        {
            PopupManager.I.ClosePopup<UIComplementPop>();
            PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = stone, NeedNum = 1 });
        }
    }

    /// <summary>Shows the currently running events that have seal stones as rewards.</summary>
    public static void OnGoHeroSealStoneAccess()
    {
        int[] events =
        [
            ActivityID.LuckyWheel, ActivityID.Commander, ActivityID.Exchange, ActivityID.Recharge, ActivityID.SignIn, ActivityID.BattlePass,
        ];
        var ways = events.Where(ActivityMgr.IsRunning).Select(HeroGameData.CreateEventRow);
        OfferItem(SealStone, [.. ways], whyNone: "Seal_stones_from_events");
    }

    /// <summary>
    /// Shows the ways to get a piece of equipment: stages, while some with pieces are left, and the smithy, if the player can make the
    /// piece or an ingredient there.
    /// </summary>
    public static void OnGoEquipAccess(int pieceId)
    {
        List<ComplementPopData> ways = [];
        if (CanStagesDropEquipment()) ways.Add(Row(Way.ChapterFight, StartBattleGuide));
        if (MenuOepnUtils.CheckFuncOpenState("City_Smithy")
            && FirstForgeableRecipe(pieceId) is { IsOpen: true, AffordableCount: > 0 } recipe)
            ways.Add(Row(Way.ItemCompose, () => GoToSmithy(recipe.Goal.Id)));
        OfferItem(pieceId, ways, whyNone: "ERRCODE_assetcountitem");
    }

    /// <summary>Ways to get the hero. If a stage has the hero as a reward, it comes first.</summary>
    public static List<ComplementPopData> SourcesOf(CR8Hero hero)
    {
        const int tavern = 1;
        List<ComplementPopData> ways = StageOf(hero) is { } stage ? [stage] : [];
        foreach (int way in hero.StarHave.Where(way => way != tavern || HeroUtils.GetTavernRefusal(hero) == null))
            HeroGameData.I.GetComplementPopDataByTypeId($"{way}", ref ways);
        return ways;
    }

    /// <summary>The stage with the hero as a reward; null if there is none or it has already been won.</summary>
    static ComplementPopData? StageOf(CR8Hero hero) =>
        HeroUtils.GetStageRewardText(hero) is { } name ? Row(Way.ChapterFight, TaskUtils.ShowChapter) with { Name = name } : null;

    /// <summary>Shows ways to get more of a resource that heroes need.</summary>
    public static void OfferMore(int assetId)
    {
        switch (assetId)
        {
            case RebirthStone: OnGoHeroRebornStoneAccess(); break;
            case SealStone: OnGoHeroSealStoneAccess(); break;
            default: OnGoHerpExpAccess(); break;
        }
    }

    /// <summary>If there isn't enough room for that many heroes, shows how to get more. Returns false if there is.</summary>
    public static bool OfferRoomIfFull(int count)
    {
        if (HeroGameData.I.GetHeroBagLeftSlot() >= count) return false;

        PopupManager.I.ShowDialog<UIComplementPop>(
            new UIComplementPopData { popShowEnum = UIComplementPopEnum.HeroBagExpand, datas = [Row(Way.HeroBagExpand, GoToRoster)] });
        return true;
    }

    public static void OfferDiamonds(long price) => Offer(new()
    {
        popShowEnum = UIComplementPopEnum.Diamond,
        needData = WaysToGet.MissingDiamonds(price),
        datas = [WaysToGet.MoreDiamonds()],
    });

    /// <summary>Shows the stage that unlocks the next line-up.</summary>
    public static void OfferLineUps() => Offer(new()
    {
        popShowEnum = UIComplementPopEnum.Queue,
        datas = [Row(Way.ChapterFight, TaskUtils.ShowChapter) with { Name = LockedLineUp.GetUnlockHint(LineUpGameData.I.LockedCount) }],
    });

    /// <summary>Names the lowest level of monsters that drop stones.</summary>
    static string GetStoneMonsterText()
    {
        var foes = CH<CNpcTroopPower>.RawList().Where(row => row.DropDisplay.Exists(drop => drop.Id == RebirthStone));
        string level = LocalizationMgr.Format("LV_offline", foes.Min(row => row.Level));
        return LocalizationMgr.Get("Quick_Access_ByMon") + UIHelper.Aside($"{level}+");
    }

    static bool CanStagesDropEquipment()
    {
        int next = LevelGameData.I.CurrGameLevel;
        return CH<CLevel>.RawList().Any(row => row.Id >= next && row.Award.Exists(award => CH<CR8HeroEquip>.I(award.Id) != null));
    }

    /// <summary>Recipe for a piece or, if the player can't afford it, for its ingredient, and so on. Null if none is affordable.</summary>
    static Recipe? FirstForgeableRecipe(int pieceId)
    {
        var recipe = Recipe.Of(pieceId);
        while (recipe is { AffordableCount: 0 } unpaid) recipe = Recipe.Of(unpaid.Cost.Id);
        return recipe;
    }

    static void GoToRoster()
    {
        MainTabs.CloseWindows();
        MainTabs.Switch(HERO);
        HudGuides.StartGuide(new UIGuidItem
        {
            UIName = nameof(UIHeroListNew),
            UIItem = "Root/Content/Tab/AddBtn",
            figherOffset = new(15, -20, 0),
            slide = true,
        });
    }

    static void GoToSmithy(int pieceId)
    {
        // The choice of equipment may be open below the offer, and would cover the smithy.
        PopupManager.I.ClearAllPanel();
        var popupData = new UIHeroEquipCompoundMainData { equipCfgId = pieceId };
        if (!PopupManager.I.UpdateData<UIHeroEquipCompoundMain>(popupData))
            PopupManager.I.ShowLayer<UIHeroEquipCompoundMain>(popupData);
    }

    /// <param name="whyNone">Text key of the message shown if there are no ways.</param>
    static void OfferItem(int itemId, List<ComplementPopData> ways, string whyNone)
    {
        if (ways is [])
        {
            FloatTips.FloatKey(whyNone);
            return;
        }

        Offer(new()
        {
            popShowEnum = UIComplementPopEnum.Item,
            needData = new() { Typ = AssetType.Item, Id = itemId },
            datas = ways,
        });
    }

    static void Offer(UIComplementPopData offer) => PopupManager.I.ShowPanel<UIComplementPop>(offer);

    static ComplementPopData Row(Way way, Action click) => new(way, ShopBtnTypeEnum.Desc, click);

    static bool IsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey, isShowFalseTips: true);

    static void StartBattleGuide() => Game.Level.FieldVisit.I.RunAfterLeaving(() =>
    {
        TaskUtils.ShowChapter();
        HudGuides.StartGuide(new UIGuidItem { UIName = nameof(UIMainPopup), UIItem = "content/MenuRoot/Menu/Train", slide = true });
    });
}
