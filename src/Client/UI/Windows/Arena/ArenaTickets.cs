namespace UI;

/// <summary>What pays for a fight of the arena: each day some are free, and then each takes a ticket.</summary>
static class ArenaTickets
{
    static ArenaGameData Arena => ArenaGameData.I;

    static (string Typ, int Id) Ticket => (MetaConfig.Arena_Ticket_Cost[0].Typ, MetaConfig.Arena_Ticket_Cost[0].Id);

    public static int FreeFights => (int)MetaConfig.Arena_Daily_Free_Challenge_Times;

    public static bool IsNextFree => Arena.ChallengeTimes < FreeFights;

    public static long Count => PlayerAssetsMgr.I.GetAssetCountByTypID(Ticket.Typ, Ticket.Id);

    /// <summary>Whether the player has a free fight or a ticket. If not, tickets are offered.</summary>
    public static bool CanPayOrOffer()
    {
        bool canPay = IsNextFree || Count > 0;
        if (!canPay) Offer();
        return canPay;
    }

    public static void Offer()
    {
        if (ItemStoreMgr.I.GetItemStoreDataByItemID(Ticket.Id) is not { } store || CH<CItem>.I(Ticket.Id) is not { } ticket)
            return;

        var offer = new ComplementPopItemStoreData(UIComplementPopItemEnum.Shop, ShopBtnTypeEnum.Money, store, Buy, quickClick: null);
        PopupManager.I.ShowDialog<UIComplementPop>(
            new UIComplementPopData { popShowEnum = UIComplementPopEnum.ArenaTicket, datas = [offer] });

        void Buy()
        {
            int left = Arena.GetArenaTicketsLimitBuyTimes() - store.times;
            PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = ticket, NeedNum = left });
        }
    }
}
