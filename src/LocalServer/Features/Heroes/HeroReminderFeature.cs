namespace LocalServer;

/// <summary>
/// A hero who sleeps beside the road. The hero wakes up two days after being called by the player. Winning certain stages shortens this by
/// some hours each.
/// </summary>
sealed class HeroReminderFeature(TableSet tables, AssetFeature assets)
{
    const int AwardRow = 1105;

    static readonly TimeSpan sleepDuration = TimeSpan.FromHours(48);

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (HasAppeared(player)) Notify(player);
    }

    /// <summary>The hero appears in the second era.</summary>
    public void OnEra(Player player, EraReached _)
    {
        if (HasAppeared(player)) Notify(player);
    }

    public void OnStageWon(Player player, StageWon won)
    {
        var sleep = player.SleepingHero;
        if (sleep is { UnlockTime: > 0, IsGeted: false })
            sleep.UnlockTime -= TimeSavedBy(stage => stage == won.Stage);
        if (HasAppeared(player)) Notify(player);
    }

    public UnlockHeroReminderAck Call(Player player, UnlockHeroReminderReq request)
    {
        var sleep = player.SleepingHero;
        if (HasAppeared(player) && sleep.UnlockTime < 1)
        {
            long saved = TimeSavedBy(stage => stage < player.Progress.Stage);
            sleep.UnlockTime = player.NowMilliseconds + (long)sleepDuration.TotalMilliseconds - saved;
        }

        Notify(player);
        return new() { Info = sleep.Copy() };
    }

    public HeroReminderGetAwardAck ClaimAward(Player player, HeroReminderGetAwardReq request)
    {
        var sleep = player.SleepingHero;
        if (sleep.IsGeted) return ErrCodeHeroReminderAlredyGeted;
        if (sleep.UnlockTime < 1 || player.NowMilliseconds < sleep.UnlockTime) return ErrCodeHeroReminderTimeWrong;

        sleep.IsGeted = true;
        var rewards = assets.Grant(player, [.. tables.Get<CR8Config>(AwardRow).Quintuple]);
        Notify(player);
        return new() { rewards = [.. rewards] };
    }

    /// <summary>
    /// Whether the sleeping hero has appeared. In the first era, the hero stands beside the road and hands out the tasks instead.
    /// </summary>
    static bool HasAppeared(Player player) => player.Progress.Era > 0 || player.SleepingHero.UnlockTime > 0;

    static void Notify(Player player) => player.Send(new HeroReminderInfoNtf { Info = player.SleepingHero.Copy() });

    /// <summary>Returns how much earlier the hero wakes up thanks to these stages, in milliseconds.</summary>
    long TimeSavedBy(Predicate<int> isCounted)
    {
        // Each row contains a stage and the hours that it saves.
        var hours = tables.All<CHeroReminder>().Where(row => isCounted(row.Parameter1)).Sum(row => row.Parameter2);
        return (long)TimeSpan.FromHours(hours).TotalMilliseconds;
    }
}

static class SleepingHeroSection
{
    extension(Player player)
    {
        public HeroReminder SleepingHero => player.Section<HeroReminder>();
    }
}
