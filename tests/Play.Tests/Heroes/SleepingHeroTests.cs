namespace Testing;

/// <summary>The hero who sleeps beside the road from the second era on.</summary>
public sealed class SleepingHeroTests
{
    const string Sleeper = "HangBattle/BG/SkeletalTouchArea", Countdown = "SkeletalHeroLefeTime";

    [Fact]
    public void The_sleeping_hero_is_called_and_collected_after_waking_up() => Play.AtStage(21, game =>
    {
        game.Seconds(1);
        Tour.Add("sleeping-hero-beside-the-road");
        game.Click(Sleeper);
        game.WaitFor<UISpecialHeroAwake>();
        game.Click("Middle/StartAwakeButton");
        game.Seconds(.5f);
        Assert.Equal("36", game.Text("HourBg")); // Two days, reduced by the stages won.
        game.Click("Animation/Close");
        game.Seconds(1);
        Assert.True(game.IsShown(Countdown));

        game.Restart(48 * 3600);
        game.UntilHud();
        int heroes = game.Player.Heroes.All.Count();
        game.Click(Sleeper);
        game.WaitFor<UISpecialHeroAwake>();
        Assert.Equal("She's slept enough", game.Text("SpeedUpAwakeNode/Hint"));
        Tour.Add("sleeping-hero-awake");
        game.Click("SpeedUpAwakeButton");
        game.WaitFor<UIDrawCard>();
        Tour.Add("sleeping-hero-fetched");
        for (int taps = 0; PopupManager.I.AnyPopup && taps < 20; taps++)
        {
            game.Tap(new(Screen.Width / 2, Screen.Height * .9f));
            game.Seconds(1);
        }

        Assert.Equal(heroes + 1, game.Player.Heroes.All.Count());
        Assert.False(game.IsShown(Sleeper));
    }, window: true);

    /// <summary>At such a late stage, she is already awake.</summary>
    [Fact]
    public void The_sleeping_hero_is_welcomed_even_if_the_window_was_closed_before_the_answer() => Play.AtStage(60, game =>
    {
        game.CloseOffers();
        game.Click(Sleeper);
        game.WaitFor<UISpecialHeroAwake>();
        game.Click("Middle/StartAwakeButton");
        game.Seconds(1);

        game.Script.Delay<HeroReminderGetAwardAck>(1);
        game.Click("SpeedUpAwakeButton");
        game.Back();
        game.Within(1, () => PopupManager.I.FindPopup<UISpecialHeroAwake>() == null);

        game.WaitFor<UIDrawCard>();
    });
}
