namespace UI;

/// <summary>The player's items. Some of them can be used or merged here.</summary>
public sealed class BagPage(SceneObject root) : ShopBagWidegt(root)
{
    /// <summary>Values of the column Use in an item's row.</summary>
    const int UsableInBulk = 1, UsableOneByOne = 2;

    static int TreasuresPerDay => (int)MetaConfig.Maximum_Use_Of_Guard_Treasure;

    protected override List<ShopBagData> FindEntries() => ShopBagMgr.I.GetBagData();

    protected override ShopShelf PlaceList(ShopShelves shelves, int count) => shelves.PlaceBag(count);

    protected override string HintKey(bool isEmpty) => isEmpty ? "Shop_item_shop_desc_02" : "Shop_item_shop_desc_01";

    protected override string Describe(ShopBagData entry)
    {
        string description = base.Describe(entry);
        if (entry.Cfg.Class != ShopBagData.NestGuardTreasure) return description;

        int usedToday = PlayerAssetsMgr.I.GetNestGuardDailyTreauseTimes();
        return $"{description}\n{LocalizationMgr.Format("Nest_Guard_text_23", usedToday, TreasuresPerDay)}";
    }

    protected override void ShowActions(ShopBagData entry)
    {
        bool isTicket = IsRecruitTicket(entry);
        bool isUsedInNumbers = entry.Cfg.Use == UsableInBulk;
        bool isUsed = isTicket || isUsedInNumbers || entry.Cfg.Use == UsableOneByOne;
        useButton.SetRootVisible(isUsed);
        useButton.SetData(LocalizationMgr.Get(UseLabel(entry)));
        useButton.SetBtnClickCallBack(() => Use(entry, amount.Count), unless: () => GetUseRefusal(entry));

        int merges = isUsed ? 0 : entry.GetMaxMergeCount();
        mergeButton.SetRootVisible(merges > 0);
        mergeButton.SetBtnClickCallBack(() => Merge(entry, amount.Count));

        int maxCount = merges > 0 ? merges
            : isUsedInNumbers ? entry.GetMaxUseCount()
            : 1;
        amount.SetRootVisible(merges > 0 || (isUsedInNumbers && !isTicket));
        amount.SetData(maxCount);
    }

    static bool IsRecruitTicket(ShopBagData entry) => entry.Cfg.Class is "item_hero_normal_recruit" or "item_hero_premium_recruit";

    static string UseLabel(ShopBagData entry) =>
        IsRecruitTicket(entry) ? "Recruit_item_btn"
        : entry.Cfg.Use == UsableOneByOne ? "Bag_use_btn_02"
        : "Bag_use_btn_01";

    static string? GetUseRefusal(ShopBagData entry) => entry.Cfg.Class switch
    {
        ShopBagData.SkinOnLoan when ShopSkinMgr.I.IsRedundant(entry.Cfg) => "ERRCODE_foreverskin",
        ShopBagData.Bait => MenuOepnUtils.RallyLockReason ?? (LPlayer.I.IsPlayerInUnion() ? null : "ERRCODE_playernotinunion"),
        ShopBagData.NestGuardTreasure when ShopBagData.TreasuresLeftToday < 1 =>
            LocalizationMgr.Format("Nest_Guard_text_22", TreasuresPerDay),
        _ => GetBonusRefusal(entry.Cfg),
    };

    /// <summary>
    /// Why a temporary bonus for marches or training would be wasted: the corresponding feature is still locked. Null if it isn't.
    /// </summary>
    static string? GetBonusRefusal(CItem item)
    {
        const int training = 2;
        if (item.CategoryParam?.Effect is not [{ Typ: StatusType.Buff, Id: var bonus }, ..]) return null;

        return MenuOepnUtils.GetLockReason(bonus == training ? "City_Castle" : "UnlockWorldBtn");
    }

    static void Use(ShopBagData entry, int count)
    {
        var item = entry.Cfg;
        switch (item.Class)
        {
            case "item_CommonTreasure" when ShopBagMgr.I.GetChestOf(item.Id) is { } chest:
                TreasureMgr.I.ShopUsed(chest.CfgId, chest.Id, count);
                break;

            case "item_buff":
                ShopBagMgr.I.ProtectedItemUse(item.Id);
                break;

            case var _ when IsRecruitTicket(entry):
                HeroUtils.OpenTavern(showsNormal: item.Id == HeroPool.Normal.TicketId);
                break;

            case "item_free_choice":
                PopupManager.I.ShowPanel<UIShopSelfSelectChest>(new UIShopSelfSelectChest.ParamData { ItemId = item.Id, Num = count });
                break;

            case ShopBagData.SkinOnLoan:
                ShopSkinMgr.I.Borrow(item);
                break;

            case ShopBagData.Bait:
                Call(item);
                break;

            default:
                PlayerAssetsMgr.I.UseItem(new ItemData(item.Id, count));
                break;
        }
    }

    /// <summary>Summons a monster, whose level depends on the player's stage.</summary>
    static void Call(CItem bait)
    {
        int level = TableSet.RallyLevelAt(LevelGameData.I.CurrGameLevel);
        long power = TableSet.Current.MonsterPower(bait.CategoryParam.Effect[0].Id, level);
        RallyOrders.ConfirmIfWeak(
            power, "Rally_Power_Enough_Haluode", () => PlayerAssetsMgr.I.UseItem(new UseItem { CfgID = bait.Id, count = 1 }));
    }

    static void Merge(ShopBagData entry, int count)
    {
        if (entry.Cfg.Class != "item_hero_chest" || !HeroSupply.OfferRoomIfFull(count))
            MessageMgr.SendOnce(new ItemMergeReq { itemID = entry.Cfg.Id, times = count });
    }

    [PopupEvent(TEventType.RefreshItemAck)]
    [PopupEvent(TEventType.OnNestGuardDailyTreauseTimesNtf)]
    void OnItemsChanged()
    {
        if (rootObj.IsActiveInScene) SetData();
    }

    [PopupEvent(TEventType.ItemStoreAck)]
    [PopupEvent(TEventType.ItemStoreBuyAck)]
    void OnStoreChanged() => SyncWithOtherShelf();

    [PopupEvent(TEventType.UseItemAck)]
    void OnUsed(UseItemAck answer)
    {
        if (rootObj.IsActiveInScene && answer.gainedItems is not [])
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.gainedItems });
    }
}
