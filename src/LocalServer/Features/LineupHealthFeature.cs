namespace LocalServer;

/// <summary>Fights wound line-ups, and cost some of their soldiers. Wounds heal by themselves.</summary>
sealed class LineupHealthFeature
{
    /// <summary>The share of the fallen who die in fights between people; all others are wounded.</summary>
    public const double DeadShare = .2;

    /// <summary>In milliseconds: how often others hear how far the line-ups in a building have healed.</summary>
    const long HealingTold = 30_000;

    /// <summary>Takes its losses from a line-up: it is wounded, and some of its soldiers don't come back.</summary>
    /// <param name="loss">The lost share of its strength.</param>
    /// <param name="isDeadly">True between people. Monsters only wound.</param>
    public void Suffer(Player player, Troop troop, double loss, long time, bool isDeadly = true)
    {
        if (isDeadly)
            troop.Soldiers = troop.Soldiers.ToDictionary(kind => kind.Key, kind => kind.Value - (long)(DeadShare * loss * kind.Value));

        troop.Wounds = 1 - (1 - troop.WoundsAt(time)) * (1 - loss);
        troop.HealedAt = time + Troop.HealingTime;
        WatchHealing(player, player.Lineups.All.IndexOf(troop), time);
        player.Raise(new LineupHealthChanged());
    }

    public void OnHealing(Player player, WoundsHeal healing)
    {
        player.Raise(new LineupHealthChanged());
        long now = player.NowMilliseconds;
        if (player.Lineups.All[healing.Lineup].HealedAt > now) WatchHealing(player, healing.Lineup, now);
    }

    /// <summary>Tells the player now and then how far the wounds have healed, since he decides by the power what to attack.</summary>
    static void WatchHealing(Player player, int index, long time)
    {
        long next = Math.Min(time + Troop.HealingTime / Troop.HealingSteps, player.Lineups.All[index].HealedAt);
        player.Schedule(new WoundsHeal(index), next);
    }

    /// <summary>
    /// When players were last told how strong those in a building are: wounds heal all the time there, which nobody needs to hear every
    /// second.
    /// </summary>
    /// <param name="change">When something else has changed there, in milliseconds.</param>
    public static long LastToldAt(long now, long change) => Math.Max(change, now / HealingTold * HealingTold);
}

/// <summary>A line-up was hurt, or has recovered a little.</summary>
sealed record LineupHealthChanged : PlayerEvent;

/// <summary>Some of a line-up's wounds have healed: time to tell the player.</summary>
/// <param name="IsHalfTime">Stands in earlier games, which looked at the wounded only twice.</param>
sealed record WoundsHeal(int Lineup, bool IsHalfTime = false) : PlayerEvent;
