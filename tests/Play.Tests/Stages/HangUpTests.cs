using Dizi.Game.Sprite;
using Dizi.UI;
using static Testing.LevelScreen;

namespace Testing;

public sealed class HangUpTests
{
    const string Button = "BattleIn/HangUp", Count = "HangUp/level_num", Bubble = "HangUp/sp_tips_di_click", Banner = "Level/Auto_bg";
    const string Chat = "UIMainChatMsg/Root/ChatButton";
    const int RunsPerDay = 20;

    [Fact]
    public void Automatic_fights_unlock_after_stage_twenty_and_play_the_remaining_runs_to_their_reward() => Run(20, (level, game) =>
    {
        GamePlayerPrefs.SetByRole(UILevel.AutoHangUpPrefKey, -1);
        game.Player.FightsToday.AutoFights = RunsPerDay - 2;
        level.With(Unbeatable).Open().Fight();
        game.Seconds(1.5f);
        Assert.False(game.IsShown(Button));
        game.Within(90, () => game.IsShown("Root/Win"));
        game.Feature<TechFeature>().SetLevels(game.Player, (type, castle) => type == Cfg.TechType.Castle ? 12 : castle);
        level.FollowGuide("Button_return");
        game.Within(60, () =>
        {
            game.Back();
            game.Seconds(3); // Announcements appear when nothing has blocked them for a second or two.
            return game.IsShown("Chatpers") && !DeepUI.PopupManager.I.AnyPopup && !UIGuid.HaveWakeGuid();
        });

        // The banner of the next stage appears a moment later, and nothing can be clicked meanwhile.
        game.Seconds(1.5f);
        long gold = game.Player.Assets.Gold;
        level.Open().Fight();
        game.Seconds(1.5f);
        Assert.False(game.IsShown(Banner));
        Assert.Equal(0, GamePlayerPrefs.GetIntByRole(UILevel.AutoHangUpPrefKey, -1)); // The next fight won't start automatically either.
        game.Click(Button);
        game.Within(1, () => game.IsShown(Banner));
        game.Within(90, () => game.IsShown("Button_next/time") && game.Text("Button_next/time") == "(2s)");
        Tour.Add("hang-up-countdown");
        game.Within(90, () => game.IsShown("Root/Win") && game.Player.Progress.Stage == 23);
        game.Seconds(5);

        // All runs are used up, but the total of their rewards must still be shown.
        game.Click("GroupButton/Button_next");
        game.Within(2, () => game.IsShown(Start));
        game.Click("Root/ReturnButton");
        game.Within(2, IsOpen<UIHangUpReward>);
        game.Seconds(1);
        Tour.Add("hang-up-reward");

        Assert.Equal(game.Player.Assets.Gold - gold, ShownGold());
        game.Click("BG/GetBtn");
        game.DismissNews();
        level.OpenAndSkipAdvice().Fight();
        game.Click(Button);
        game.Seconds(.5f);
        Tour.Add("hang-up-used-up");
        Assert.Equal("20/20", game.Text(Count));
        Assert.True(game.IsShown(Bubble));
        Assert.False(game.IsShown($"{Bubble}/button"));
    }, window: true);

    [Fact]
    public void Automatic_fights_continue_with_the_next_stage_until_turned_off() => Run(21, (level, game) =>
    {
        level.With(Unbeatable).Open().Fight();
        game.Click("BattleIn/HangUp");
        Assert.True(game.IsShown("Level/Auto_bg"));

        game.Within(90, () => game.Recorder.All<AdventureStageStartReq>().Length == 2);
        Assert.Equal(("Stage 22", "1/20"), (game.Text("Level/LevelText"), game.Text("HangUp/level_num")));

        game.Click("BattleIn/HangUp");
        game.Within(90, () => Battle.IsFightDone);
        game.Seconds(15);
        Assert.Equal(2, game.Recorder.All<AdventureStageStartReq>().Length);
    });

    [Fact]
    public void The_last_stage_of_a_road_ends_in_its_own_land_and_the_next_fight_is_in_another() => Run(40, (level, game) =>
    {
        level.With(Unbeatable).OpenAndSkipAdvice().Fight();
        game.Click(Button);
        game.Within(90, () => Battle.IsFightDone);
        game.Seconds(.5f);
        Assert.Equal(41, game.Player.Progress.Stage);
        Assert.Equal(8, ShownLand);
        Assert.False(game.IsShown(Chat));

        game.Within(3, () => game.IsShown("Root/Win"));
        Assert.Equal(8, ShownLand);

        game.Within(20, () => Battle.IsFighting);
        Assert.Equal(9, ShownLand);
    });

    [Fact]
    public void The_victory_at_the_last_stage_ends_the_automatic_run() => Run(60, (level, game) =>
    {
        level.Open().Fight();
        game.Click(Button);
        Battle.FightEnd(SpriteCampEnum.CAMP_SELF);
        game.Seconds(15);

        Assert.True(game.IsShown("Root/Win"));
        Assert.Equal((61, 1), (game.Player.Progress.Stage, Starts(game)));
    });

    [Fact]
    public void An_automatic_run_continues_after_a_defeat_but_stops_after_three() => Run(21, (level, game) =>
    {
        game.Player.Progress.LostInARow = 1;
        level.With([Archer]).Open().Fight();
        game.Click(Button);
        game.Within(60, () => game.IsShown("Button_ok/time") && game.Text("Button_ok/time") == "(2s)");
        Tour.Add("hang-up-lost");

        game.Within(60, () => Starts(game) == 2 && game.IsShown("Root/Lose"));
        game.Seconds(5);
        Assert.Equal(2, Starts(game));

        // No enemy has fallen, so there is no total to show.
        level.CloseLossWindow();
        game.Seconds(1);
        Assert.False(IsOpen<UIHangUpReward>());

        level.OpenAndSkipAdvice().Fight();
        game.Click(Button);
        game.Seconds(.5f);
        Tour.Add("hang-up-rests");
        Assert.Equal(
            ("2/20", Skeln.Localization.LocalizationMgr.Get("Autoplay_Rest_Tips")), (game.Text(Count), game.Text($"{Bubble}/txt")));
    }, window: true);

    [Fact]
    public void A_run_lost_at_its_first_stage_also_shows_its_total() => Run(21, (level, game) =>
    {
        level.With(Unbeatable).Open().Fight();
        game.Click(Button);
        game.Within(60, () => Dizi.Game.Data.CurrencyGameData.I.levelGold > 0);
        Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
        game.Within(10, () => game.IsShown("Root/Lose"));
        game.Seconds(2);

        level.CloseLossWindow();
        game.Within(3, () => IsOpen<UIHangUpReward>());
    });

    /// <summary>Lost fights only pay up to a daily limit.</summary>
    [Fact]
    public void The_total_of_a_run_includes_only_what_its_lost_fights_paid() => Run(21, (level, game) =>
    {
        var loot = Dizi.Game.Data.CurrencyGameData.I;
        loot.LoseBattleTotalGold = (long)Dizi.GameLevelMgr.I.GetDailyFightFailedGetGoldLimit() - 100;
        game.Player.FightsToday.LostFightGold = loot.LoseBattleTotalGold;
        long gold = game.Player.Assets.Gold;
        level.With(Unbeatable).Open().Fight();
        game.Click(Button);
        for (int lost = 0; lost < 2; lost++)
        {
            game.Within(60, () => Battle.IsFighting && loot.levelGold > 100);
            Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
        }

        game.Within(10, () => game.IsShown("Root/Lose"));
        game.Seconds(1);
        level.CloseLossWindow();
        game.Within(3, IsOpen<UIHangUpReward>);

        Assert.Equal((100, 100), (game.Player.Assets.Gold - gold, ShownGold()));
    });

    [Fact]
    public void Giving_up_shows_only_the_earnings_of_the_finished_fights_of_this_run() => Run(21, (level, game) =>
    {
        // After the run is turned on and off again, this fight doesn't belong to it.
        level.With(Unbeatable).Open().Fight();
        game.Click(Button);
        game.Click(Button);
        game.Within(90, () => game.IsShown("GroupButton/Button_next"));
        game.Click("GroupButton/Button_next");
        long gold = game.Player.Assets.Gold;

        game.Within(2, () => game.IsShown(Start));
        level.Fight();
        game.Click(Button);
        game.Within(90, () => Starts(game) == 3 && Dizi.Game.Data.CurrencyGameData.I.levelGold > 0);
        game.Back();
        game.Click("Pause/Quit");
        game.Within(2, IsOpen<UIHangUpReward>);

        Assert.Equal(game.Player.Assets.Gold - gold, ShownGold());
    });

    [Fact]
    public void An_automatic_run_ignores_the_guide_and_stops_where_the_castle_level_is_too_low() => Run(30, (level, game) =>
    {
        level.With(Unbeatable).Open().Fight();
        game.Click(Button);
        Cfg.H.CH<Cfg.G.CLevel>.I(31)!.MainCityLevel = 30;

        game.Within(90, UIGuid.HaveWakeGuid);
        game.Within(4, IsOpen<UILevelLimit>);
        Assert.False(UIGuid.HaveWakeGuid());

        game.Back();
        game.Click("Root/ReturnButton");
        game.Within(2, IsOpen<UIHangUpReward>);
    });

    [Fact]
    public void When_the_automatic_fights_expire_they_stop_and_the_bubble_leads_to_the_shop() => Run(21, (level, game) =>
    {
        level.With([Shield + 12]).Open().Fight();
        game.Player.Send(
            new AdventureAutoFightNtf { autoFight = new() { MaxTimes = 5, LeftTimes = 5, ExpireTime = Logic.GameTime.Time + 4000 } });
        game.Click(Button);
        game.Seconds(1.2f);
        Tour.Add("hang-up-running");
        Assert.EndsWith("02", game.Text("HangUp/time_di"));

        game.Within(4, () => !game.IsShown(Banner));
        game.Click(Button);
        game.Seconds(.5f);
        Tour.Add("hang-up-expired");
        game.Tap(new(Screen.Width * .5f, Screen.Height * .4f));
        Assert.False(game.IsShown(Bubble) || game.IsShown(Banner));

        game.Click(Button);
        game.Click($"{Bubble}/button");
        Assert.False(game.IsShown(Bubble));
        Assert.Equal(Skeln.Localization.LocalizationMgr.Get("Common_not_open_yet"), game.Toast);
    }, window: true);

    static int Starts(PlayDriver game) => game.Recorder.All<AdventureStageStartReq>().Length;

    static long ShownGold() =>
        ((UIHangUpRewardData)DeepUI.PopupManager.I.FindPopup<UIHangUpReward>()!.Data!).rewards.Single(reward =>
            reward.ID == Cfg.CfgConst.GoldId).val;
}
