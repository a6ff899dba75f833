/*
 * Tests the countdown after which a sleeping hero joins the player. It starts on request in the
 * second era, which is Era 1, gets shorter as stages are won, and ends in a reward that can be
 * claimed once. SleepingHero.UnlockTime holds the end in milliseconds, or 0 before the start, and
 * HoursLeft converts it for the assertions.
 */
namespace LocalServer.Tests;

public class SleepingHeroTests
{
    [Fact]
    public void The_sleeping_hero_wakes_after_two_days_or_sooner_for_won_stages()
    {
        var player = InSecondEra(stage: 17);
        Assert.Equal(0, player.LogIn().Got<HeroReminderInfoNtf>().Info.UnlockTime);

        player.Send(new UnlockHeroReminderReq());
        // At stage 17, 4 of the 48 hours are already taken off when the countdown starts.
        Assert.Equal(44, HoursLeft(player));
        player.Pass(3600);
        player.Send(new UnlockHeroReminderReq()); // a second request doesn't restart the time
        Assert.Equal(43, HoursLeft(player));

        player.Player.Progress.Stage = 21;
        // The stage is set first and the event raised afterwards, as winning stage 20 leads to
        // stage 21. This takes off 8 more hours: 43 - 8 = 35.
        player.Player.Raise(new StageWon(20));
        Assert.Equal(35, HoursLeft(player));
        player.AssertRefused(new HeroReminderGetAwardReq(), ErrCodeHeroReminderTimeWrong);

        // Exactly the remaining time passes while the server is down, so the reward must be
        // available at the very end of the countdown.
        player.Restart(35 * 3600);
        int heroes = player.Player.Heroes.All.Count();
        var answer = player.Ask(new HeroReminderGetAwardReq());
        Assert.Equal([1, 10], answer.rewards.Select(reward => reward.val));
        Assert.Equal(heroes + 1, player.Player.Heroes.All.Count());
        Assert.True(player.Got<HeroReminderInfoNtf>().Info.IsGeted);
        player.AssertRefused(new HeroReminderGetAwardReq(), ErrCodeHeroReminderAlredyGeted);
    }

    /// <summary>In the first era she is awake and hands out the tasks.</summary>
    [Fact]
    public void In_the_first_era_the_sleeping_hero_isnt_mentioned()
    {
        var player = TestPlayer.New();
        player.Player.Progress.Stage = 20;
        Assert.Empty(player.LogIn().Received.OfType<HeroReminderInfoNtf>());
        // The request has no effect in the first era, so UnlockTime keeps its 0.
        player.Send(new UnlockHeroReminderReq());
        Assert.Equal(0, player.Player.SleepingHero.UnlockTime);
    }

    [Fact]
    public void The_sleeping_hero_appears_with_the_second_era()
    {
        var player = TestPlayer.New();
        player.LogIn();

        player.Player.Progress.Era = 1;
        // Raising the event must be enough to inform the client, without another login.
        player.Player.Raise(new EraReached(1));

        Assert.False(player.Got<HeroReminderInfoNtf>().Info.IsGeted);
    }

    static double HoursLeft(TestPlayer player) => (player.Player.SleepingHero.UnlockTime - player.Player.NowMilliseconds) / 3_600_000.0;

    static TestPlayer InSecondEra(int stage)
    {
        var player = TestPlayer.New();
        (player.Player.Progress.Stage, player.Player.Progress.Era) = (stage, 1);
        return player;
    }
}
