using Cfg;

namespace LocalServer;

/// <summary>Month cards and supply cards, from which players can claim a reward every day.</summary>
sealed class CardFeature(TableSet tables, AssetFeature assets, PropertyFeature properties)
{
    /// <summary>The <see cref="CR8MonthCard.Type"/> of the permanent card.</summary>
    const int PermanentCard = 2;

    /// <summary>The supply card that everyone has. It never expires.</summary>
    public const int FreeSupplies = 0;

    /// <summary>Expiry time of a card that the player doesn't have.</summary>
    const long NotHeld = -1;

    public void OnShopReady(Player player, ShopReady _)
    {
        foreach (var row in tables.All<CR8MonthCard>())
            player.Send(new MonthCardNtf { cards = [Describe(player, player.Cards.Months, row.Id)] });
        foreach (var row in tables.All<CR8Supply>()) SendSupplies(player, row.Id);
        UpdatePortrait(player);
    }

    public void OnBought(Player player, PackBought bought)
    {
        if (bought.Pack.Kind == GiftType.MonthCard) AddMonthCard(player, bought.Pack);
        if (bought.Pack.Kind == GiftType.Supplies) AddSupplies(player, bought.Pack.Param1);
    }

    void AddMonthCard(Player player, CR8Gift pack)
    {
        int card = pack.Param1;
        var months = player.Cards.Months;
        Extend(player, months, card, tables.Get<CR8MonthCard>(card).Time);
        player.Schedule(new CardEnded(card), DateTimeOffset.FromUnixTimeSeconds(months[card].invalidTime));
        player.Send(new MonthCardNtf { cards = [Describe(player, months, card)], assets = [Amount.Diamonds(pack.Diamond)] });
        properties.Refresh(player);
        UpdatePortrait(player);
    }

    /// <summary>If nothing was taken from a bought supply card yesterday, it now lasts longer.</summary>
    public void OnDayOver(Player player, DailyGiftsRenewed _)
    {
        foreach (var row in tables.All<CR8Supply>()) SendSupplies(player, row.Id);
    }

    void AddSupplies(Player player, int card)
    {
        Extend(player, SuppliesOf(player), card, tables.Get<CR8Supply>(card).Time);
        player.Cards.SuppliesTaken.Remove(card);
        SendSupplies(player, card);
    }

    [OpensWith("Unlock_Shop_1")]
    public ReceiveMonthCardAck Claim(Player player, ReceiveMonthCardReq request)
    {
        if (!TryClaimToday(player, player.Cards.Months, request.cardId))
            return new() { errCode = ErrCodeMonthCardCanNotRec, cardId = request.cardId };

        player.Send(new MonthCardNtf { cards = [Describe(player, player.Cards.Months, request.cardId)] });
        int reward = tables.Get<CR8MonthCard>(request.cardId).DailyReward;
        var goods = assets.Grant(player, new Amount(AssetType.ItemReward, reward, 1));
        return new() { cardId = request.cardId, Goods = [.. goods] };
    }

    [OpensWith("Unlock_Shop_1")]
    public ReceieveWeekCardDailyRewardAck ClaimSupplies(Player player, ReceieveWeekCardDailyRewardReq request)
    {
        if (!TryClaimToday(player, SuppliesOf(player), request.cardId))
            return new() { errCode = ErrCodeMonthCardCanNotRec, cardId = request.cardId };

        player.Cards.SuppliesTaken.Increase(request.cardId);
        player.Raise(new SuppliesTaken());
        SendSupplies(player, request.cardId);

        int reward = tables.Get<CR8Supply>(request.cardId).DailyReward;
        var goods = assets.Open([new Amount(AssetType.ItemReward, reward, 1)]);
        var raised = goods.Select(amount => amount with { Val = WithBonus(player, request.cardId, amount.Val) });
        return new() { cardId = request.cardId, Goods = [.. assets.Grant(player, raised)] };
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var row in HeldCards(player))
        {
            foreach (var bonus in row.Buff.Select(tables.Get<CR8MonthCardProperty>))
                sum.Add(bonus.BuffPropertyId, bonus.Value);
        }
    }

    /// <summary>The bonuses of a month card end when it expires.</summary>
    public void OnEnded(Player player, CardEnded _) => properties.Refresh(player);

    public bool HasPermanentCard(Player player) => HeldCards(player).Any(row => row.Type == PermanentCard);

    /// <summary>Players with the permanent card have a special frame around their portrait, which others can see.</summary>
    void UpdatePortrait(Player player) => player.Head.isForeverCard = HasPermanentCard(player);

    static bool IsHeld(Player player, MonthCard? card) => card?.invalidTime > player.Time.ToUnixTimeSeconds();

    /// <summary>
    /// Extends a card, or starts a new one. Its days begin with today and end at midnight, so that each of them pays once.
    /// </summary>
    static void Extend(Player player, Dictionary<int, MonthCard> cards, int id, int days)
    {
        if (!cards.TryGetValue(id, out var card) || !IsHeld(player, card))
        {
            card = new()
            {
                id = id,
                activateTime = player.NowSeconds,
                invalidTime = player.Day * TimeSpan.SecondsPerDay,
                LastReceive = card?.LastReceive ?? 0,
            };
            cards[id] = card;
        }

        card.invalidTime += days * TimeSpan.SecondsPerDay;
    }

    static bool TryClaimToday(Player player, Dictionary<int, MonthCard> cards, int id)
    {
        long today = player.Day * TimeSpan.SecondsPerDay;
        if (!cards.TryGetValue(id, out var card) || !IsHeld(player, card) || card.LastReceive >= today)
            return false;

        card.LastReceive = today;
        return true;
    }

    IEnumerable<CR8MonthCard> HeldCards(Player player) =>
        tables.All<CR8MonthCard>().Where(row => IsHeld(player, player.Cards.Months.GetValueOrDefault(row.Id)));

    /// <summary>Adds the bonus of the permanent card, which is at least 1. The free supplies get none.</summary>
    long WithBonus(Player player, int card, long amount)
    {
        if (card == FreeSupplies) return amount;
        if (HeldCards(player).FirstOrDefault(row => row.Type == PermanentCard) is not { } lasting) return amount;

        double share = tables.Get<CR8MonthCardProperty>(lasting.Buff[0]).Value / 10000;
        return amount + Math.Max(1, (long)Math.Round(amount * share));
    }

    static void SendSupplies(Player player, int id) =>
        player.Send(new WeekCardNtf { cards = [Describe(player, SuppliesOf(player), id)] });

    /// <summary>
    /// Returns the player's supply cards in their current state. Those that were bought promise a number of gifts, so they are extended by
    /// the days on which the player didn't take any.
    /// </summary>
    static Dictionary<int, MonthCard> SuppliesOf(Player player)
    {
        const long day = TimeSpan.SecondsPerDay;
        long today = player.Day * day;
        foreach (var card in player.Cards.Supplies.Values.Where(card => card.id != FreeSupplies))
        {
            long nextGift = Math.Max(card.LastReceive + day, card.activateTime / day * day);
            if (nextGift >= today || nextGift >= card.invalidTime) continue;

            card.invalidTime += today - nextGift;
            card.LastReceive = today - day;
        }

        return player.Cards.Supplies;
    }

    static MonthCard Describe(Player player, Dictionary<int, MonthCard> cards, int id) =>
        cards.TryGetValue(id, out var card) && IsHeld(player, card)
            ? card.Copy()
            : new() { id = id, invalidTime = NotHeld, LastReceive = card?.LastReceive ?? 0 };
}

sealed record CardEnded(int Id) : PlayerEvent;

/// <summary>The player has claimed today's gift from a supply card.</summary>
sealed record SuppliesTaken : PlayerEvent;

sealed class Cards
{
    public Dictionary<int, MonthCard> Months { get; } = [];

    public Dictionary<int, MonthCard> Supplies { get; } = new()
    {
        [CardFeature.FreeSupplies] = new() { invalidTime = DateTimeOffset.MaxValue.ToUnixTimeSeconds() },
    };

    /// <summary>Number of gifts taken from each supply card since it was last bought.</summary>
    public Dictionary<int, int> SuppliesTaken { get; } = [];
}

static class CardSection
{
    extension(Player player)
    {
        public Cards Cards => player.Section<Cards>();
    }
}
