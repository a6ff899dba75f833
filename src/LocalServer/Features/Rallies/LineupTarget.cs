using Game.Config;

namespace LocalServer;

/// <summary>A line-up that is gathering or camping somewhere, or is on its way there. It may be recalled.</summary>
/// <param name="prey">The line-up when the rally was started.</param>
sealed class LineupTarget(RallyPrey prey, World world) : RallyTarget
{
    readonly AmbushFeature ambushes = world.Features.Get<AmbushFeature>();
    readonly RallyViewFeature views = world.Features.Get<RallyViewFeature>();
    readonly AllianceBookFeature book = world.Features.Get<AllianceBookFeature>();

    /// <summary>The current state of the line-up; null if it is no longer on the map.</summary>
    Prey? Found => ambushes.FindPrey(prey.Id);

    public override Coord Place => prey.Place;

    public override long OwnerId => prey.OwnerId;

    public override UnifyPlayerHead Head => views.HeadOf(prey.OwnerId);

    public override List<Amount> Cost => [.. MetaConfig.PvpCostEnergy];

    public override void SaveTo(Rally rally) => rally.Prey = prey;

    public override ErrCode Check(Player player) => ambushes.Check(player, Found!);

    public override long StrengthAt(long time) => Found!.DefenderAt(time).Strength;

    public override bool IsPresent(Rally rally, long time) => Found?.WillBeAt(prey.Place) == true
        && book.AllianceIdOf(prey.OwnerId) != rally.AllianceId;

    /// <summary>If the rally arrives before the line-up, it waits there.</summary>
    public override long BusyUntil => Found?.StandsFrom ?? 0;

    public override Fighters Defend(Coord place, long time) => Found!.BeginDefence(time);

    public override void ApplyLosses(Rally rally, MapBattle battle, long time) => Found!.Hurt(battle, time);

    /// <summary>Hands out what the line-up has gathered, as far as the winners can carry it.</summary>
    public override List<Amount>[] GrantSpoils(RallyResult result)
    {
        if (!result.IsWon || Found is not { } loser) return result.NoSpoils;

        return [.. result.Players.Select(member => loser.Yield(member.Player, member.March))];
    }

    public override void ReleaseDefenders(RallyResult result, List<Amount> taken)
    {
        if (Found is { } found) found.LetGo(result.Battle, result.Leader, taken, result.Time);
    }
}
