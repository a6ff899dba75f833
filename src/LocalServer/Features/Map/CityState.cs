using Game.Config;

namespace LocalServer;

/// <summary>What attacks and shields have made of a city. Times are milliseconds; one that is over means nothing.</summary>
sealed record CityState
{
    /// <summary>What heroes at the gates add to the walls.</summary>
    public int MorePoints { get; init; }

    /// <summary>How many seconds sooner each point of the walls is back, thanks to the same heroes.</summary>
    public int SecondsFaster { get; init; }

    public long ShieldEnd { get; init; }

    /// <summary>The time from when the shield was put up or made longer until its end.</summary>
    public long ShieldLength { get; init; }

    /// <summary>When the walls have all their points back, one after another.</summary>
    public long WholeAt { get; init; }

    /// <summary>The time until which no new shield can be put up.</summary>
    public long NoShieldUntil { get; init; }

    /// <summary>The end of a fight that the city has lost already. Until then the map shows neither its damage nor its shield.</summary>
    public long FallsAt { get; init; }

    /// <summary>
    /// The share of their strength that a neighbour's people lost when they held out last. A player's line-ups remember their own.
    /// </summary>
    public double Wounds { get; init; }

    /// <summary>When a neighbour's people have all their strength back.</summary>
    public long HealedAt { get; init; }

    public int FullArmor => (int)MetaConfig.CastleDurabilityValue + MorePoints;

    long Recovery => 1000 * ((long)MetaConfig.CastleDurabilityRecoverTime - SecondsFaster);

    public bool HasShield(long now) => ShieldEnd > now;

    public int ArmorAt(long now)
    {
        double missing = Math.Max(0, WholeAt - now) / (double)Recovery;
        return Math.Max(0, FullArmor - (int)Math.Ceiling(missing));
    }

    /// <summary>What all see of its walls.</summary>
    public int ShownArmorAt(long now) => Math.Min(FullArmor, ArmorAt(now) + (now < FallsAt ? 1 : 0));

    /// <summary>
    /// What the map's record tells of the walls. There a city burns that has fewer points than every city has by itself, so what heroes add
    /// is left out.
    /// </summary>
    public int ArmorOnMap(long now) => Math.Max(0, ShownArmorAt(now) - MorePoints);

    /// <summary>Whether all see a shield over it.</summary>
    public bool ShowsShield(long now) => HasShield(now) && now >= FallsAt;

    /// <summary>Writes the walls into the public record of their owner.</summary>
    public void Describe(UnifyPlayerInfo info, long now)
    {
        info.cityArmor = ShownArmorAt(now);
        info.maxCityArmor = FullArmor;
        info.cityArmorDur = (int)(Recovery / 1000);
        info.cityArmorRecoverTs = WholeAt > now ? WholeAt : 0;
    }

    /// <summary>Other heroes stand at the gates. As many points are missing as before, which only come back faster or slower.</summary>
    public CityState Manned(long now, int morePoints, int secondsFaster)
    {
        var manned = this with { MorePoints = morePoints, SecondsFaster = secondsFaster };
        return WholeAt <= now ? manned : manned with { WholeAt = now + (WholeAt - now) * manned.Recovery / Recovery };
    }

    public CityState Damaged(long now) => this with { WholeAt = Math.Max(now, WholeAt) + Recovery };

    /// <summary>What is left of the wounds, which heal evenly, as those of line-ups do.</summary>
    public double WoundsAt(long now) => Wounds * Math.Clamp((HealedAt - now) / (double)Troop.HealingTime, 0, 1);

    public CityState Wounded(long now, double loss) => this with
    {
        Wounds = 1 - (1 - WoundsAt(now)) * (1 - loss),
        HealedAt = now + Troop.HealingTime,
    };

    /// <summary>A new shield makes the one that is left longer.</summary>
    public CityState Shielded(long now, TimeSpan length)
    {
        long end = Math.Max(now, ShieldEnd) + (long)length.TotalMilliseconds;
        return this with { ShieldEnd = end, ShieldLength = end - now };
    }
}

/// <summary>The neighbours' cities that players have touched.</summary>
sealed class NeighboursCities
{
    public Dictionary<long, CityState> States { get; } = [];
}
