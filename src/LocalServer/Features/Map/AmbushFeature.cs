using Game.Config;

namespace LocalServer;

/// <summary>Attacks on line-ups that stand somewhere, or are on the way to do so: the winner takes what they have gathered.</summary>
sealed class AmbushFeature(
    World world, WildFeature wild, NeighbourMarchFeature outings, CityFeature cities, DefenceFeature defence, LineupStrengthFeature lineups,
    MarchFeature marches, MapBattleFeature battles, FighterFeature fighters, ReportFeature reports)
{
    const long Never = long.MaxValue;

    public void OnAiming(Player player, Aiming aim)
    {
        if (aim.Action != MarchActAttack || FindPrey(aim.TargetId) is not { } prey) return;

        if (Check(player, prey).Fails(out var err))
            aim.Refusal = err;
        else
            aim.Allow(prey.Place, 0, [.. MetaConfig.PvpCostEnergy]);
    }

    /// <summary>Scouts only find line-ups that stand somewhere.</summary>
    public void OnScouting(Player player, Scouting target)
    {
        long now = player.NowMilliseconds;
        if (FindPrey(target.TargetId) is not { } prey || prey.StandsFrom > now) return;

        if (prey.March is not { } march)
        {
            target.Found(prey.OwnerId, prey.Place, defence.Of(prey.OwnerId, now), defence.LootOf(player, prey.OwnerId));
            return;
        }

        var (owner, troop) = OwnerOf(prey);
        target.Found(prey.OwnerId, prey.Place, defence.Of(owner, troop, now), march.Load);
    }

    public void OnMarching(Player player, MarchStarted started)
    {
        var order = started.March.Order;
        if (order.Action == MarchActAttack && FindPrey(order.TargetId) != null)
            defence.BreakShield(player);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var (march, time) = arrived;
        if (march.Order.Action != MarchActAttack) return;
        if (FindPrey(march.Order.TargetId) is not { } prey || !prey.WillBeAt(march.Order.Place)) return;
        if (cities.AreAllied(player, prey.OwnerId)) return;

        if (prey.StandsFrom > time)
        {
            // Whoever is there first lies in wait.
            marches.Stay(player, march, MarchStage.Going, prey.StandsFrom);
            return;
        }

        var battle = battles.Attack(player, march, prey.Id, prey.Place, Surprise(prey, time), isDeadly: true, time);
        Hurt(prey, battle, time);
    }

    /// <summary>Shows a line-up that was attacked in its fight, too.</summary>
    public void OnDescribing(Player player, DescribingMarch describing)
    {
        if (describing.March is not { Stage: MarchStage.Fighting, Battle: null } victim) return;

        var marching = world.Players.SelectMany(other => other.Marches.All);
        var rallying = world.Alliances.Peek<Rallies>().Running.Values;
        long attacker = marching.FirstOrDefault(march => march.Battle?.OpponentId == victim.Id)?.Id
            ?? rallying.FirstOrDefault(rally => rally.Battle?.OpponentId == victim.Id)?.Id
            ?? 0;
        if (attacker != 0) describing.Info.battleInfo = new BattleInfo { inBattle = true, target = attacker };
    }

    public void OnFought(Player player, BattleOver over)
    {
        var (march, battle, time) = over;
        if (FindPrey(battle.OpponentId) is not { } prey) return;

        bool won = battle.Outcome.AttackerWins;
        List<Amount> spoils = won ? TakeLoad(player, march, prey) : [];
        battle.Spoils = spoils;
        MapBattleFeature.ShowSpoils(player, march.Id, spoils);
        LetGo(prey, battle, player.Head.name, spoils, time);
        reports.Tell(player, ReportTemplate.OfAttack(won), prey.Name, battle.Record, spoils);
        marches.SendHome(player, march, time);
    }

    /// <summary>Whether the player may attack that line-up, alone or with others.</summary>
    public ErrCode Check(Player player, Prey prey)
    {
        if (prey.OwnerId == player.Id || cities.AreAllied(player, prey.OwnerId))
            return ErrCodeAttackFriendlyUnit;
        if (prey.StandsFrom == Never) return ErrCodeTargetCoordChange;
        return ErrCodeSuccess;
    }

    public long StrengthOf(Prey prey, long time)
    {
        if (prey.March == null) return defence.Of(prey.OwnerId, time).Strength;

        var (owner, troop) = OwnerOf(prey);
        return lineups.PowerOf(owner, troop, time);
    }

    /// <summary>The line-up stops what it was doing to defend itself. What it has gathered by now is what there is to win.</summary>
    public Fighters Surprise(Prey prey, long time)
    {
        if (prey.March is not { } march)
            return fighters.Describe(prey.OwnerId, defence.Of(prey.OwnerId, time), prey.Place, time);

        var (owner, troop) = OwnerOf(prey);
        var defenders = fighters.Describe(owner, troop, prey.Place, time);
        marches.Interrupt(owner, march, time);
        return defenders;
    }

    /// <summary>Gives the attacked line-up its losses, and keeps it there while the fight, which is decided, goes on.</summary>
    public void Hurt(Prey prey, MapBattle battle, long time)
    {
        if (prey.March == null) return;

        var (owner, troop) = OwnerOf(prey);
        lineups.Suffer(owner, troop, battle.Outcome.DefenderLoss, time);

        // The attacker's fight ends first, and decides where this one goes.
        const long spare = 1000;
        marches.Stay(owner, prey.March, MarchStage.Fighting, battle.End + spare);
    }

    /// <summary>Takes as much as the winner can carry. A neighbour's line-up has with it what his city would have lost.</summary>
    /// <returns>What he has taken.</returns>
    public List<Amount> TakeLoad(Player player, March winner, Prey prey)
    {
        long room = lineups.RoomOn(player, winner);
        if (prey.March is not { } loser)
        {
            var robbed = defence.Plunder(player, prey.OwnerId, room);
            winner.AddLoad(robbed);
            return robbed;
        }

        List<Amount> taken = [], left = [];
        foreach (var load in loser.Load)
        {
            long part = Math.Clamp(room, 0, load.Val);
            taken.Add(load with { Val = part });
            left.Add(load with { Val = load.Val - part });
            room -= part;
        }

        winner.AddLoad(taken);
        loser.Load = Amount.Sum(left);
        return Amount.Sum(taken);
    }

    /// <summary>Ends the fight of an attacked line-up, which goes on with what it did, or home without what it had.</summary>
    public void LetGo(Prey prey, MapBattle battle, string attacker, IReadOnlyCollection<Amount> spoils, long time)
    {
        bool isLost = battle.Outcome.AttackerWins;
        if (prey.March is not { } march)
        {
            if (isLost) outings.Beat(prey.Id);
            return;
        }

        List<Amount> lost = [];
        if (isLost)
        {
            // What the winner couldn't carry is lost all the same.
            lost = Amount.Sum([.. spoils, .. march.Load]);
            march.Load = [];
        }

        var (owner, _) = OwnerOf(prey);
        if (isLost || battle.Outcome.IsDrawn)
        {
            owner.Raise(new DrivenOff(march));
            marches.SendHome(owner, march, time);
        }
        else
        {
            marches.Resume(owner, march, time);
        }

        reports.Tell(owner, ReportTemplate.OfDefence(isLost), attacker, battle.Record, spoils, losses: lost);
    }

    /// <summary>Who gathers at a point is attacked through the point, too.</summary>
    public Prey? FindPrey(long targetId)
    {
        long id = wild.Find(targetId) is { IsPoint: true, Visitor: { } visitor } ? visitor.MarchId : targetId;
        if (outings.Find(id) is { } outing)
        {
            long arrival = outing.IsReturning ? Never : outing.Arrival;
            return new(id, outing.Neighbour.Id, outing.Neighbour.Name, outing.Place, arrival);
        }

        if (marches.OwnerOf(id) is not { } owner || owner.Marches.Find(id) is not { } march) return null;

        long standsFrom = march switch
        {
            { Stage: MarchStage.Standing or MarchStage.Gathering } => 0,

            // A moment later it has begun what it came for.
            { Stage: MarchStage.Going, Order.Action: MarchActMove or MarchActGather } => march.Way.End + 1,
            _ => Never,
        };
        return new(id, owner.Id, owner.Head.name, march.Way.To, standsFrom) { March = march };
    }

    (Player Owner, Troop Troop) OwnerOf(Prey prey)
    {
        var owner = world.FindPlayer(prey.OwnerId)!;
        return (owner, owner.TroopOf(prey.March!));
    }
}

/// <summary>A line-up on the map that somebody may attack.</summary>
/// <param name="StandsFrom">When it is at its place, in milliseconds; <see cref="long.MaxValue"/> for one that goes home or fights.</param>
sealed record Prey(long Id, long OwnerId, string Name, Coord Place, long StandsFrom)
{
    /// <summary>The player's march; null when the line-up is a neighbour's.</summary>
    public March? March { get; init; }

    public bool WillBeAt(Coord place) => StandsFrom < long.MaxValue && Place.DistanceTo(place) == 0;
}

/// <summary>The player's line-up has lost its place to an attacker, and goes home.</summary>
sealed record DrivenOff(March March) : PlayerEvent;
