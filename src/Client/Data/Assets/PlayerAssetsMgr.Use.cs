namespace Logic;

// Uses and buys items, and shows the results.
public sealed partial class PlayerAssetsMgr
{
    const int GrandRewardStyle = 3;
    const int GuardChestRewardStyle = 5;

    /// <summary>Whether the player is still on the screen where they used the last item.</summary>
    Func<bool> isStillThere = () => true;

    /// <summary>The item from <see cref="UseItem(ItemData)"/> whose reward hasn't arrived yet; null if there is none.</summary>
    internal ItemData? PendingUse { get; private set; }

    /// <param name="item">Its count is the number to use.</param>
    public void UseItem(ItemData item)
    {
        // A copy: the caller's may be the bag's own record, which the asset notice changes before the reward comes.
        PendingUse = new ItemData(item.ConfigID, item.Count, typ: item.Typ);
        UseRssItem(item);
    }

    public void UseItem(UseItem item) => UseItem([item]);

    /// <summary>Doesn't repeat a request that is still unanswered, since the buttons still count the items that it uses up.</summary>
    public void UseItem(List<UseItem> items)
    {
        isStillThere = MainTabs.Watch();
        MessageMgr.SendOnce(new UseItemReq { items = items });
    }

    /// <summary>Uses the maximum number of each item that can be used at once.</summary>
    public void UseAll(List<ItemData> items) =>
        UseItem(items.ConvertAll(item => new UseItem { CfgID = item.ConfigID, count = (int)item.MaxShow() }));

    /// <summary>Unlike <see cref="UseItem(ItemData)"/>, doesn't offer to use the item again.</summary>
    public void UseRssItem(ItemData item) => UseItem(new UseItem { CfgID = item.ConfigID, count = int.CreateSaturating(item.Count) });

    public void UseRssItem(List<UseItem> items) => UseItem(items);

    /// <summary>Buys an offer of the item store and uses it at once.</summary>
    public void ItemStoreBuyUse(int cfgId, int count, UseItem item) =>
        MessageMgr.Send(new ItemStoreBuyUseReq { cfgID = cfgId, count = count, item = item });

    public void BuyAssetByCoin(List<PriceInfo> assetList) => MessageMgr.Send(new CoinBuyAssetReq
    {
        buy = assetList.ConvertAll(asset => new TypIDVal { typ = asset.typ, ID = asset.id, val = asset.val }),
    });

    void OnItemUsed(UseItemAck answer)
    {
        // If the item has its own message about its effect, there is no reward to wait for.
        bool saysItself = PendingUse?.Cfg?.LcUsetip is { Txt.Length: > 0 };
        if (answer.errCode != ErrCodeSuccess || saysItself) PendingUse = null;
        EventMgr.FireEvent(TEventType.UseItemAck, answer);
    }

    void OnRewardGained(RewardGainedNtf notice)
    {
        var used = PendingUse;
        PendingUse = null;

        if (used == null)
        {
            UIHelper.ShowReward(notice.assets, typeIndex: 1);
            return;
        }

        bool isOfGuards = used.Cfg?.Class == ShopBagData.NestGuardTreasure;
        int style = isOfGuards ? GuardChestRewardStyle : Math.Min(used.GetQuality(), GrandRewardStyle);
        bool isOverForToday = isOfGuards && used.Count > ShopBagData.TreasuresLeftToday;
        UIHelper.ShowReward(notice.assets, style, againData: isOverForToday ? null : CreateUseAgainButton(used), needSort: false);
    }

    DrawCardBtnData CreateUseAgainButton(ItemData used) => new()
    {
        itemData = used,
        count = (int)used.Count,
        clickCallBack = () => UseItem(used),
    };

    /// <summary>Shows what was assembled from parts. Handled here, since several windows can request it.</summary>
    static void OnMerged(ItemMergeAck answer)
    {
        UIHelper.ShowReward(answer.rewards, GrandRewardStyle);
        EventMgr.FireEvent(TEventType.MergeItemAck, answer);
    }

    /// <summary>Called when an item has summoned an enemy, or one was already there. Players who have moved on only see a toast.</summary>
    void OnEnemySummoned(NpcLocationNtf notice)
    {
        bool isAwaited = isStillThere();
        bool wasAlreadyThere = notice.errCode != ErrCodeSuccess;
        if ((wasAlreadyThere || !isAwaited) && CH<CR8NpcTroopClass>.I(notice.npcCfgId) is { } enemy)
            FloatTips.FloatMsg(LocalizationMgr.Format("Boss_Has_Been_Summoned", enemy.Name));
        if (!isAwaited) return;

        MainTabs.GoTo(WORLD, ShowEnemy, leaving: PopupManager.I.ClearAllDeepUI);

        void ShowEnemy()
        {
            const float secondsToSwitch = .8f;
            NTimer.CountDown(secondsToSwitch, () => LSearch.I.SearchSummonRallyEnemy(notice.result));
        }
    }
}
