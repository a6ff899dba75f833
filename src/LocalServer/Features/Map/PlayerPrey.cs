namespace LocalServer;

/// <summary>A player's line-up that is gathering, camping, or outside the city for any other reason.</summary>
sealed class PlayerPrey(Player owner, March march, World world) : Prey(world)
{
    readonly MarchFeature marches = world.Features.Get<MarchFeature>();
    readonly LineupHealthFeature health = world.Features.Get<LineupHealthFeature>();
    readonly ReportFeature reports = world.Features.Get<ReportFeature>();

    public override long Id => march.Id;

    public override long OwnerId => owner.Id;

    public override string Name => owner.Head.name;

    public override Coord Place => march.Way.To;

    public override long? StandsFrom => march switch
    {
        { Stage: MarchStage.Standing or MarchStage.Gathering } => 0,

        // A millisecond after its arrival, it has started what it came for.
        { Stage: MarchStage.Going, Order.Action: MarchActMove or MarchActGather } => march.Way.End + 1,
        _ => null,
    };

    public override Defender DefenderAt(long time) => Defence.Of(owner, owner.TroopOf(march), time);

    public override List<Amount> LootFor(Player player) => march.Gathering is { } gathering
        ? Amount.Sum([.. march.Load, gathering.At(owner.World.Moment)])
        : march.Load;

    public override Fighters BeginDefence(long time)
    {
        var defenders = base.BeginDefence(time);
        marches.Interrupt(owner, march, time);
        return defenders;
    }

    public override void Hurt(MapBattle battle, long time)
    {
        health.ApplyLosses(owner, owner.TroopOf(march), battle.Outcome.DefenderLoss, time);

        // The attacker's fight has to end first, because it decides where this line-up goes.
        const long spare = 1000;
        marches.Stay(owner, march, MarchStage.Fighting, battle.End + spare);
    }

    public override List<Amount> Yield(Player player, March winner)
    {
        long room = Lineups.RemainingLoadOf(player, winner);
        List<Amount> taken = [], left = [];
        foreach (var load in march.Load)
        {
            long part = Math.Clamp(room, 0, load.Val);
            taken.Add(load with { Val = part });
            left.Add(load with { Val = load.Val - part });
            room -= part;
        }

        winner.AddLoad(taken);
        march.Load = Amount.Sum(left);
        return Amount.Sum(taken);
    }

    public override void LetGo(MapBattle battle, string attacker, IReadOnlyCollection<Amount> spoils, long time)
    {
        bool isLost = battle.Outcome.AttackerWins;
        List<Amount> lost = [];
        if (isLost)
        {
            // Anything the winner couldn't carry is lost as well.
            lost = Amount.Sum([.. spoils, .. march.Load]);
            march.Load = [];
        }

        if (isLost || battle.Outcome.IsDrawn)
        {
            owner.Raise(new DrivenOff(march));
            marches.SendHome(owner, march, time);
        }
        else
        {
            marches.Resume(owner, march, time);
        }

        reports.SendReport(owner, ReportTemplate.OfDefence(isLost), attacker, battle.Record, spoils, losses: lost);
    }
}

/// <summary>The player's line-up was driven off by an attacker, and goes home.</summary>
sealed record DrivenOff(March March) : PlayerEvent;
