namespace UI;

/// <summary>Casualties of a group of soldiers.</summary>
public readonly record struct Casualties(long Total, long Dead, long Hurt, long Healed, long Revived)
{
    public long Left => Total - Dead - Hurt;

    public static Casualties Of(MCBLDSoldierStat kind) =>
        new(kind.maxNum, kind.dead, (long)kind.minor + kind.serious, kind.cure, kind.relive);

    public static Casualties Of(PlayerLoseDetail player) => player.soldiers.Aggregate(default(Casualties), (sum, kind) => sum + Of(kind));

    public static Casualties Of(IEnumerable<PlayerLoseDetail> side) =>
        side.Aggregate(default(Casualties), (sum, player) => sum + Of(player));

    public static Casualties operator +(Casualties one, Casualties other) => new(
        one.Total + other.Total, one.Dead + other.Dead, one.Hurt + other.Hurt, one.Healed + other.Healed, one.Revived + other.Revived);
}
