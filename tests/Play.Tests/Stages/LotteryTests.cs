using Dizi.UI;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Testing;

public sealed class LotteryTests
{
    [Fact]
    public void The_free_lucky_card_must_be_taken_and_no_other_can_be_bought_while_it_is_pending() => Play.AtStage(7, game =>
    {
        int closed = 0;
        game.Grant([Amount.Diamonds(10_000)]);
        OpenLuckyDraw(game, () => closed++);
        long diamonds = CurrencyGameData.I.ResDiamond;

        game.Back();
        game.Tap(new Vector2(5, 5));
        Assert.True(WndMgr.IsUIShow<UILotteryPopNew>());

        game.Script.Delay<RandomSoliderGetLuckAck>(2);
        game.Click("Card2/Button");
        game.Seconds(1.2f);
        game.Click("Soldier_icon/Card1/Button");
        game.Within(2, () => !game.IsShown("Soldier_icon/Card2"));
        game.Back();

        Assert.Equal([1], game.Player.Draws.Picked);
        Assert.Equal((diamonds, 2), (CurrencyGameData.I.ResDiamond, closed));
        Assert.False(WndMgr.IsUIShow<UILotteryPopNew>());
    });

    /// <summary>Otherwise the card would open over the fight, and its soldier would disappear there.</summary>
    [Fact]
    public void No_fight_starts_during_a_draw() => LevelScreen.Run(4, (level, game) =>
    {
        level.With(LevelScreen.Strong).WithGold(10_000).OpenAndSkipAdvice();
        game.Script.Delay<RandomSoliderAck>(2);

        game.Click(LevelScreen.Draw);
        game.Seconds(.7f);
        game.Tap(game.PositionOf(LevelScreen.Start));
        game.Seconds(.5f);
        Assert.False(LevelScreen.Battle.IsInBattle);

        level.DismissDrawnCard();
        game.Seconds(2);
        level.Fight();
    });

    [Fact]
    public void A_player_who_has_left_the_board_is_still_shown_the_drawn_soldier() => LevelScreen.Run(4, (level, game) =>
    {
        level.With(LevelScreen.Strong).WithGold(10_000).OpenAndSkipAdvice();
        game.Script.Delay<RandomSoliderAck>(1.5);

        game.Click(LevelScreen.Draw);
        game.Click("UILevel(Clone)/Root/ReturnButton");

        game.WaitFor<UIGetRewardList>();
    });

    /// <summary>The next card moves to the place of the free one, and the confirmation before spending diamonds is turned off.</summary>
    [Fact]
    public void A_double_click_on_the_free_card_does_not_buy_the_next() => Play.AtStage(7, game =>
    {
        MaskGameData.I.SecondConfirm[(int)OpenSecondEnum.Gold] = true;
        game.Grant([Amount.Diamonds(10_000)]);
        OpenLuckyDraw(game);
        var place = game.PositionOf("Soldier_icon/Card1") - new Vector2(0, .06f * Screen.Height);

        game.Tap(place);
        game.Within(.3f, () => !game.IsShown("Soldier_icon/Card1"));
        game.Tap(place);
        game.Seconds(.6f);
        Assert.Equal([0], game.Player.Draws.Picked);

        game.Tap(place);
        game.Within(1, () => game.Player.Draws.Picked is [0, 1]);
    });

    /// <summary>The next card would cost diamonds, so the draw ends, and the chosen soldier is on the board.</summary>
    [Fact]
    public void A_free_pick_whose_answer_was_lost_counts_as_taken() => LevelScreen.Run(7, (level, game) =>
    {
        level.With([LevelScreen.Shield]);
        OpenLuckyDraw(game);
        game.Script.Drop<BattleFormationNtf>();
        game.Script.Drop<RandomSoliderGetLuckAck>();
        game.Click("Card2/Button");
        game.Within(2, () => game.Player.Draws.Picked is [1]);
        Assert.NotEqual(game.Player.Camp.Cells, ShownCells());

        game.ResumeWithoutConnection();

        game.Within(5, () => !WndMgr.IsUIShow<UILotteryPopNew>());
        Assert.Equal(game.Player.Camp.Cells, ShownCells());

        static IEnumerable<long> ShownCells() => Dizi.Game.Data.FormationGameData.I.GetFormation().Select(cell => cell.id);
    });

    /// <summary>The answer to the draw only arrives after the board has shown the soldier.</summary>
    [Fact]
    public void Leaving_after_buying_another_lucky_card_still_puts_its_soldier_on_the_board() => LevelScreen.Run(7, (level, game) =>
    {
        MaskGameData.I.SecondConfirm[(int)OpenSecondEnum.Gold] = true;
        game.Grant([Amount.Diamonds(10_000)]);
        game.Player.Draws.Count = HeroGameData.I.GoldNumCha = 0; // The choice of pools is still locked.
        level.With([LevelScreen.Shield]).OpenAndSkipAdvice();
        game.Player.Draws.Luck = HeroGameData.I.LuckyValue = (int)CH<CR8Config>.I(530)!.Val;
        game.Click(LevelScreen.Draw);
        game.Seconds(2);
        game.Click("Soldier_icon/Card1/Button");
        game.Seconds(1);

        game.Script.Delay<RandomSoliderGetLuckAck>(1.5);
        game.Click("Soldier_icon/Card2/Button");
        game.Seconds(.5f);
        game.Back();
        game.Seconds(4);

        Assert.Equal([0, 1], game.Player.Draws.Picked);
        Assert.Equal(level.Cells, LevelScreen.ShownCells);
    });

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 5)] // By then, the card has been turned.
    [InlineData(.5, 0)]
    public void A_double_click_pays_for_one_draw_and_closes_nothing(double answerDelay, int pause) => LevelScreen.Run(4, (level, game) =>
    {
        level.Open();
        var button = game.PositionOf(LevelScreen.Draw);
        int draws = game.Player.Draws.Count;
        game.Tap(button);
        game.Tap(button);
        game.Seconds(1);
        Assert.Equal(draws + 1, game.Player.Draws.Count);

        if (answerDelay > 0) game.Script.Delay<RandomSoliderAck>(answerDelay);
        var again = game.PositionOf("Have_Card/Button_Yellow");
        game.Tap(again);
        game.Frames(pause);
        game.Tap(again);
        game.Seconds(1);

        Assert.Equal(draws + 2, game.Player.Draws.Count);
    });

    [Fact]
    public void Quick_clicks_turn_one_card_and_draw_the_next() => LevelScreen.Run(4, (level, game) =>
    {
        game.Grant([Amount.Gold(10_000)]);
        level.Open();
        int draws = game.Player.Draws.Count;
        long soldiers = Soldiers();
        game.Click(LevelScreen.Draw);
        game.Within(1, () => game.IsShown("Have_Card/Button_Yellow"));
        Assert.DoesNotContain("four-star", game.Text("Have_Card/Goal"));

        var again = game.PositionOf("Have_Card/Button_Yellow");
        for (int click = 0; click < 6; click++)
        {
            Assert.Equal(draws + 1 + click / 2, game.Player.Draws.Count);
            game.Tap(again);
            game.Seconds(.1f);
        }

        game.Seconds(.5f);

        // Three clicks per second don't count as double clicks.
        for (int click = 0; click < 4; click++)
        {
            game.Tap(again);
            game.Seconds(.3f);
        }

        level.DismissDrawnCard();

        Assert.Equal((draws + 8, soldiers + 8), (game.Player.Draws.Count, Soldiers()));
        game.Within(3, () => level.Cells.SequenceEqual(LevelScreen.ShownCells));

        long Soldiers() => level.Cells.Count(unit => unit > 0) + level.Cards.Values.Sum();
    });

    [Fact]
    public void After_thirty_draws_the_player_chooses_among_pools() => LevelScreen.Run(14, (level, game) =>
    {
        var draws = game.Player.Draws;
        draws.Count = HeroGameData.I.GoldNumCha = 29;
        draws.Luck = HeroGameData.I.LuckyValue = 0;
        game.Grant([Amount.Gold(10_000)]);
        level.With([LevelScreen.Shield]).OpenAfterLoss();
        game.Within(3, () => LevelScreen.GuideTarget != null);
        game.Back();
        game.Click(LevelScreen.Draw);
        level.DismissDrawnCard();
        game.Seconds(.5f);
        Assert.Equal("Better draws are open: choose from four", game.Text("DrawCard/Tip/Text"));

        game.Click(LevelScreen.Draw);
        game.Seconds(1);
        Assert.Equal(
            ("Common", "40.0%", "70"), (game.Text("Normal_text"), game.Text("Normal_text/Normal_Num"), game.Text("Card_Pool/Button/Text")));
        Tour.Add("lottery-pools");

        game.Drag("Card_Pool/ScrollView", new Vector2(-300, 0));
        game.Seconds(1);
        Assert.Equal(("Excellent", "10.0%", "140"), (
            game.Text("Normal_text"), game.Text("Normal_text/Normal_Num"), game.Text("Card_Pool/Button/Text")));

        // The second click of a double click hits the button that would put the card away unseen.
        long gold = game.Player.Assets.Gold;
        var draw = game.PositionOf("Card_Pool/Button") - new Vector2(.07f * Screen.Height, 0);
        game.Tap(draw);
        game.Within(1, () => game.IsShown("Have_Card"));
        game.Tap(draw);
        game.Seconds(1);
        Assert.Equal(gold - 140, game.Player.Assets.Gold);
        Assert.Equal(34, draws.Count);
        Assert.Equal(5, draws.Luck);
        Assert.Equal(34, HeroGameData.I.GoldNumCha);
        Assert.Equal("+4", game.Text("Lucky_Value/Lucky_Text"));
        Assert.Equal($"{4 * (20 + 34 / 2)}", game.Text("Button_Yellow/Text_Red"));
        Assert.Contains("four-star", game.Text("Have_Card/Goal"));
    }, window: true);

    /// <summary>The press starts on a button that the first card hides, and continues after that.</summary>
    [Fact]
    public void A_held_button_draws_until_the_gold_is_spent_or_the_luck_bar_is_full() => LevelScreen.Run(14, (level, game) =>
    {
        var draws = game.Player.Draws;
        draws.Count = HeroGameData.I.GoldNumCha = 30;
        draws.Luck = HeroGameData.I.LuckyValue = 0;

        // The player already has better soldiers of all kinds, so none of the cards is announced as new.
        level.With([.. TableSet.Current.DrawKinds(14).Card1.Select(card => card + 8L)]).WithGold(600).Open();
        game.Click(LevelScreen.Draw);
        game.Seconds(1);
        game.Hold("Card_Pool/Button", 5);
        game.Seconds(1);

        Assert.True(draws.Count > 36);
        Assert.InRange(game.Player.Assets.Gold, 0, HeroGameData.I.GetCurrDrawCost(2) - 1);
        Assert.True(game.IsShown("Have_Card/Button_Yellow"));

        int before = draws.Count;
        level.WithGold(10_000);
        draws.Luck = HeroGameData.I.LuckyValue = (int)TableSet.Current.FullLuck - 3;
        game.Hold("Have_Card/Button_Yellow", 5);
        Assert.Equal(before + 4, draws.Count);
        Assert.True(game.IsShown("Have_Card/Button_Lucky"));
    });

    /// <summary>The player leaves the board before the answer arrives, and has no gold for another draw.</summary>
    [Fact]
    public void A_lucky_offer_that_wasnt_seen_waits_behind_the_draw_button() => LevelScreen.Run(7, (level, game) =>
    {
        game.Player.Draws.Count = HeroGameData.I.GoldNumCha = 0; // The choice of pools is still locked.
        level.Open();
        game.Player.Draws.Luck = HeroGameData.I.LuckyValue = (int)CH<CR8Config>.I(530)!.Val;
        game.Script.Delay<RandomSoliderAck>(.5);
        game.Click(LevelScreen.Draw);
        game.Back();
        game.Seconds(1);
        Assert.True(game.Player.Draws.IsChoosing);

        game.Feature<AssetFeature>().Pay(game.Player, Amount.Gold(game.Player.Assets.Gold));
        level.Open();
        game.Click(LevelScreen.Draw);
        game.Click("Soldier_icon/Card1/Button");
        game.Seconds(1);
        Assert.Empty(game.Player.Draws.Picked); // The cards were still being dealt.

        game.Click("Soldier_icon/Card1/Button");
        game.Within(2, () => game.Player.Draws.Picked is [0]);
    });

    [Fact]
    public void Tour_of_the_lottery() => Play.AtStage(7, game =>
    {
        OpenLuckyDraw(game);
        Tour.Add("lottery-lucky");

        WndMgr.Show<UILotteryPopNew>(
            new UILotteryPopNew.CreateData { CardPoolType = 1, AddLuckyValue = 2, SoldierList = [new() { ID = 107003, val = 1 }] });
        game.Seconds(1.2f);
        Assert.Equal(("+2", "x2"), (game.Text("Lucky_Value/Lucky_Text"), game.Text("Lucky_Value/Number")));
        Tour.Add("lottery-card");
    }, window: true);

    static void OpenLuckyDraw(PlayDriver game, Action? closed = null)
    {
        game.Player.Draws.Luck = HeroGameData.I.LuckyValue = (int)CH<CR8Config>.I(530)!.Val;
        HeroGameData.I.RandomSoliderReq(1);
        game.Within(2, () => game.Player.Draws.IsChoosing);
        WndMgr.Show<UILotteryPopNew>(
            new UILotteryPopNew.CreateData { CardPoolType = 1, SoldierList = game.Player.Draws.PendingOffer, CallbackClose = closed });
        game.Seconds(1);
    }
}
