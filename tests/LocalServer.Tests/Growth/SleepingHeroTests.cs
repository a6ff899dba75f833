namespace LocalServer.Tests;

public class SleepingHeroTests
{
    [Fact]
    public void She_wakes_after_two_days_and_sooner_for_stages()
    {
        var player = AtStage(17);
        Assert.Equal(0, player.LogIn().Got<HeroReminderInfoNtf>().Info.UnlockTime);

        player.Send(new UnlockHeroReminderReq());
        Assert.Equal(44, HoursLeft(player));
        player.Pass(3600);
        player.Send(new UnlockHeroReminderReq()); // a second call wakes nobody later
        Assert.Equal(43, HoursLeft(player));

        player.Player.Progress.Stage = 21;
        player.Player.Raise(new StageWon(20));
        Assert.Equal(35, HoursLeft(player));
        player.IsRefused(new HeroReminderGetAwardReq(), ErrCodeHeroReminderTimeWrong);

        player.Restart(35 * 3600);
        int heroes = player.Player.Heroes.All.Count();
        var answer = player.Ask<HeroReminderGetAwardAck>(new HeroReminderGetAwardReq());
        Assert.Equal([1, 10], answer.rewards.Select(reward => reward.val));
        Assert.Equal(heroes + 1, player.Player.Heroes.All.Count());
        Assert.True(player.Got<HeroReminderInfoNtf>().Info.IsGeted);
        player.IsRefused(new HeroReminderGetAwardReq(), ErrCodeHeroReminderAlredyGeted);
    }

    [Fact]
    public void Before_her_stage_nobody_hears_of_her()
    {
        var player = AtStage(13);
        Assert.Empty(player.LogIn().Received.OfType<HeroReminderInfoNtf>());
        player.Send(new UnlockHeroReminderReq());
        Assert.Equal(0, player.Player.SleepingHero.UnlockTime);
    }

    static double HoursLeft(TestPlayer player) => (player.Player.SleepingHero.UnlockTime - player.Player.NowMilliseconds) / 3_600_000.0;

    static TestPlayer AtStage(int stage)
    {
        var player = TestPlayer.New();
        player.Player.Progress.Stage = stage;
        return player;
    }
}
