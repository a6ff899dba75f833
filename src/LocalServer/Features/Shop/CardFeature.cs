using Cfg;

namespace LocalServer;

/// <summary>Month cards and supply cards: bought as packs, they bring something every day while they last.</summary>
sealed class CardFeature(TableSet tables, AssetFeature assets, PropertyFeature properties)
{
    /// <summary>The card that lasts for good, by its kind. Its first bonus also adds to the supply cards.</summary>
    const int Lasting = 2;

    /// <summary>The supply card that everybody has. It never ends.</summary>
    public const int FreeSupplies = 0;

    /// <summary>Stands in the place of the end of a card that the player doesn't have.</summary>
    const long NotHeld = -1;

    public void OnShopReady(Player player, ShopReady _)
    {
        foreach (var row in tables.All<CR8MonthCard>())
            player.Send(new MonthCardNtf { cards = [Describe(player, player.Cards.Months, row.Id)] });
        foreach (var row in tables.All<CR8Supply>()) TellSupplies(player, row.Id);
        MarkPortrait(player);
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
        MarkPortrait(player);
    }

    /// <summary>A supply card from which nothing was taken yesterday lasts longer now.</summary>
    public void OnDayOver(Player player, DailyGiftsRenewed _)
    {
        foreach (var row in tables.All<CR8Supply>()) TellSupplies(player, row.Id);
    }

    void AddSupplies(Player player, int card)
    {
        Extend(player, SuppliesOf(player), card, tables.Get<CR8Supply>(card).Time);
        player.Cards.SuppliesTaken.Remove(card);
        TellSupplies(player, card);
    }

    [OpensWith("Unlock_Shop_1")]
    public ReceiveMonthCardAck Claim(Player player, ReceiveMonthCardReq request)
    {
        if (!TryTakeToday(player, player.Cards.Months, request.cardId))
            return new() { errCode = ErrCodeMonthCardCanNotRec, cardId = request.cardId };

        player.Send(new MonthCardNtf { cards = [Describe(player, player.Cards.Months, request.cardId)] });
        int reward = tables.Get<CR8MonthCard>(request.cardId).DailyReward;
        var goods = assets.Grant(player, new Amount(AssetType.ItemReward, reward, 1));
        return new() { cardId = request.cardId, Goods = [.. goods] };
    }

    [OpensWith("Unlock_Shop_1")]
    public ReceieveWeekCardDailyRewardAck ClaimSupplies(Player player, ReceieveWeekCardDailyRewardReq request)
    {
        if (!TryTakeToday(player, SuppliesOf(player), request.cardId))
            return new() { errCode = ErrCodeMonthCardCanNotRec, cardId = request.cardId };

        player.Cards.SuppliesTaken.Increase(request.cardId);
        player.Raise(new SuppliesTaken());
        TellSupplies(player, request.cardId);

        int reward = tables.Get<CR8Supply>(request.cardId).DailyReward;
        var goods = assets.Open([new Amount(AssetType.ItemReward, reward, 1)]);
        var raised = goods.Select(amount => amount with { Val = WithBonus(player, request.cardId, amount.Val) });
        return new() { cardId = request.cardId, Goods = [.. assets.Grant(player, raised)] };
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var row in Held(player))
        {
            foreach (var bonus in row.Buff.Select(tables.Get<CR8MonthCardProperty>))
                sum.Add(bonus.BuffPropertyId, bonus.Value);
        }
    }

    /// <summary>Called when a month card has run out, and its bonuses with it.</summary>
    public void OnEnded(Player player, CardEnded _) => properties.Refresh(player);

    /// <summary>The player has the card that lasts for good.</summary>
    public bool HasLasting(Player player) => Held(player).Any(row => row.Type == Lasting);

    /// <summary>Others see by the frame of his portrait who has the lasting card.</summary>
    void MarkPortrait(Player player) => player.Head.isForeverCard = HasLasting(player);

    static bool IsHeld(Player player, MonthCard? card) => card?.invalidTime > player.Time.ToUnixTimeSeconds();

    /// <summary>A card that still runs lasts longer. Today is the first of its days, and it ends with the last: each pays once.</summary>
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

    static bool TryTakeToday(Player player, Dictionary<int, MonthCard> cards, int id)
    {
        long today = player.Day * TimeSpan.SecondsPerDay;
        if (!cards.TryGetValue(id, out var card) || !IsHeld(player, card) || card.LastReceive >= today)
            return false;

        card.LastReceive = today;
        return true;
    }

    IEnumerable<CR8MonthCard> Held(Player player) =>
        tables.All<CR8MonthCard>().Where(row => IsHeld(player, player.Cards.Months.GetValueOrDefault(row.Id)));

    /// <summary>The bonus is at least one, since the client promises it on each supply card. The free supplies have none.</summary>
    long WithBonus(Player player, int card, long amount)
    {
        if (card == FreeSupplies) return amount;
        if (Held(player).FirstOrDefault(row => row.Type == Lasting) is not { } lasting) return amount;

        double share = tables.Get<CR8MonthCardProperty>(lasting.Buff[0]).Value / 10000;
        return amount + Math.Max(1, (long)Math.Round(amount * share));
    }

    static void TellSupplies(Player player, int id) =>
        player.Send(new WeekCardNtf { cards = [Describe(player, SuppliesOf(player), id)] });

    /// <summary>
    /// The player's supply cards as they are today. Each promises a number of gifts, which it counts, so it ends with the last of them:
    /// days on which the player took none are added.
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

/// <summary>The player has claimed what a supply card brings today.</summary>
sealed record SuppliesTaken : PlayerEvent;

sealed class Cards
{
    public Dictionary<int, MonthCard> Months { get; } = [];

    public Dictionary<int, MonthCard> Supplies { get; } = new()
    {
        [CardFeature.FreeSupplies] = new() { invalidTime = DateTimeOffset.MaxValue.ToUnixTimeSeconds() },
    };

    /// <summary>How often each supply card has brought something since it was bought.</summary>
    public Dictionary<int, int> SuppliesTaken { get; } = [];
}

static class CardSection
{
    extension(Player player)
    {
        public Cards Cards => player.Section<Cards>();
    }
}
