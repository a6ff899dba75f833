namespace LocalServer;

/// <summary>Fights wound line-ups, and cost them some of their soldiers. Wounds heal over time.</summary>
sealed class LineupHealthFeature
{
    /// <summary>Share of the losses who die in fights between people. All others are only wounded.</summary>
    public const double DeadShare = .2;

    /// <summary>In milliseconds: how often players are updated on the healing of line-ups that camp or hold a building.</summary>
    const long HealingNoticeInterval = 30_000;

    /// <summary>Applies the losses of a fight to a line-up: it is wounded, and some of its soldiers are lost.</summary>
    /// <param name="loss">Share of its strength that the line-up has lost.</param>
    /// <param name="isDeadly">True for fights between people. Monsters only wound.</param>
    public void ApplyLosses(Player player, Troop troop, double loss, long time, bool isDeadly = true)
    {
        if (isDeadly)
            troop.Soldiers = troop.Soldiers.ToDictionary(kind => kind.Key, kind => kind.Value - (long)(DeadShare * loss * kind.Value));

        troop.Wounds = 1 - (1 - troop.WoundsAt(time)) * (1 - loss);
        troop.HealedAt = time + Troop.HealingDuration;
        ScheduleHealingNotice(player, player.Lineups.All.IndexOf(troop), time);
        player.Raise(new LineupHealthChanged());
    }

    public void OnHealing(Player player, WoundsHeal healing)
    {
        player.Raise(new LineupHealthChanged());
        long now = player.NowMilliseconds;
        if (player.Lineups.All[healing.Lineup].HealedAt > now) ScheduleHealingNotice(player, healing.Lineup, now);
    }

    /// <summary>Schedules updates on how far the wounds have healed, because players decide by the power what to attack.</summary>
    static void ScheduleHealingNotice(Player player, int index, long time)
    {
        long next = Math.Min(time + Troop.HealingDuration / Troop.HealingSteps, player.Lineups.All[index].HealedAt);
        player.Schedule(new WoundsHeal(index), next);
    }

    /// <summary>
    /// Returns when players were last sent the strength of line-ups that camp or hold a building, in milliseconds. Wounds heal all the
    /// time, but clients don't need an update every second.
    /// </summary>
    /// <param name="change">When something else last changed there, in milliseconds.</param>
    public static long LastNoticeTime(long now, long change) => Math.Max(change, now / HealingNoticeInterval * HealingNoticeInterval);
}

/// <summary>A line-up was wounded, or some of its wounds have healed over time.</summary>
sealed record LineupHealthChanged : PlayerEvent;

/// <summary>Some of a line-up's wounds have healed, so it is time to update the player.</summary>
/// <param name="IsHalfTime">Only used in saves of earlier versions, which updated the player just twice.</param>
sealed record WoundsHeal(int Lineup, bool IsHalfTime = false) : PlayerEvent;
