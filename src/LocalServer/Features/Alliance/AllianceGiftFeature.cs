namespace LocalServer;

/// <summary>
/// Gifts for all members of an alliance. Neighbours leave some every day, and players add one when they buy a pack or beat their first
/// monster of the day. Every claimed gift adds keys to the alliance's chest, and enough of them give every player a big chest.
/// </summary>
sealed class AllianceGiftFeature(
    TableSet tables, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances, AssetFeature assets,
    PropertyFeature properties, MailFeature mail)
{
    /// <summary>Rows in the gift table.</summary>
    const int Note = 2001, HuntersShare = 2002, Basket = 2003, Crate = 2004, GenerousBox = 2005, RoyalBox = 2006;

    /// <summary>Type of the gifts that have a daily limit per member.</summary>
    const int Common = 1;

    /// <summary>Packs that cost at least this many suns add the best gift.</summary>
    const int LargePackPrice = 15;

    /// <summary>In milliseconds: one neighbour leaves a common gift in each span, and one a rare gift every day.</summary>
    const long GiftInterval = 5 * TimeSpan.MillisecondsPerHour;

    const long Day = TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds: how long expired gifts are still shown.</summary>
    const long Shown = 12 * TimeSpan.MillisecondsPerHour;

    static readonly int[] neighbourGifts = [Note, Note, Basket, Crate, HuntersShare];

    /// <summary>Alliances with new gifts that their members haven't been notified of.</summary>
    readonly HashSet<long> pendingNotices = [];

    /// <summary>Only reads saved state, because it is also called for every member who is online when there is a new gift.</summary>
    public UnionGiftInfoAck List(Player player, UnionGiftInfoReq request)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return new() { level = 1 };

        var claims = player.Sections.Peek<GiftClaims>();
        var chest = alliance.Chest;
        var own = chest.Waiting.Where(big => big.For.Contains(player.Id));
        var shown = alliance.Gifts.Where(gift => player.NowMilliseconds < EndOf(gift) + Shown);
        return new()
        {
            level = chest.Level,
            exp = chest.Experience,
            key = chest.Keys,
            unionBigChests = [.. own.Select(big => new UnionBigChest { chestID = big.Id, cfgID = big.Level })],
            unionGifts = [.. shown.Select(gift => Describe(gift, claims))],
            receiveTimes = claims.Day == player.Day ? claims.CommonToday : 0,
        };
    }

    R8UnionGift Describe(Gift gift, GiftClaims claims) => new()
    {
        giftID = gift.Id,
        cfgID = gift.Kind,
        isRewarded = claims.HasClaimed(gift),
        providerID = gift.From,
        providerName = people.FindPerson(gift.From)?.Name ?? "",
        invalidTime = EndOf(gift),
        showTime = EndOf(gift) + Shown,
    };

    /// <summary>Claims the requested gifts, and skips those that the player can't claim.</summary>
    public ReceiveGiftAck Claim(Player player, ReceiveGiftReq request)
    {
        if (book.AllianceOf(player.Id) == null) return ErrCodePlayerNotInUnion;

        var alliance = book.OpenAllianceOf(player.Id)!;
        var claimed = ClaimGifts(player, alliance, [.. alliance.Gifts.Where(gift => request.giftIDs.Contains(gift.Id))]);
        if (claimed is []) return ErrCodeUnionGiftCantClaim;

        var rewards = assets.Grant(player, claimed.SelectMany(gift => tables.GoodsOfReward(Row(gift).Reward)));
        player.Raise(new GiftsClaimed(claimed.Count));
        return new() { giftIDs = [.. claimed.Select(gift => gift.Id)], assets = [.. rewards] };
    }

    public ReceiveBigChestAck Open(Player player, ReceiveBigChestReq request)
    {
        var chests = book.AllianceOf(player.Id)?.Chest.Waiting ?? [];
        if (!chests.Exists(big => big.Id == request.chestID && big.For.Contains(player.Id)))
            return new() { err = ErrCodeUnionGiftNotExist, chestID = request.chestID };

        var waiting = book.OpenAllianceOf(player.Id)!.Chest.Waiting;
        var chest = waiting.Find(big => big.Id == request.chestID)!;
        chest.For.Remove(player.Id);
        if (chest.For is []) waiting.Remove(chest);
        var rewards = assets.Grant(player, tables.GoodsOfReward(LevelRow(chest.Level).Reward));
        return new() { chestID = chest.Id, assets = [.. rewards] };
    }

    /// <summary>Sends a player who leaves the alliance the gifts and chests that they could still have claimed, by mail.</summary>
    public void OnLeaving(Player player, LeavingAlliance _)
    {
        var alliance = book.OpenAllianceOf(player.Id)!;

        // Claim the gifts first, since their keys may fill another chest.
        var gifts = ClaimGifts(player, alliance, [.. alliance.Gifts]).Select(gift => Row(gift).Reward);
        var chests = alliance.Chest.Waiting.FindAll(big => big.For.Remove(player.Id));
        alliance.Chest.Waiting.RemoveAll(big => big.For is []);
        player.Section<GiftClaims>().LeftAt = player.World.Moment;

        var rewards = gifts.Concat(chests.Select(big => LevelRow(big.Level).Reward));
        mail.SendUnclaimed(player, LetterArg.Text("Alliance_Function_Btn_Gift"), rewards.SelectMany(tables.GoodsOfReward));
    }

    public void OnTimePassed(Player player, AllianceLives life)
    {
        var alliance = life.Alliance;
        Neighbour[] members = [.. book.NeighboursIn(alliance)];
        if (members is []) return;

        foreach (var (time, roll) in life.Occurrences("common gift", GiftInterval))
            LeaveGift(neighbourGifts[(int)(roll * neighbourGifts.Length)], time, roll);
        foreach (var (time, roll) in life.Occurrences("rare gift", Day)) LeaveGift(GenerousBox, time, roll);
        alliance.Gifts.RemoveAll(gift => life.Until >= EndOf(gift) + Shown);

        void LeaveGift(int kind, long time, double roll)
        {
            // Use the later digits of the random number to choose the member, or each member would always leave the same gift.
            double whose = roll * 7919 % 1;
            Add(alliance, kind, members[(int)(whose * members.Length)].Id, time);

            // Assume that most neighbours claim it sooner or later.
            AddChestKeys(alliance, tables.Get<CUnionGift>(kind), times: members.Length * 3 / 4, time);
        }
    }

    public void OnPackBought(Player player, PackBought bought)
    {
        if (book.OpenAllianceOf(player.Id) is not { } alliance) return;

        bool isLarge = tables.Get<CR8GiftPrice>(bought.Pack.Price).Suns >= LargePackPrice;
        Add(alliance, isLarge ? RoyalBox : GenerousBox, player.Id, player.NowMilliseconds);
    }

    /// <summary>Only the first victory of the day adds a gift; otherwise there would be far too many.</summary>
    public void OnMonsterBeaten(Player player, MonsterBeaten _)
    {
        if (book.AllianceOf(player.Id) is not { } alliance || alliance.Gifts.Exists(IsFromToday)) return;

        Add(book.Open(alliance.Id)!, HuntersShare, player.Id, player.World.Moment);

        bool IsFromToday(Gift gift) => gift.Kind == HuntersShare && gift.From == player.Id && gift.Time / Day == player.Day;
    }

    /// <summary>The number on the main screen's alliance button includes unclaimed gifts.</summary>
    public void OnReconnected(Player player, Reconnected _) => player.Send(List(player, new()));

    /// <inheritdoc cref="OnReconnected"/>
    public void OnSecond(Player player, SecondPassed _)
    {
        foreach (var alliance in pendingNotices.Select(book.Find).OfType<Alliance>())
            foreach (var member in alliances.OnlinePlayersIn(alliance)) member.Send(List(member, new()));
        pendingNotices.Clear();
    }

    /// <returns>The gifts that the player can claim now. They are marked as claimed.</returns>
    List<Gift> ClaimGifts(Player player, Alliance alliance, Gift[] requested)
    {
        var claims = player.Section<GiftClaims>().ForToday(player);
        int limit = LimitOf(player, alliance);
        long now = player.World.Moment;
        List<Gift> claimed = [];
        foreach (var gift in requested)
        {
            if (claims.HasClaimed(gift) || now >= EndOf(gift)) continue;

            bool isCommon = Row(gift).Type == Common;
            if (isCommon && claims.CommonToday >= limit) continue;

            if (isCommon) claims.CommonToday++;
            claims.Gifts.Add(gift.Id);
            claimed.Add(gift);
            AddChestKeys(alliance, Row(gift), times: 1, now);
        }

        return claimed;
    }

    void Add(Alliance alliance, int kind, long from, long time)
    {
        long lastId = alliance.Gifts.Select(gift => gift.Id).DefaultIfEmpty().Max();
        long id = Math.Max(time, lastId + 1);
        alliance.Gifts.Add(new Gift { Id = id, Kind = kind, From = from, Time = time });
        pendingNotices.Add(alliance.Id);
    }

    /// <summary>
    /// Adds the keys and experience of claimed gifts. Whenever there are enough keys, every player who had joined by the given time gets a
    /// big chest.
    /// </summary>
    void AddChestKeys(Alliance alliance, CUnionGift kind, int times, long time)
    {
        var chest = alliance.Chest;
        chest.Keys += kind.Getkey * times;
        while (chest.Keys >= LevelRow(chest.Level).Needkey)
        {
            chest.Keys -= LevelRow(chest.Level).Needkey;
            List<long> players = [.. book.PlayersIn(alliance).Select(player => player.Id).Where(id => alliance.Find(id)!.Since <= time)];
            if (players.Count > 0)
                chest.Waiting.Add(new BigChest { Id = ++chest.LastId, Level = chest.Level, For = players });
        }

        chest.Experience += kind.Getexperience * times;
        while (tables.Find<CUnionChest>(chest.Level + 1) != null && chest.Experience >= LevelRow(chest.Level).Needexperience)
        {
            chest.Experience -= LevelRow(chest.Level).Needexperience;
            chest.Level++;
        }
    }

    /// <summary>Returns the number of common gifts that the player can claim per day.</summary>
    int LimitOf(Player player, Alliance alliance)
    {
        var rank = tables.Get<CUnionClass>(alliance.Find(player.Id)!.RankRow);
        var bonus = properties.Of(player)(Game.Config.GameConfig.AllianceGiftLimitBuffId);
        return rank.Gifttimes + (int)bonus;
    }

    CUnionGift Row(Gift gift) => tables.Get<CUnionGift>(gift.Kind);

    CUnionChest LevelRow(int level) => tables.Get<CUnionChest>(level);

    long EndOf(Gift gift) => gift.Time + Row(gift).Overduetimes * TimeSpan.MillisecondsPerSecond;
}

/// <summary>The player has claimed this number of alliance gifts at once.</summary>
sealed record GiftsClaimed(int Count) : PlayerEvent;

/// <summary>A gift that a member has left for everyone.</summary>
sealed class Gift
{
    public long Id { get; set; }

    /// <summary>Id of the row in the gift table.</summary>
    public int Kind { get; set; }

    public long From { get; set; }
    public long Time { get; set; }
}

/// <summary>The alliance's chest: its level, and the progress towards the next big chest.</summary>
sealed class AllianceChest
{
    public int Level { get; set; } = 1;
    public long Experience { get; set; }
    public long Keys { get; set; }
    public long LastId { get; set; }
    public List<BigChest> Waiting { get; set; } = [];
}

/// <summary>A big chest that some players haven't opened yet.</summary>
sealed class BigChest
{
    public long Id { get; set; }

    /// <summary>Level of the alliance's chest when this one was filled.</summary>
    public int Level { get; set; }

    /// <summary>The players who haven't opened it yet.</summary>
    public List<long> For { get; set; } = [];
}

/// <summary>The latest gifts claimed by the player, and the number of common ones claimed on <see cref="Day"/>.</summary>
sealed class GiftClaims
{
    const int MaxRemembered = 200;

    public long Day { get; set; }
    public int CommonToday { get; set; }
    public List<long> Gifts { get; set; } = [];

    /// <summary>When the player left their last alliance, in milliseconds.</summary>
    public long LeftAt { get; set; }

    /// <summary>
    /// Gifts from before the player left their last alliance count as claimed, since they already had gifts from that time there.
    /// </summary>
    public bool HasClaimed(Gift gift) => gift.Time <= LeftAt || Gifts.Contains(gift.Id);

    /// <summary>Returns this object after resetting the daily count if a new day has begun.</summary>
    public GiftClaims ForToday(Player player)
    {
        if (Day != player.Day)
        {
            Day = player.Day;
            CommonToday = 0;
        }

        if (Gifts.Count > MaxRemembered) Gifts.RemoveRange(0, Gifts.Count - MaxRemembered);
        return this;
    }
}
