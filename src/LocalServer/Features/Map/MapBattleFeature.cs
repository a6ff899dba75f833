namespace LocalServer;

/// <summary>Fights on the map. Each is decided as it begins; what follows shows it to all who look.</summary>
sealed class MapBattleFeature(
    World world, TableSet tables, MapViewFeature map, MarchFeature marches, LineupStrengthFeature lineups, FighterFeature fighters,
    WarRecordFeature records)
{
    /// <summary>The types of a line's arguments, as the client numbers them.</summary>
    const int Int32 = 2, Int64 = 3;

    /// <summary>The second of a fight in which the first hero shows what he can do.</summary>
    const int FirstSkill = 2;

    const int SecondsBetweenSkills = 4;

    /// <summary>
    /// A player's line-up attacks, and has its losses at once. What the defenders lose is left to who knows them. At the end of the fight
    /// follows <see cref="BattleOver"/>.
    /// </summary>
    /// <param name="isDeadly">True between people. Monsters only wound.</param>
    /// <param name="time">In milliseconds.</param>
    public MapBattle Attack(Player player, March march, long opponentId, Coord place, Fighters defenders, bool isDeadly, long time)
    {
        var troop = player.TroopOf(march);
        var battle = Decide(fighters.Describe(player, troop, place, time), opponentId, defenders, time);
        lineups.Suffer(player, troop, battle.Outcome.AttackerLoss, time, isDeadly);
        march.Battle = battle;
        marches.Stay(player, march, MarchStage.Fighting, battle.End);
        return battle;
    }

    /// <summary>How a fight will end that begins now. What both sides lose by it is left to who knows them.</summary>
    /// <param name="time">In milliseconds.</param>
    public MapBattle Decide(Fighters attackers, long opponentId, Fighters defenders, long time)
    {
        var outcome = MapFight.Decide(attackers.Side, defenders.Side, world.Random.NextDouble());
        var record = FightRecord.Of(attackers, defenders, outcome);
        return new(opponentId, time, outcome, record, (long)attackers.Side.Health, (long)defenders.Side.Health);
    }

    public void OnStageOver(Player player, MarchStageOver over)
    {
        if (over.March is not { Stage: MarchStage.Fighting, Battle: { } battle } march) return;

        // Announced while both sides still stand there, or nobody could show who has won.
        Announce(march.Id, battle, player);
        march.Battle = null;
        player.Raise(new BattleOver(march, battle, over.Time));
        player.Remind(SelfProcessTp.SelfProc_LineBattleOver, march, battle.Spoils);
    }

    public void OnSecond(Player player, SecondPassed _)
    {
        List<BLog> lines = [];
        world.Look(() =>
        {
            var listing = new ListingBattles([]);
            player.Raise(listing);
            foreach (var (id, battle) in listing.Battles)
            {
                if (map.Knows(player, id)) lines.AddRange(Blows(id, battle, player.NowMilliseconds));
            }
        });
        if (lines.Count > 0)
            player.Send(new BattleFrameV2Ntf { blogs = lines, timestamp = player.NowMilliseconds });
    }

    public void OnListing(Player player, ListingBattles listing)
    {
        foreach (var march in world.Players.SelectMany(owner => owner.Marches.All))
        {
            if (march.Battle is { } battle) listing.Battles.Add((march.Id, battle));
        }
    }

    /// <summary>Shows all who look how a fight has ended.</summary>
    /// <param name="owner">Whose attack it was: he alone is told of the spoils. Null when he hears of them in another way.</param>
    public void Announce(long attackerId, MapBattle battle, Player? owner)
    {
        records.Remember(attackerId, battle);
        bool attackerWins = battle.Outcome.AttackerWins;
        foreach (var player in world.Present.Where(player => map.Knows(player, attackerId)))
        {
            player.Send(new BattleResultNtf
            {
                atkID = attackerId,
                defID = battle.OpponentId,
                atkResult = attackerWins ? BattleResultWin : BattleResultDead,
                defResult = attackerWins ? BattleResultDead : BattleResultWin,
                timestamp = player.NowMilliseconds,
                dropItems = attackerWins && player == owner ? [.. battle.Spoils] : [],
            });
        }
    }

    /// <summary>What this second has brought: a blow from each side, now and then a skill, and what both have left.</summary>
    IEnumerable<BLog> Blows(long marchId, MapBattle battle, long now)
    {
        var before = battle.LeftAt(now - 1000);
        var after = battle.LeftAt(now);

        // Both sides take turns.
        long sinceFirst = (now - battle.Start) / 1000 - FirstSkill;
        long sinceAnswer = sinceFirst - SecondsBetweenSkills / 2;
        return
        [
            .. Skill(sinceFirst, battle.Record?.Attackers, marchId, battle.OpponentId),
            .. Skill(sinceAnswer, battle.Record?.Defenders, battle.OpponentId, marchId),
            .. Blow(marchId, battle.OpponentId, before.Opponent - after.Opponent, after.Opponent, battle.OpponentHealth),
            .. Blow(battle.OpponentId, marchId, before.Own - after.Own, after.Own, battle.OwnHealth),
        ];
    }

    /// <summary>What the first hero of a side can do, when it is his turn. The fight is decided already: it only shows.</summary>
    /// <param name="sinceFirst">The seconds since his first turn; below 0 before it.</param>
    IEnumerable<BLog> Skill(long sinceFirst, IReadOnlyList<FightTroop>? side, long striker, long struck)
    {
        bool isHisTurn = sinceFirst >= 0 && sinceFirst % SecondsBetweenSkills == 0;
        if (!isHisTurn || side is not [{ Info.heroes: [var leader, ..] }, ..]) return [];
        if (tables.Find<CR8Hero>(leader.cfgID) is not { ActiveSkill: > 0 } hero) return [];

        return [Line(BlogType.BlogTypeT2TSkill, Number(hero.ActiveSkill), Number(hero.Id), Id(striker), Id(struck))];
    }

    /// <summary>The client drops all that follows a line of another form.</summary>
    internal static IEnumerable<BLog> Blow(long striker, long struck, long damage, long left, long most) =>
    [
        Line(BlogType.BlogTypeT2TSkill, Number(0), Number(0), Id(striker), Id(struck)),
        Line(BlogType.BlogTypeTroopDmg, Number(0), Id(struck), Id(striker), Number(int.CreateSaturating(damage))),
        Line(BlogType.BlogTypeRoundOver, Id(struck), Id(most), Id(left)),
    ];

    static BLog Line(BlogType kind, params BLogArg[] args) => new() { typ = kind, args = [.. args] };

    /// <summary>Shows the victor what he has taken: it flies from his troop to the counters. Call it after <see cref="Announce"/>.</summary>
    public static void ShowSpoils(Player victor, long troopId, IReadOnlyCollection<Amount> spoils)
    {
        if (spoils.Count > 0)
            victor.Send(new BattleResultAssetsNtf { id = troopId, dropItems = [.. spoils] });
    }

    static BLogArg Number(int value) => new() { type = Int32, i32v = value };

    static BLogArg Id(long value) => new() { type = Int64, i64v = value };
}

/// <summary>The fight was seen to its end. Its march stands there and waits for what comes next.</summary>
/// <param name="Time">In milliseconds; earlier than now if the server was down.</param>
sealed record BattleOver(March March, MapBattle Battle, long Time) : PlayerEvent;

/// <summary>Somebody looks at the map: who fights there now? The ids are those of the attackers.</summary>
sealed record ListingBattles(List<(long AttackerId, MapBattle Battle)> Battles) : PlayerEvent;
