namespace LocalServer;

/// <summary>Fights on the map. They are decided when they begin, even if they are then shown for some seconds.</summary>
sealed class MapBattleFeature(
    World world, MapViewFeature map, MarchFeature marches, LineupHealthFeature health, FighterFeature fighters, WarRecordFeature records)
{
    /// <summary>
    /// Lets a player's line-up attack, and applies its losses immediately. The caller has to apply those of the defenders. At the end of
    /// the fight, <see cref="BattleOver"/> is raised.
    /// </summary>
    /// <param name="isDeadly">True for fights between people. Monsters only wound.</param>
    /// <param name="time">In milliseconds.</param>
    public MapBattle Attack(Player player, March march, long opponentId, Coord place, Fighters defenders, bool isDeadly, long time)
    {
        var troop = player.TroopOf(march);
        var battle = Decide(fighters.Describe(player, troop, place, time), opponentId, defenders, time);
        health.ApplyLosses(player, troop, battle.Outcome.AttackerLoss, time, isDeadly);
        march.Battle = battle;
        marches.Stay(player, march, MarchStage.Fighting, battle.End);
        return battle;
    }

    /// <summary>Decides a fight that begins at the given time. The caller has to apply the losses of both sides.</summary>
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

        // Announce the result while both sides are still there; otherwise clients couldn't show who has won.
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

    /// <summary>Records a fight that is over, and shows everyone watching how it has ended.</summary>
    /// <param name="owner">The player to whom the notice also lists the spoils; null for nobody.</param>
    public void Announce(long attackerId, MapBattle battle, Player? owner)
    {
        records.RecordFight(attackerId, battle);
        bool attackerWins = battle.Outcome.AttackerWins;
        foreach (var player in world.OnlinePlayers.Where(player => map.HasSent(player, attackerId)))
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
    /// Shows the victor what they have taken, flying from the troop to the counters. Call this after <see cref="Announce"/>, which shows
    /// the victory.
    /// </summary>
    public static void ShowSpoils(Player victor, long troopId, IReadOnlyCollection<Amount> spoils)
    {
        if (spoils.Count > 0)
            victor.Send(new BattleResultAssetsNtf { id = troopId, dropItems = [.. spoils] });
    }
}

/// <summary>A fight has been shown to the end. Its march is waiting for its next step.</summary>
/// <param name="Time">In milliseconds; earlier than now if the server was down.</param>
sealed record BattleOver(March March, MapBattle Battle, long Time) : PlayerEvent;

/// <summary>All current fights on the map in which players take part are being listed.</summary>
sealed record ListingBattles(List<(long AttackerId, MapBattle Battle)> Battles) : PlayerEvent
{
    /// <summary>Returns the id of the line-up or rally that is attacking something on the map now; 0 if there is none.</summary>
    /// <param name="witness">Any player.</param>
    public static long AttackerOf(long id, Player witness) => Find(id, witness).AttackerId;

    /// <summary>Returns the first moment after the current fight against something, in milliseconds; 0 if there is none.</summary>
    /// <inheritdoc cref="AttackerOf"/>
    public static long EndOf(long id, Player witness) => Find(id, witness).Battle?.End + 1 ?? 0;

    static (long AttackerId, MapBattle? Battle) Find(long id, Player witness)
    {
        var listing = new ListingBattles([]);
        witness.Raise(listing);
        return listing.Battles.Find(fight => fight.Battle.OpponentId == id);
    }
}
