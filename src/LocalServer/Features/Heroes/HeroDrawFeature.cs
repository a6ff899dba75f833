using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The tavern, where players draw heroes from two pools, for tickets or sometimes for free. The advanced pool guarantees one of its best
/// heroes after a number of draws. Every draw also adds luck, which buys a hero of the player's choice.
/// </summary>
[OpensWith("City_Tavern")]
sealed class HeroDrawFeature(TableSet tables, AssetFeature assets, HeroFeature heroes)
{
    public const int NormalPool = 2, AdvancedPool = 3;

    /// <summary>How a draw is paid for.</summary>
    public const int Free = 1, Ticket = 2;

    /// <summary>The level of drawn heroes.</summary>
    const int DrawnLevel = 1;

    public HeroLotteryAck Draw(Player player, HeroLotteryReq request)
    {
        var draws = player.HeroDraws;
        if (Check(player, request).Fails(out var err)) return Answer(request, draws, err);

        var tickets = Amount.Item(TicketOf(request.lotteryId), request.Times);
        if (request.costType == Ticket && assets.TryPay(player, tickets).Fails(out err)) return Answer(request, draws, err);

        if (request.costType == Free) draws.UseFreeDraw(request.lotteryId, player.NowSeconds);
        List<CR8Hero> drawn = [];
        while (drawn.Count < request.Times) drawn.Add(DrawOne(player, request.lotteryId));

        heroes.AddHeroes(player, drawn, _ => DrawnLevel);
        player.Raise(new HeroesDrawn(drawn.Count, drawn.Max(row => row.StarRating)));
        return Answer(request, draws, rewards: drawn.ConvertAll(row => (TypIDVal)Amount.Hero(row.Id)));
    }

    /// <summary>Buys one of the heroes in the lucky chest, for luck.</summary>
    public HeroLotteryChooseAck Choose(Player player, HeroLotteryChooseReq request)
    {
        var draws = player.HeroDraws;
        if (CheckChoice(player, request.ID).Fails(out var err))
            return new() { err = err, ID = request.ID, LeftScore = draws.Luck };

        draws.Luck -= tables.LuckyChestPrice;
        var drawn = tables.Get<CTavernBox>(request.ID).Award.Select(hero => tables.Get<CR8Hero>(hero.Id));
        heroes.AddHeroes(player, drawn, _ => DrawnLevel);
        return new() { ID = request.ID, LeftScore = draws.Luck };
    }

    public void OnListed(Player player, HeroesListed _) => ScheduleNextDay(player);

    public void OnReconnected(Player player, Reconnected _)
    {
        Notify(player);
        ScheduleNextDay(player);
    }

    public void OnRenewed(Player player, FreeDrawsRenewed _)
    {
        if (player.Session == null) return;

        Notify(player);
        ScheduleNextDay(player);
    }

    /// <summary>A new era may add another free draw per day.</summary>
    public void OnEra(Player player, EraReached _) => Notify(player);

    static void Notify(Player player) => player.Send(new LotteryNtf { normal = player.HeroDraws.Normal.Copy() });

    static void ScheduleNextDay(Player player) => player.Schedule(new FreeDrawsRenewed(), DayTasks.MidnightAfter(player.Now));

    static int TicketOf(int pool) => pool == NormalPool ? CfgConst.NormalTicketId : CfgConst.AdvancedTicketId;

    static HeroLotteryAck Answer(
        HeroLotteryReq request, HeroDraws draws, ErrCode err = ErrCodeSuccess, List<TypIDVal>? rewards = null) => new()
        {
            err = err,
            lotteryId = request.lotteryId,
            Times = request.Times,
            normalLottery = draws.Normal.Copy(),
            seniorLottery = draws.Advanced.Copy(),
            rewards = rewards ?? [],
            LeftScore = draws.Luck,
            NextStarTimes = draws.DrawsToGuarantee,
        };

    static ErrCode Check(Player player, HeroLotteryReq request)
    {
        if (request.lotteryId is not (NormalPool or AdvancedPool)) return ErrCodeInvalidHeroLotteryType;
        if ((request.costType, request.Times) is not ((Free, 1) or (Ticket, 1 or 10))) return ErrCodeWrongParam;
        if (CheckCapacity(player, request.Times).Fails(out var full)) return full;
        return request.costType == Free ? CheckFree(player, request.lotteryId) : ErrCodeSuccess;
    }

    ErrCode CheckChoice(Player player, int id)
    {
        if (tables.Find<CTavernBox>(id) is not { } box) return ErrCodeLotteryChooseNoCfg;
        if (player.HeroDraws.Luck < tables.LuckyChestPrice) return ErrCodeLotteryChooseNotEnough;

        int vipLevel = tables.VipLevel(player.Vip.Points)?.Level ?? 0;
        if (vipLevel < tables.LuckyChestVip) return ErrCodeLotteryChooseNotEnoughVip;
        return CheckCapacity(player, box.Award.Count);
    }

    static ErrCode CheckCapacity(Player player, int count) =>
        player.Heroes.All.Count() + count > player.Heroes.Capacity ? ErrCodeHeroListFull : ErrCodeSuccess;

    static ErrCode CheckFree(Player player, int pool)
    {
        var lottery = player.HeroDraws.Of(pool);
        if (lottery.freeTimes < 1) return ErrCodeHeroNoFreeHeroLotteryTimes;

        double pause = pool == NormalPool ? MetaConfig.Free_Recruit_CD : MetaConfig.HeroLotterySeniorFreeCDTimes * 60;
        if (player.NowSeconds - lottery.lastReceivedSecTs < pause) return ErrCodeHeroHeroLotteryCD;
        return ErrCodeSuccess;
    }

    CR8Hero DrawOne(Player player, int pool)
    {
        var draws = player.HeroDraws;
        draws.Luck += tables.LuckOfHeroDraw;

        int stars = RollStars(player, pool);
        if (pool == AdvancedPool)
            draws.DrawsToGuarantee = stars == tables.BestDrawnStars ? tables.DrawsToBestHero : draws.DrawsToGuarantee - 1;

        var choice = tables.DrawableHeroes(stars, player.Progress.Stage);
        return choice[player.Random.Next(choice.Count)];
    }

    int RollStars(Player player, int pool)
    {
        if (pool == AdvancedPool && player.HeroDraws.DrawsToGuarantee <= 1) return tables.BestDrawnStars;

        (int Stars, int Odds)[] all = [.. tables.HeroOdds(isAdvanced: pool == AdvancedPool)];
        int[] weights = [.. all.Select(one => one.Odds)];
        return all[WeightedDraw.Choose(weights, player.Random.Next(weights.Sum()))].Stars;
    }
}

/// <summary>The player has drawn this number of heroes at once. <paramref name="MostStars"/> are the stars of the best one.</summary>
sealed record HeroesDrawn(int Count, int MostStars) : PlayerEvent;

/// <summary>It is midnight in the player's time zone, and the free draws are renewed.</summary>
sealed record FreeDrawsRenewed : PlayerEvent;

/// <summary>A player's state in the tavern.</summary>
sealed class HeroDraws : IPlayerInitialized
{
    long day = -1;

    public Lottery Normal { get; } = new();

    /// <summary>The only free draw from this pool is renewed after a fixed time.</summary>
    public Lottery Advanced { get; } = new() { freeTimes = 1, maxTimes = 1 };

    /// <summary>Number of draws from the advanced pool until one of its best heroes is guaranteed.</summary>
    public int DrawsToGuarantee { get; set; }

    public int Luck { get; set; }

    public void Start(Player player) => DrawsToGuarantee = player.Tables.DrawsToBestHero;

    public Lottery Of(int pool) => pool == HeroDrawFeature.NormalPool ? Normal : Advanced;

    public void UseFreeDraw(int pool, long now)
    {
        var lottery = Of(pool);
        lottery.lastReceivedSecTs = now;
        if (lottery == Normal) lottery.freeTimes--;
    }

    /// <summary>
    /// Renews the free draws if the date is later than at the last call, and adds those of a new era. An earlier date, as after travelling
    /// west, doesn't renew them.
    /// </summary>
    public HeroDraws ForDay(long today, int freeDraws)
    {
        if (today > day)
        {
            Normal.freeTimes = freeDraws;
            Normal.maxTimes = freeDraws;
        }

        day = today;
        Normal.freeTimes += freeDraws - Normal.maxTimes;
        Normal.maxTimes = freeDraws;
        return this;
    }
}

static class HeroDrawSection
{
    extension(Player player)
    {
        /// <summary>The player's state in the tavern, with the free draws renewed if a new day has begun.</summary>
        public HeroDraws HeroDraws
        {
            get
            {
                int freeDraws = MetaConfig.Free_Recruit_Times.Count(era => era <= player.Progress.Era);
                return player.Section<HeroDraws>().ForDay(DayTasks.DayAt(player.Now), freeDraws);
            }
        }
    }
}
