namespace UI;

/// <summary>Payment for arena fights. Some are free each day; after that, each costs a ticket.</summary>
static class ArenaTickets
{
    static ArenaGameData Arena => ArenaGameData.I;

    static (string Typ, int Id) Ticket => (MetaConfig.Arena_Ticket_Cost[0].Typ, MetaConfig.Arena_Ticket_Cost[0].Id);

    public static int FreeFights => (int)MetaConfig.Arena_Daily_Free_Challenge_Times;

    public static bool IsNextFree => Arena.ChallengeTimes < FreeFights;

    public static long Count => PlayerAssetsMgr.I.GetAssetCountByTypID(Ticket.Typ, Ticket.Id);

    /// <summary>Whether the player has a free fight or a ticket. If not, offers tickets.</summary>
    public static bool EnsureCanPay()
    {
        bool canPay = IsNextFree || Count > 0;
        if (!canPay) Offer();
        return canPay;
    }

    /// <summary>Offers tickets for diamonds (limited per day) and for medals (limited per season).</summary>
    public static void Offer()
    {
        List<ComplementPopData> ways = [];
        if (ItemStoreMgr.I.GetItemStoreDataByItemID(Ticket.Id) is { } store
            && ItemStoreMgr.I.GetRemainingPurchases(store) is > 0 and var left)
        {
            ways.Add(new ComplementPopItemStoreData(
                UIComplementPopItemEnum.Shop, ShopBtnTypeEnum.Money, store, () => Buy(left), quickClick: null));
        }

        HeroGameData.I.AddArenaShop(Ticket.Id, ways);
        if (ways is [])
            FloatTips.FloatKey("ErrCodeShopBuyLimitErr");
        else
            PopupManager.I.ShowDialog<UIComplementPop>(
                new UIComplementPopData { popShowEnum = UIComplementPopEnum.ArenaTicket, datas = ways });
    }

    static void Buy(int count) =>
        PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = CH<CItem>.I(Ticket.Id), NeedNum = count });
}
