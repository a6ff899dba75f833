namespace LocalServer;

/// <summary>Fights on the map. Each is decided as it begins, and ends when all who look have seen it.</summary>
sealed class MapBattleFeature(
    World world, MapViewFeature map, MarchFeature marches, LineupHealthFeature health, FighterFeature fighters, WarRecordFeature records)
{
    /// <summary>
    /// A player's line-up attacks, and has its losses at once. What the defenders lose is left to whoever knows them. At the end of the
    /// fight follows <see cref="BattleOver"/>.
    /// </summary>
    /// <param name="isDeadly">True between people. Monsters only wound.</param>
    /// <param name="time">In milliseconds.</param>
    public MapBattle Attack(Player player, March march, long opponentId, Coord place, Fighters defenders, bool isDeadly, long time)
    {
        var troop = player.TroopOf(march);
        var battle = Decide(fighters.Describe(player, troop, place, time), opponentId, defenders, time);
        health.Suffer(player, troop, battle.Outcome.AttackerLoss, time, isDeadly);
        march.Battle = battle;
        marches.Stay(player, march, MarchStage.Fighting, battle.End);
        return battle;
    }

    /// <summary>How a fight that begins now will end. What both sides lose by it is left to whoever knows them.</summary>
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

    /// <summary>
    /// Shows the victor what he has taken: it flies from his troop to the counters. Call it after <see cref="Announce"/>.
    /// </summary>
    public static void ShowSpoils(Player victor, long troopId, IReadOnlyCollection<Amount> spoils)
    {
        if (spoils.Count > 0)
            victor.Send(new BattleResultAssetsNtf { id = troopId, dropItems = [.. spoils] });
    }
}

/// <summary>The fight was seen to its end. Its march stands there and waits for what comes next.</summary>
/// <param name="Time">In milliseconds; earlier than now if the server was down.</param>
sealed record BattleOver(March March, MapBattle Battle, long Time) : PlayerEvent;

/// <summary>Somebody looks at the map: who fights there now? The ids are those of the attackers.</summary>
sealed record ListingBattles(List<(long AttackerId, MapBattle Battle)> Battles) : PlayerEvent
{
    /// <summary>Who fights against that line-up or city now, alone or with others; 0 while nobody does.</summary>
    /// <param name="witness">Any player.</param>
    public static long AttackerOf(long id, Player witness) => Find(id, witness).AttackerId;

    /// <summary>The first moment after the fight against that line-up, in milliseconds; 0 while there is none.</summary>
    /// <inheritdoc cref="AttackerOf"/>
    public static long EndOf(long id, Player witness) => Find(id, witness).Battle?.End + 1 ?? 0;

    static (long AttackerId, MapBattle? Battle) Find(long id, Player witness)
    {
        var listing = new ListingBattles([]);
        witness.Raise(listing);
        return listing.Battles.Find(fight => fight.Battle.OpponentId == id);
    }
}
