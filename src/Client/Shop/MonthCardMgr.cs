namespace Logic;

/// <summary>The player's month and supply cards, and their daily rewards.</summary>
public sealed class MonthCardMgr : SessionIns<MonthCardMgr>
{
    // Styles of the window that shows a card's rewards.
    const int GrandRewardStyle = 3;
    const int SupplyRewardStyle = 6;

    readonly Dictionary<MonthCardEnum, MonthCard> monthCardDic = [];

    /// <summary>Whether month cards are on offer. Some links to them are available earlier.</summary>
    public static bool AreForSale => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.MonthCard) is not [];

    /// <summary>In seconds, as all times of the cards are.</summary>
    static long Now => GameTime.Time / 1000;

    /// <summary>Start of the current day, in seconds. Days end at midnight UTC.</summary>
    static long Midnight => Now / TimeSpan.SecondsPerDay * TimeSpan.SecondsPerDay;

    public void InitData()
    {
        monthCardDic.Clear();
        MessageMgr.RegisterMsg<MonthCardNtf>(this, notice => OnCard(notice.cards, KindOfMonthCard));
        MessageMgr.RegisterMsg<WeekCardNtf>(this, notice => OnCard(notice.cards, card => KindOfSupplies(card.id)));
        MessageMgr.RegisterMsg<ReceiveMonthCardAck>(this, answer => OnClaimed(answer.errCode, answer.Goods, GrandRewardStyle));
        MessageMgr.RegisterMsg<ReceieveWeekCardDailyRewardAck>(this, answer => OnClaimed(answer.errCode, answer.Goods, SupplyRewardStyle));
    }

    /// <summary>Creates an item for each perk of the month cards that has an icon.</summary>
    public static void initItemExData()
    {
        var items = CH<CVI>.RawDict();
        items.Clear();
        foreach (var card in CH<CR8MonthCard>.RawList())
        {
            foreach (var (slot, icon) in card.Icon.Index().Where(perk => perk.Item != 0))
            {
                var item = new CVI();
                item.Set(card.Id * 10 + slot, card.ValueDesc[slot], card.BubbleDesc[slot], $"{icon}", card.PerksDesc[slot]);
                items[item.Id] = item;
            }
        }
    }

    public static MonthCardEnum KindOfSupplies(int supplyId) => MonthCardEnum.Supplies + supplyId;

    static MonthCardEnum? KindOfMonthCard(MonthCard card) => (MonthCardEnum?)CH<CR8MonthCard>.I(card.id)?.Type;

    public MonthCard? GetMonthCardInfo(MonthCardEnum kind) => monthCardDic.GetValueOrDefault(kind);

    /// <summary>
    /// Returns the type of the card with this id; null if there is none. If a month card and a supply card share the id, returns the type
    /// of the one that the server sent first.
    /// </summary>
    public MonthCardEnum? FindCard(int cardId)
    {
        foreach (var (kind, card) in monthCardDic)
            if (card.id == cardId) return kind;
        return null;
    }

    public bool GetHavaCard(MonthCardEnum kind) => GetMonthCardInfo(kind) is { } card && card.invalidTime > Now;

    /// <summary>Whether today's reward has been claimed.</summary>
    public bool IsGetReward(MonthCardEnum kind) => GetHavaCard(kind) && monthCardDic[kind].LastReceive == Midnight;

    public bool CanClaim(MonthCardEnum kind) => GetHavaCard(kind) && !IsGetReward(kind);

    /// <summary>Whole days.</summary>
    public int GetMonthCardLeftDay(MonthCardEnum kind) =>
        GetHavaCard(kind) ? (int)((monthCardDic[kind].invalidTime - Now) / TimeSpan.SecondsPerDay) : 0;

    /// <summary>The pack that sells the card.</summary>
    public GiftItemData? GetMonthCardGift(MonthCardEnum kind) =>
        GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.MonthCard).Find(gift => CH<CR8MonthCard>.I(gift.GetGiftParam1())?.Type == (int)kind);

    /// <summary>Claims the day's reward.</summary>
    public void GetCardReward(int cardId) => MessageMgr.SendOnce(new ReceiveMonthCardReq { cardId = cardId });

    /// <inheritdoc cref="GetCardReward"/>
    public void ClaimSupplies(int supplyId) => MessageMgr.SendOnce(new ReceieveWeekCardDailyRewardReq { cardId = supplyId });

    public void OpenMonthCardPop(MonthCardEnum kind)
    {
        if (AreForSale)
            PopupManager.I.ShowPanel<UIMonthCard>(new UIMonthCardPopData { cardEnum = kind });
        else
            FloatTips.FloatNotOpenYet();
    }

    void OnCard(List<MonthCard> cards, Func<MonthCard, MonthCardEnum?> kindOf)
    {
        if (cards is not [var card, ..] || kindOf(card) is not { } kind) return;

        monthCardDic[kind] = card;

        bool isSupplies = kind >= MonthCardEnum.Supplies;
        EventMgr.FireEvent(TEventType.ShopRed, isSupplies ? ShopTabEnum.Commerce : ShopTabEnum.MonthCard);
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, isSupplies ? ShopModuleEnum.Commerce : ShopModuleEnum.MonthCard);
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.AdShop);
    }

    static void OnClaimed(ErrCode err, List<TypIDVal> goods, int boxType)
    {
        if (err == ErrCodeSuccess && goods is not []) UIHelper.ShowReward(goods, boxType);
    }
}
