namespace Testing;

/// <summary>The idle chest on the chapter screen, which also fills while the game is closed.</summary>
public sealed class IdleRewardTests
{
    const string Chest = "HookBoxNode/BuildingTouch", Bubble = "Building/Gif_tips", Gold = "content/Coin/Count";

    [Fact]
    public void An_hour_away_pays_the_hourly_rate_once() => Play.AtStage(8, game =>
    {
        Assert.False(game.IsShown(Bubble));
        game.Restart(secondsAway: 3602);
        game.UntilHud();
        game.Within(2, () => game.IsShown(Bubble));
        long before = game.Player.Assets.Gold;

        game.Click(Chest);
        game.Seconds(.6f);
        long shown = long.Parse(game.Text(Gold));
        long rate = long.Parse(game.Text("content/Coin/Rate").Replace("/h", ""));
        Assert.InRange(shown, rate, rate + 2);
        Tour.Add("idle-reward");

        game.Keys("Enter");
        game.Within(2, () => PopupManager.I.IsOnTop<UIGetRewardList>());
        Assert.InRange(game.Player.Assets.Gold - before, shown, shown + 1);

        game.Restart(secondsAway: 60);
        game.UntilHud();
        game.Seconds(1.5f);
        Assert.False(game.IsShown(Bubble));
    }, window: true);

    [Fact]
    public void After_the_last_stage_the_supplies_still_show_their_hourly_rate() => Play.AtStage(62, game =>
    {
        const int supplies = 2001;
        TaskUtils.GoTo(supplies);
        game.Within(3, () => WndMgr.IsUIShow<UIFakeWarReward>());
        game.Seconds(.6f);

        Tour.Add("idle-reward-past-the-end");
        Assert.Matches("^[0-9,]+/h$", game.Text("content/Coin/Rate"));
    }, window: true);

    [Fact]
    public void Collapsed_tips_stay_collapsed() => Play.AtStage(8, game =>
    {
        foreach (bool isShown in (bool[])[true, false])
        {
            game.Click(Chest);
            game.Seconds(.6f);
            Assert.Equal(isShown, game.IsShown("Root/RewardTips"));
            if (isShown) game.Click("Title/InfoBtn");
            game.Click("Title/Close");
            game.Seconds(.6f);
        }
    });

    [Fact]
    public void The_window_refreshes_while_it_is_open_and_reports_how_it_was_closed() => Play.AtStage(8, game =>
    {
        List<bool> closes = [];
        WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData { closeCallBack = closes.Add });
        game.Seconds(21);
        game.Click("Title/Close");
        game.Seconds(21);

        Assert.Equal([false], closes);
        Assert.Equal(2, game.Recorder.All<AutoCollectOpenReq>().Length);
        Assert.Empty(game.Recorder.All<AutoCollectGetReq>());
    });

    [Fact]
    public void The_rewards_of_auto_play_show_each_soldier_and_call_back_once() => Play.AtStage(12, game =>
    {
        int closes = 0;
        List<TypIDVal> rewards =
            [new() { typ = "vm", ID = CfgConst.GoldId, val = 1200 }, new() { typ = "formasoldier", ID = 102003, val = 2 }];
        PopupManager.I.ShowPanel<UIHangUpReward>(new UIHangUpRewardData { rewards = rewards, callBack = () => closes++ });
        game.Seconds(.6f);
        Assert.Equal(3, game.Node("Rewards/Grid").Children.Count);
        Tour.Add("idle-auto-play");

        game.Click("BG/GetBtn");
        game.Seconds(1);

        Assert.Equal(1, closes);
    }, window: true);
}
