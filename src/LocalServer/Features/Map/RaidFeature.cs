using Game.Config;

namespace LocalServer;

/// <summary>Players' attacks on the cities of neighbours and of other players.</summary>
sealed class RaidFeature(
    World world, CityFeature cities, LootFeature loot, ShieldFeature shields, MarchFeature marches, MapBattleFeature battles,
    LineupStrengthFeature lineups, PeopleFeature people, WatchTowerFeature watch, ReportFeature reports, CityGarrisonFeature garrisons)
{
    static readonly TimeSpan defeatShieldDuration = TimeSpan.FromHours(2);

    public void OnAiming(Player player, Aiming aim)
    {
        long ownerId = MapIds.NumberIn(MapIds.Cities, aim.TargetId);
        if (ownerId == 0 || aim.Action != MarchActAttack || cities.PositionOf(ownerId) is not { } place)
            return;

        if (ownerId == player.Id || cities.AreAllied(player, ownerId))
            aim.Refusal = ErrCodeAttackFriendlyUnit;
        else if (cities.StateOf(ownerId).HasShield(world.Moment))
            aim.Refusal = ErrCodeTargetInShieldCanNotAttack;
        else
            aim.Allow(place, cities.Radius, [.. MetaConfig.PvpCostEnergy]);
    }

    public void OnMarching(Player player, MarchStarted started)
    {
        if (!IsRaid(started.March.Order, out long ownerId)) return;

        shields.Break(player);
        watch.Warn(ownerId, player.Head.name);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var (march, time) = arrived;
        if (!IsRaid(march.Order, out long ownerId)) return;

        // In the meantime, the owner may have moved, activated a shield or become an ally.
        if (cities.PositionOf(ownerId) is not { } place || place.DistanceTo(march.Order.Place) > 0) return;
        if (cities.StateOf(ownerId).HasShield(time) || cities.AreAllied(player, ownerId)) return;

        var defenders = garrisons.Defend(ownerId, place, time);
        var battle = battles.Attack(player, march, march.Order.TargetId, place, defenders, isDeadly: true, time);
        garrisons.ApplyLosses(ownerId, battle.Outcome, time);
        if (!battle.Outcome.AttackerWins) return;

        battle.Spoils = ApplyDefeat(player, ownerId, lineups.RemainingLoadOf(player, march), time);
        march.AddLoad(battle.Spoils);
        cities.Change(ownerId, state => state with { FallsAt = battle.End });
    }

    public void OnFought(Player player, BattleOver over)
    {
        var (march, battle, time) = over;
        long ownerId = MapIds.NumberIn(MapIds.Cities, battle.OpponentId);
        if (ownerId == 0 || people.FindPerson(ownerId) is not { } owner) return;

        bool won = battle.Outcome.AttackerWins;
        reports.SendReport(player, ReportTemplate.OfAttack(won), owner.Name, battle.Record, battle.Spoils);
        if (owner.Player is { } defender)
        {
            reports.SendReport(defender, ReportTemplate.OfDefence(isLost: won), player.Head.name, battle.Record, battle.Spoils);
            defender.Raise(new CityAttacked(IsLost: won));
        }

        reports.SendHelperReports(battle.Record, player.Head.name);

        marches.SendHome(player, march, time);
        watch.SendAttacks(ownerId);
    }

    public void OnCalledOff(Player player, MarchCalledOff off)
    {
        if (IsRaid(off.March.Order, out long ownerId)) watch.SendAttacks(ownerId, exceptId: off.March.Id);
    }

    public void OnListing(Player player, ListingAttacks attacks)
    {
        foreach (var attacker in world.Players)
        {
            foreach (var march in attacker.Marches.All)
            {
                bool isUnderWay = march.Stage is MarchStage.Going or MarchStage.Fighting;
                if (!isUnderWay || !IsRaid(march.Order, out long ownerId) || ownerId != player.Id) continue;
                if (player.City.Place?.DistanceTo(march.Order.Place) is 0)
                    attacks.Infos.Add(Describe(attacker, march));
            }
        }
    }

    /// <summary>Takes what can be carried, damages the city, and gives it a shield for a while.</summary>
    /// <inheritdoc cref="LootFeature.Of"/>
    public List<Amount> ApplyDefeat(Player? raider, long ownerId, long room, long time)
    {
        var taken = loot.Take(raider, ownerId, Math.Max(0, room));
        cities.Change(ownerId, state => state.Damaged(time));
        cities.Shield(ownerId, time, defeatShieldDuration);
        return taken;
    }

    static bool IsRaid(MarchOrder order, out long ownerId)
    {
        ownerId = MapIds.NumberIn(MapIds.Cities, order.TargetId);
        return ownerId != 0 && order.Action == MarchActAttack;
    }

    WatchTowerInfo Describe(Player attacker, March march) => new()
    {
        ph = attacker.Head,
        power = lineups.PowerOf(attacker, attacker.TroopOf(march), march.Way.End),
        endTime = march.Way.End,
        coord = march.Way.At(attacker.NowMilliseconds),
        attackID = march.Id,
        targetID = march.Order.TargetId,
    };
}

/// <summary>The fight for a player's city is over, and the player has received the report.</summary>
sealed record CityAttacked(bool IsLost) : PlayerEvent;
