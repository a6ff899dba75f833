using Game.Config;

namespace LocalServer;

/// <summary>
/// Attacks on stationary line-ups, and on those still on the way to their destination. Attackers who win take loot from them.
/// </summary>
sealed class AmbushFeature(
    World world, WildFeature wild, NeighbourMarchFeature outings, CityFeature cities, ShieldFeature shields, MarchFeature marches,
    MapBattleFeature battles, ReportFeature reports)
{
    public void OnAiming(Player player, Aiming aim)
    {
        if (aim.Action != MarchActAttack || FindPrey(aim.TargetId) is not { } prey) return;

        if (Check(player, prey).Fails(out var err))
            aim.Refusal = err;
        else
            aim.Allow(prey.Place, 0, [.. MetaConfig.PvpCostEnergy]);
    }

    /// <summary>Scouts only find stationary line-ups.</summary>
    public void OnScouting(Player player, Scouting target)
    {
        long now = player.NowMilliseconds;
        if (FindPrey(target.TargetId) is { } prey && prey.StandsFrom <= now)
            target.Found(prey.OwnerId, prey.Place, prey.DefenderAt(now), prey.LootFor(player));
    }

    public void OnMarching(Player player, MarchStarted started)
    {
        var order = started.March.Order;
        if (order.Action == MarchActAttack && FindPrey(order.TargetId) != null)
            shields.Break(player);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var (march, time) = arrived;
        if (march.Order.Action != MarchActAttack) return;
        if (FindPrey(march.Order.TargetId) is not { } prey || !prey.WillBeAt(march.Order.Place)) return;
        if (cities.AreAllied(player, prey.OwnerId)) return;

        // If the target hasn't arrived yet, the attacker waits for it.
        long free = Math.Max(prey.StandsFrom!.Value, ListingBattles.EndOf(prey.Id, player));
        if (free > time)
        {
            marches.Stay(player, march, MarchStage.Going, free);
            return;
        }

        var battle = battles.Attack(player, march, prey.Id, prey.Place, prey.BeginDefence(time), isDeadly: true, time);
        prey.Hurt(battle, time);
    }

    /// <summary>Also shows a line-up as fighting if it is the one being attacked.</summary>
    public void OnDescribing(Player player, DescribingMarch describing)
    {
        if (describing.March is not { Stage: MarchStage.Fighting, Battle: null } victim) return;

        long attacker = ListingBattles.AttackerOf(victim.Id, player);
        if (attacker != 0) describing.Info.battleInfo = new BattleInfo { inBattle = true, target = attacker };
    }

    public void OnFought(Player player, BattleOver over)
    {
        var (march, battle, time) = over;
        if (FindPrey(battle.OpponentId) is not { } prey) return;

        bool won = battle.Outcome.AttackerWins;
        List<Amount> spoils = won ? prey.Yield(player, march) : [];
        battle.Spoils = spoils;
        MapBattleFeature.ShowSpoils(player, march.Id, spoils);
        prey.LetGo(battle, player.Head.name, spoils, time);
        reports.SendReport(player, ReportTemplate.OfAttack(won), prey.Name, battle.Record, spoils);
        marches.SendHome(player, march, time);
    }

    /// <summary>Checks whether the player can attack a line-up, alone or with others.</summary>
    public ErrCode Check(Player player, Prey prey)
    {
        if (prey.OwnerId == player.Id || cities.AreAllied(player, prey.OwnerId))
            return ErrCodeAttackFriendlyUnit;
        if (prey.StandsFrom == null) return ErrCodeTargetCoordChange;
        return ErrCodeSuccess;
    }

    /// <summary>Returns the line-up to be attacked. One that gathers at a resource point can also be attacked through the point.</summary>
    public Prey? FindPrey(long targetId)
    {
        long id = wild.Find(targetId) is { IsPoint: true, Visitor: { } visitor } ? visitor.MarchId : targetId;
        if (outings.Find(id) is { } outing) return new NeighbourPrey(outing, world);
        if (marches.OwnerOf(id) is not { } owner || owner.Marches.Find(id) is not { } march) return null;

        return new PlayerPrey(owner, march, world);
    }
}
