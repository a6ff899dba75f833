using Game.Config;

namespace LocalServer;

/// <summary>Attacks on line-ups that stand somewhere: the winner takes what they have gathered.</summary>
sealed class AmbushFeature(
    World world, WildFeature wild, NeighbourMarchFeature outings, CityFeature cities, DefenceFeature defence, LineupFeature lineups, MarchFeature marches,
    MapBattleFeature battles, ReportFeature reports)
{
    public void OnAiming(Player player, Aiming aim)
    {
        if (aim.Action != MarchAct.MarchActAttack || FindVictim(aim.TargetId) is not { } victim) return;

        if (victim.OwnerId == player.Id || cities.AreAllied(player, victim.OwnerId))
            aim.Refusal = ErrCodeAttackFriendlyUnit;
        else if (!RaidFeature.AreAttacksOpen(player))
            aim.Refusal = ErrCodeCreateTroopForbid;
        else if (!victim.IsStanding)
            aim.Refusal = ErrCodeTargetCoordChange;
        else
            aim.Allow(victim.Place, 0, [.. MetaConfig.PvpCostEnergy]);
    }

    /// <summary>Who walks can't be looked at from near.</summary>
    public void OnScouting(Player player, Scouting target)
    {
        if (FindVictim(target.TargetId) is not { IsStanding: true } victim) return;

        long now = player.NowMilliseconds;
        if (victim.March is not { } march)
        {
            target.Found(victim.OwnerId, victim.Place, defence.Of(victim.OwnerId, now), []);
            return;
        }

        var (owner, troop) = OwnerOf(victim);
        target.Found(victim.OwnerId, victim.Place, defence.Of(owner, troop, now), march.Load);
    }

    public void OnMarching(Player player, MarchStarted started)
    {
        var order = started.March.Order;
        if (order.Action == MarchAct.MarchActAttack && FindVictim(order.TargetId) != null) defence.BreakShield(player);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var (march, time) = arrived;
        if (march.Order.Action != MarchAct.MarchActAttack) return;
        if (FindVictim(march.Order.TargetId) is not { IsStanding: true } victim || victim.Place.DistanceTo(march.Order.Place) > 0) return;

        var troop = player.Lineups.All[march.Lineup];
        var own = lineups.SideOf(player, troop, time);
        var attackers = reports.Describe(player, troop, victim.Place, time);
        var defender = defence.Of(victim.OwnerId, time);
        var other = defender.Side;
        var defenders = reports.Describe(victim.OwnerId, defender, victim.Place, time);
        if (victim.March is { } target)
        {
            var (owner, othersTroop) = OwnerOf(victim);
            other = lineups.SideOf(owner, othersTroop, time);
            defenders = reports.Describe(owner, othersTroop, victim.Place, time);

            // What it has gathered by now is what there is to win.
            marches.Interrupt(owner, target, time);
        }

        var outcome = MapFight.Decide(own, other, world.Random.NextDouble());
        lineups.Suffer(player, troop, outcome.AttackerLoss, time);
        var battle = battles.Begin(player, march, victim.Id, outcome, own, other, attackers, defenders, time);
        if (victim.March == null) return;

        var loser = OwnerOf(victim);
        lineups.Suffer(loser.Owner, loser.Troop, outcome.DefenderLoss, time);
        marches.Stay(loser.Owner, victim.March, MarchStage.Fighting, battle.End + 1000);
    }

    /// <summary>Shows the one that was attacked in the fight.</summary>
    public void OnDescribing(Player player, DescribingMarch describing)
    {
        if (describing.March is not { Stage: MarchStage.Fighting, Battle: null } victim) return;

        var attacker = world.Players.SelectMany(other => other.Marches.All).FirstOrDefault(march => march.Battle?.OpponentId == victim.Id);
        if (attacker != null) describing.Info.battleInfo = new BattleInfo { inBattle = true, target = attacker.Id };
    }

    public void OnFought(Player player, BattleOver over)
    {
        var (march, battle, time) = over;
        if (FindVictim(battle.OpponentId) is not { } victim) return;

        bool won = battle.Outcome.AttackerWins;
        if (victim.March is { } target)
        {
            var (owner, _) = OwnerOf(victim);
            if (won) TakeLoad(player, march, target);

            bool isBeaten = won || battle.Outcome.IsDrawn;
            if (isBeaten)
                marches.SendHome(owner, target, time);
            else
                marches.Resume(owner, target, time);
            reports.Tell(owner, won ? ReportTemplate.DefenceLost : ReportTemplate.DefenceWon, player.Head.name, battle.Record, march.Load);
        }
        else if (won)
        {
            outings.Beat(victim.Id);
        }

        reports.Tell(player, won ? ReportTemplate.AttackWon : ReportTemplate.AttackLost, victim.Name, battle.Record, march.Load);
        marches.SendHome(player, march, time);
    }

    /// <summary>Who gathers at a point is attacked through the point, too.</summary>
    Victim? FindVictim(long id)
    {
        if (wild.Find(id) is { IsPoint: true, Visitor: { } visitor }) id = visitor.MarchId;
        if (outings.Find(id) is { } outing) return new(id, outing.Neighbour.Id, outing.Neighbour.Name, outing.Place, outing.IsStanding);
        if (marches.OwnerOf(id) is not { } owner || owner.Marches.Find(id) is not { } march) return null;

        bool isStanding = march.Stage is MarchStage.Standing or MarchStage.Gathering;
        return new(id, owner.Id, owner.Head.name, march.Way.To, isStanding) { March = march };
    }

    (Player Owner, Troop Troop) OwnerOf(Victim victim)
    {
        var owner = world.FindPlayer(victim.OwnerId)!;
        return (owner, owner.Lineups.All[victim.March!.Lineup]);
    }

    void TakeLoad(Player player, March winner, March loser)
    {
        long room = lineups.LoadOf(player, player.Lineups.All[winner.Lineup]) - winner.Load.Sum(load => load.Val);
        List<Amount> taken = [];
        foreach (var load in loser.Load)
        {
            long part = Math.Clamp(room, 0, load.Val);
            taken.Add(load with { Val = part });
            room -= part;
        }
        winner.Load = Amount.Sum([.. winner.Load, .. taken]);
        loser.Load = [];
    }

    /// <param name="Id">Of the line-up on the map.</param>
    sealed record Victim(long Id, long OwnerId, string Name, Coord Place, bool IsStanding)
    {
        /// <summary>Null for a neighbour's.</summary>
        public March? March { get; init; }
    }
}
