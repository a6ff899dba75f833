using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The tavern: heroes drawn from two pools, for tickets or now and then for free. The advanced pool never withholds its best heroes for
/// long, and every draw adds to the luck that buys a hero of one's choice.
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

        if (request.costType == Free) draws.UseFree(request.lotteryId, player.NowSeconds);
        List<CR8Hero> drawn = [];
        while (drawn.Count < request.Times) drawn.Add(DrawOne(player, request.lotteryId));

        heroes.Welcome(player, drawn, _ => DrawnLevel);
        player.Raise(new HeroesDrawn(drawn.Count, drawn.Max(row => row.StarRating)));
        return Answer(request, draws, rewards: drawn.ConvertAll(row => (TypIDVal)Amount.Hero(row.Id)));
    }

    /// <summary>Luck buys one of the heroes of the lucky chest.</summary>
    public HeroLotteryChooseAck Choose(Player player, HeroLotteryChooseReq request)
    {
        var draws = player.HeroDraws;
        if (CheckChoice(player, request.ID).Fails(out var err))
            return new() { err = err, ID = request.ID, LeftScore = draws.Luck };

        draws.Luck -= tables.LuckyChestPrice;
        var drawn = tables.Get<CTavernBox>(request.ID).Award.Select(hero => tables.Get<CR8Hero>(hero.Id));
        heroes.Welcome(player, drawn, _ => DrawnLevel);
        return new() { ID = request.ID, LeftScore = draws.Luck };
    }

    public void OnListed(Player player, HeroesListed _) => AwaitNextDay(player);

    public void OnReconnected(Player player, Reconnected _)
    {
        Tell(player);
        AwaitNextDay(player);
    }

    public void OnRenewed(Player player, FreeDrawsRenewed _)
    {
        if (player.Session == null) return;

        Tell(player);
        AwaitNextDay(player);
    }

    /// <summary>An era may bring another free draw a day.</summary>
    public void OnEra(Player player, EraReached _) => Tell(player);

    static void Tell(Player player) => player.Send(new LotteryNtf { normal = player.HeroDraws.Normal.Copy() });

    static void AwaitNextDay(Player player) => player.Schedule(new FreeDrawsRenewed(), DayTasks.MidnightAfter(player.Now));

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
        if (CheckRoom(player, request.Times).Fails(out var full)) return full;
        return request.costType == Free ? CheckFree(player, request.lotteryId) : ErrCodeSuccess;
    }

    ErrCode CheckChoice(Player player, int id)
    {
        if (tables.Find<CTavernBox>(id) is not { } box) return ErrCodeLotteryChooseNoCfg;
        if (player.HeroDraws.Luck < tables.LuckyChestPrice) return ErrCodeLotteryChooseNotEnough;

        int vipLevel = tables.VipLevel(player.Vip.Points)?.Level ?? 0;
        if (vipLevel < tables.LuckyChestVip) return ErrCodeLotteryChooseNotEnoughVip;
        return CheckRoom(player, box.Award.Count);
    }

    static ErrCode CheckRoom(Player player, int count) =>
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

        var choice = tables.HeroesToDraw(stars, player.Progress.Stage);
        return choice[player.Random.Next(choice.Count)];
    }

    int RollStars(Player player, int pool)
    {
        if (pool == AdvancedPool && player.HeroDraws.DrawsToGuarantee <= 1) return tables.BestDrawnStars;

        (int Stars, int Odds)[] all = [.. tables.HeroOdds(isAdvanced: pool == AdvancedPool)];
        int[] weights = [.. all.Select(one => one.Odds)];
        return all[Lots.Choose(weights, player.Random.Next(weights.Sum()))].Stars;
    }
}

/// <summary>Tells how many heroes were drawn at once, and the stars of the best of them.</summary>
sealed record HeroesDrawn(int Count, int MostStars) : PlayerEvent;

/// <summary>It is midnight where the player is, and the free draws are back.</summary>
sealed record FreeDrawsRenewed : PlayerEvent;

/// <summary>What the tavern remembers of a player.</summary>
sealed class HeroDraws : IStartsWithPlayer
{
    long day = -1;

    public Lottery Normal { get; } = new();

    /// <summary>The one free draw of this kind comes back by the clock alone.</summary>
    public Lottery Advanced { get; } = new() { freeTimes = 1, maxTimes = 1 };

    /// <summary>The draws from the advanced pool until one of its best heroes is certain.</summary>
    public int DrawsToGuarantee { get; set; }

    public int Luck { get; set; }

    public void Start(Player player) => DrawsToGuarantee = player.Tables.DrawsToBestHero;

    public Lottery Of(int pool) => pool == HeroDrawFeature.NormalPool ? Normal : Advanced;

    public void UseFree(int pool, long now)
    {
        var lottery = Of(pool);
        lottery.lastReceivedSecTs = now;
        if (lottery == Normal) lottery.freeTimes--;
    }

    /// <summary>
    /// Gives the day's free draws, and those that a new era brings. After a flight west the same day goes on, and brings no more.
    /// </summary>
    public HeroDraws At(long today, int freeDraws)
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
        /// <summary>As they are today: like all that holds for a day, the free ones begin anew with the next.</summary>
        public HeroDraws HeroDraws
        {
            get
            {
                int freeDraws = MetaConfig.Free_Recruit_Times.Count(era => era <= player.Progress.Era);
                return player.Section<HeroDraws>().At(DayTasks.DayAt(player.Now), freeDraws);
            }
        }
    }
}
