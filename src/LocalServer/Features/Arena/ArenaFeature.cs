using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The fights of the arena. The client fights against a defence that the server has sent, and reports the result. The server decides on
/// opponents, price, keys and points.
/// </summary>
sealed class ArenaFeature(TableSet tables, AssetFeature assets, PeopleFeature people, ArenaRankingFeature ranking, ArenaOfferFeature offers)
{
    const int KeyItem = 20010004;
    const int RevengeKeys = 3, RevengePoints = 30;

    /// <summary>Change of the attacker's points after a lost attack.</summary>
    const int AttackLostPoints = -10;

    /// <summary>Change of the defender's points, if the defence holds and if it is beaten.</summary>
    const int DefenceWonPoints = 5, DefenceLostPoints = -5;

    /// <summary>One in this many chests also contains something rare.</summary>
    const int ChestsPerRareReward = 10;

    /// <summary>Row with the share of the loot of the player's stage that each chest contains.</summary>
    const int StageShareRow = 1203;

    /// <summary>In milliseconds: how long the player has to wait before asking for other opponents.</summary>
    const long OfferRefreshDelay = 1000;

    /// <summary>How long a client that finished a fight while disconnected can take to report it after a restart.</summary>
    static readonly TimeSpan lateReportTimeout = TimeSpan.FromMinutes(1);

    static int FreeFights => (int)MetaConfig.Arena_Daily_Free_Challenge_Times;

    /// <summary>
    /// Ends the fight of a client that was restarted. If the fight had begun, the client first gets some time to report the result. A
    /// client that has only reconnected continues its fight.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn login)
    {
        if (login.IsReconnect || !player.IsInArena || player.Arena.Running is not { } left) return;

        if (left.HasBegun)
            player.Schedule(new ArenaFightLeft(), player.Now + lateReportTimeout);
        else
            GiveUp(player);
    }

    public void OnFightLeft(Player player, ArenaFightLeft _)
    {
        if (player.Arena.Running == null) return;

        GiveUp(player);
        Notify(player);
    }

    /// <summary>If the opponents can't be changed now, returns the last ones again.</summary>
    public ArenaRefreshChallengerAck Refresh(Player player, ArenaRefreshChallengerReq request)
    {
        if (!player.IsInArena) return new();

        var arena = player.Arena;
        bool mayChange = IsRunning(player) && player.NowMilliseconds - arena.OfferedAt >= OfferRefreshDelay;
        if (mayChange || arena.Offer is [])
        {
            arena.Offer = offers.For(player);
            arena.OfferedAt = player.NowMilliseconds;
        }

        return new() { list = arena.Offer };
    }

    /// <summary>Returns the army with which a person would defend themselves now.</summary>
    public ArenaDefenseFormationAck Show(Player player, ArenaDefenseFormationReq request)
    {
        if (people.FindPerson(request.id) is not { } person)
            return new() { err = ErrCodePlayerNotFound, id = request.id };

        var army = offers.DefenceOf(player, person);
        return new()
        {
            id = person.Id,
            pos = [.. army.Cells],
            heros = army.Heroes,
            CityLevel = army.Castle,
            uNickName = person.Info.unionNickName,
        };
    }

    public ArenaChallengeAck Challenge(Player player, ArenaChallengeReq request)
    {
        if (!player.IsInArena || !IsRunning(player)) return ErrCodeConditionFailed;

        // A fight that has been paid for but hasn't begun isn't charged again.
        var fight = new ArenaFight(request.targetId, request.revenge ? null : (ArenaChallengerTp)request.index);
        if (player.Arena.Running is { HasBegun: false } paid && paid.IsAgainst(fight)) return new();

        GiveUp(player);
        if (CheckOpponent(player.Arena, fight).Fails(out var err)) return err;
        if (TryPay(player, fight).Fails(out err)) return err;

        // The timeout for reporting the previous fight after a restart may still be running. It must not end this fight.
        player.Cancel(new ArenaFightLeft());
        player.Arena.Running = fight;
        return new();
    }

    public void Begin(Player player, ArenaFightBeginsReq request) => player.Arena.Running?.HasBegun = true;

    public ArenaChallengeOverAck Finish(Player player, ArenaChallengeOverReq request)
    {
        if (player.Arena.Running is not { } fight)
            return new() { err = ErrCodeConditionFailed, score = player.Arena.Score, highHistory = player.Arena.BestScore };

        return FinishFight(player, fight, request.win);
    }

    public ArenaBattleRecordReadAck Read(Player player, ArenaBattleRecordReadReq request)
    {
        foreach (var record in player.Arena.Records) record.Clicked = true;
        return new();
    }

    /// <summary>Records an attack on the player's defence, and notifies the player.</summary>
    /// <param name="time">When the attack took place.</param>
    public void RecordDefence(Player player, Person attacker, bool isWon, DateTimeOffset time)
    {
        var record = Enter(player, attacker, isWon ? DefenceWonPoints : DefenceLostPoints, time);
        record.tp = isWon ? ArenaBattleTp.ABT_DefendSuccess : ArenaBattleTp.ABT_DefendFailed;

        // Each defeat allows revenge, even if the player has already taken revenge on this attacker.
        if (!isWon) player.Arena.Revenge.Remove(attacker.Id);
        Notify(player);
    }

    /// <summary>Sends the client the state of the player's season.</summary>
    public void Notify(Player player)
    {
        var own = player.Arena;
        player.Send(new ArenaDataNtf
        {
            arenaFreeTimes = own.FreeFightsUsed,
            itemRecords = own.Bought,
            battleRecords = own.Records,
            endStamp = ranking.SeasonAt(player.Now).End.ToUnixTimeSeconds(),
            score = own.Score,
            scoreRewards = own.Claimed,
            historyHighScore = own.BestScore,
            revenge = own.Revenge,
        });
    }

    bool IsRunning(Player player) => ranking.SeasonAt(player.Now).IsRunningAt(player.Now);

    /// <summary>
    /// Ends a fight that the player has abandoned. It counts as lost if it had begun; otherwise the player gets the price back.
    /// </summary>
    void GiveUp(Player player)
    {
        if (player.Arena.Running is not { } left) return;

        if (left.HasBegun)
            FinishFight(player, left, win: false);
        else
            Refund(player, left);
    }

    static ErrCode CheckOpponent(Arena arena, ArenaFight fight)
    {
        if (fight.Kind is { } kind)
        {
            bool isOffered = arena.Offer.ElementAtOrDefault((int)kind)?.rid == fight.Opponent;
            return isOffered ? ErrCodeSuccess : ErrCodeArenaChallengers;
        }

        if (arena.Revenge.ContainsKey(fight.Opponent)) return ErrCodeArenaRevengeTimes;

        bool hasReason = arena.Records.Exists(record => record.Target == fight.Opponent && WasLost(record));
        return hasReason ? ErrCodeSuccess : ErrCodeArenaChallengers;
    }

    static bool WasLost(ArenaBattleRecord record) => record.tp is ArenaBattleTp.ABT_ChanllengeFailed or ArenaBattleTp.ABT_DefendFailed;

    /// <summary>Uses the day's free fights first, then tickets.</summary>
    ErrCode TryPay(Player player, ArenaFight fight)
    {
        fight.WasFree = player.Arena.FreeFightsUsed < FreeFights;
        if (fight.WasFree)
        {
            player.Arena.FreeFightsUsed++;
            player.Send(new ArenaChallengeTimesNtf { times = player.Arena.FreeFightsUsed });
            return ErrCodeSuccess;
        }

        bool isPaid = assets.TryPay(player, [.. MetaConfig.Arena_Ticket_Cost]) == ErrCodeSuccess;
        return isPaid ? ErrCodeSuccess : ErrCodeArenaTimesOrItem;
    }

    void Refund(Player player, ArenaFight fight)
    {
        var arena = player.Arena;
        arena.Running = null;
        if (!fight.WasFree)
        {
            assets.Grant(player, [.. MetaConfig.Arena_Ticket_Cost]);
            return;
        }

        // The count may already have been reset at midnight.
        arena.FreeFightsUsed = Math.Max(0, arena.FreeFightsUsed - 1);
        player.Send(new ArenaChallengeTimesNtf { times = arena.FreeFightsUsed });
    }

    /// <summary>Ends one of the player's fights: adds keys and points, and notifies the defender.</summary>
    ArenaChallengeOverAck FinishFight(Player player, ArenaFight fight, bool win)
    {
        var arena = player.Arena;
        arena.Running = null;
        arena.HasFought = true;
        int keys = win ? KeysFor(fight.Kind) : 0;
        var rewards = AddKeys(player, keys);

        var opponent = people.FindPerson(fight.Opponent)!;
        var record = RecordAttack(player, opponent, fight, win);
        if (opponent.Player is { IsInArena: true } attacked)
            RecordDefence(attacked, people.FindPerson(player.Id)!, isWon: !win, player.Time);
        return new()
        {
            score = arena.Score,
            changeScore = record.Score,
            changeRank = record.RankUpdate,
            keyNum = keys,
            rewards = [.. rewards],
            highHistory = arena.BestScore,
        };
    }

    ArenaBattleRecord RecordAttack(Player player, Person opponent, ArenaFight fight, bool win)
    {
        var arena = player.Arena;
        var record = Enter(player, opponent, win ? PointsFor(fight.Kind) : AttackLostPoints, player.Time);
        record.tp = win ? ArenaBattleTp.ABT_ChanllengeSuccess : ArenaBattleTp.ABT_ChanllengeFailed;
        record.Clicked = true;
        player.Send(new ArenaBattleRecordNtf { records = arena.Records });

        bool isRevenge = win && fight.Kind == null;
        if (isRevenge) arena.Revenge[fight.Opponent] = true;
        if (isRevenge || (!win && arena.Revenge.Remove(fight.Opponent)))
            player.Send(new ArenaRevengeInfoNtf { revenge = arena.Revenge });
        return record;
    }

    /// <summary>Changes the points and records the fight. The caller sets the type of the record.</summary>
    ArenaBattleRecord Enter(Player player, Person opponent, int points, DateTimeOffset time)
    {
        var arena = player.Arena;
        int before = ranking.RankOf(player.Id, arena.Score, time);
        int change = arena.AddScore(points);
        var record = new ArenaBattleRecord
        {
            Target = opponent.Id,
            Ts = time.ToUnixTimeSeconds(),
            head = opponent.Info.head.Copy(),
            NationalFlag = opponent.Info.nationalFlag,
            Score = change,
            RankUpdate = before - ranking.RankOf(player.Id, arena.Score, time),
        };
        arena.Enter(record);
        return record;
    }

    static int KeysFor(ArenaChallengerTp? kind) => kind switch
    {
        ArenaChallengerTp.ACT_WEAK => MetaConfig.Arena_Challenge_Win_keys_Weak_Rival[0].Val,
        ArenaChallengerTp.ACT_STRONGER => MetaConfig.Arena_Challenge_Win_keys_Strong_Rival[0].Val,
        ArenaChallengerTp.ACT_UNKNOW => MetaConfig.Arena_Challenge_Win_keys_Unknown_Rival[0].Val,
        _ => RevengeKeys,
    };

    static int PointsFor(ArenaChallengerTp? kind) => kind switch
    {
        ArenaChallengerTp.ACT_WEAK => 20,
        ArenaChallengerTp.ACT_STRONGER => 30,
        ArenaChallengerTp.ACT_UNKNOW => 40,
        _ => RevengePoints,
    };

    /// <summary>
    /// Adds keys, and opens the chest as soon as there are enough. The client concludes that a chest was opened if there are then fewer
    /// keys than the fight has earned.
    /// </summary>
    List<Amount> AddKeys(Player player, int keys)
    {
        if (keys == 0) return [];

        List<Amount> cost = [];
        List<Amount> inside = [];
        Amount price = MetaConfig.Arena_Chest_Open_Consume[0];
        for (long keysLeft = player.Assets[AssetType.Item, KeyItem] + keys; keysLeft >= price.Val; keysLeft -= price.Val)
        {
            cost.Add(price);
            inside.AddRange(DrawChestRewards(player));
        }

        assets.Grant(player, Amount.Item(KeyItem, keys));
        if (cost.Count == 0) return [];

        return assets.Exchange(player, cost, inside);
    }

    List<Amount> DrawChestRewards(Player player)
    {
        List<Amount> content = [Draw(MetaConfig.Arena_Chest_General_Reward)];
        if (player.Random.Next(ChestsPerRareReward) == 0) content.Add(Draw(MetaConfig.Arena_Chest_Rare_Reward));
        content.Add(ScaleToStage(Amount.Gold(1)));
        content.Add(ScaleToStage(Amount.HeroExp(1)));
        return content;

        Amount Draw(List<Cfg.ConstConfig.CValTypId_isi> from) => from[player.Random.Next(from.Count)];

        Amount ScaleToStage(Amount one)
        {
            var loot = one * tables.LootOfStage(player.Progress.Stage, one.Id);
            return loot.Part(tables.Get<CR8Config>(StageShareRow).Val);
        }
    }
}

/// <summary>It is too late to report a fight that the client began before it was restarted.</summary>
sealed record ArenaFightLeft : PlayerEvent;
