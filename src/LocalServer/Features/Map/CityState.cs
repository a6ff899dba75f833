using Game.Config;

namespace LocalServer;

/// <summary>The effects of attacks and shields on a city. Times are in milliseconds; those in the past have no effect.</summary>
sealed record CityState
{
    /// <summary>Points that the heroes at the gates add to the walls.</summary>
    public int MorePoints { get; init; }

    /// <summary>How many seconds earlier each point of the walls is restored, thanks to the same heroes.</summary>
    public int SecondsFaster { get; init; }

    public long ShieldEnd { get; init; }

    /// <summary>Time from when the shield was activated or last extended until it ends.</summary>
    public long ShieldLength { get; init; }

    /// <summary>When the walls are complete again. Their points are restored one after another.</summary>
    public long WholeAt { get; init; }

    /// <summary>The time until which no new shield can be activated.</summary>
    public long NoShieldUntil { get; init; }

    /// <summary>End of a fight that the city has already lost. Until then, the map shows neither the damage nor the new shield.</summary>
    public long FallsAt { get; init; }

    /// <summary>
    /// Share of their strength that a neighbour's people were missing after the last attack that the city withstood. Players' line-ups
    /// store their own wounds.
    /// </summary>
    public double Wounds { get; init; }

    /// <summary>When a neighbour's people have fully recovered.</summary>
    public long HealedAt { get; init; }

    public int FullArmor => (int)MetaConfig.CastleDurabilityValue + MorePoints;

    long RecoveryInterval => 1000 * ((long)MetaConfig.CastleDurabilityRecoverTime - SecondsFaster);

    public bool HasShield(long now) => ShieldEnd > now;

    public int ArmorAt(long now)
    {
        double missing = Math.Max(0, WholeAt - now) / (double)RecoveryInterval;
        return Math.Max(0, FullArmor - (int)Math.Ceiling(missing));
    }

    /// <summary>Returns the points of the walls that others see.</summary>
    public int ShownArmorAt(long now) => Math.Min(FullArmor, ArmorAt(now) + (now < FallsAt ? 1 : 0));

    /// <summary>
    /// Returns the points of the walls for the map. The client shows a city as burning if it has fewer points than a city without heroes,
    /// so the points that heroes add are left out.
    /// </summary>
    public int ArmorOnMap(long now) => Math.Max(0, ShownArmorAt(now) - MorePoints);

    /// <summary>Whether everyone can see the city's shield.</summary>
    public bool HasVisibleShield(long now) => HasShield(now) && now >= FallsAt;

    /// <summary>Adds the state of the walls to the owner's public record.</summary>
    public void Describe(UnifyPlayerInfo info, long now)
    {
        info.cityArmor = ShownArmorAt(now);
        info.maxCityArmor = FullArmor;
        info.cityArmorDur = (int)(RecoveryInterval / 1000);
        info.cityArmorRecoverTs = WholeAt > now ? WholeAt : 0;
    }

    /// <summary>
    /// Returns the state with other heroes at the gates. The number of missing points stays the same, but they are restored faster or more
    /// slowly.
    /// </summary>
    public CityState WithGateBonus(long now, int morePoints, int secondsFaster)
    {
        var manned = this with { MorePoints = morePoints, SecondsFaster = secondsFaster };
        return WholeAt <= now ? manned : manned with { WholeAt = now + (WholeAt - now) * manned.RecoveryInterval / RecoveryInterval };
    }

    public CityState Damaged(long now) => this with { WholeAt = Math.Max(now, WholeAt) + RecoveryInterval };

    /// <summary>Returns the remaining wounds. They heal at a constant rate, like those of line-ups.</summary>
    public double WoundsAt(long now) => Wounds * Math.Clamp((HealedAt - now) / (double)Troop.HealingDuration, 0, 1);

    public CityState Wounded(long now, double loss) => this with
    {
        Wounds = 1 - (1 - WoundsAt(now)) * (1 - loss),
        HealedAt = now + Troop.HealingDuration,
    };

    /// <summary>If there is still a shield, the new one extends it.</summary>
    public CityState WithShield(long now, TimeSpan length)
    {
        long end = Math.Max(now, ShieldEnd) + (long)length.TotalMilliseconds;
        return this with { ShieldEnd = end, ShieldLength = end - now };
    }
}

/// <summary>The states of neighbours' cities that players have affected.</summary>
sealed class NeighboursCities
{
    public Dictionary<long, CityState> States { get; } = [];
}
