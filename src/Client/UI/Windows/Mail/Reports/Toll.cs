namespace UI;

/// <summary>Casualties of a group of soldiers.</summary>
public readonly record struct Toll(long Total, long Dead, long Hurt, long Cured, long Revived)
{
    public long Left => Total - Dead - Hurt;

    public static Toll Of(MCBLDSoldierStat kind) => new(kind.maxNum, kind.dead, (long)kind.minor + kind.serious, kind.cure, kind.relive);

    public static Toll Of(PlayerLoseDetail player) => player.soldiers.Aggregate(default(Toll), (sum, kind) => sum + Of(kind));

    public static Toll Of(IEnumerable<PlayerLoseDetail> side) => side.Aggregate(default(Toll), (sum, player) => sum + Of(player));

    public static Toll operator +(Toll one, Toll other) => new(
        one.Total + other.Total, one.Dead + other.Dead, one.Hurt + other.Hurt, one.Cured + other.Cured, one.Revived + other.Revived);
}
