using static Client.Tests.Goods;

namespace Client.Tests;

public class DrawCardTests
{
    const int Lamplighter = 1005001;

    static bool IsOpen => PopupManager.I.IsOnTop<UIDrawCard>();

    [Fact]
    public void A_tap_lands_a_flying_card_and_only_the_next_one_continues() => WindowStage.Run(stage =>
    {
        UIHelper.ShowReward(Items(3));
        var popup = stage.WaitFor<UIDrawCard>();
        stage.Until(() => stage.IsShown("Card/Icon"));
        var first = popup.GetReward();

        stage.Tap(stage.PositionOf("Click"));
        stage.Frames(2);
        Assert.Equal(first, popup.GetReward());
        Assert.Equal("2", stage.Text("ChestCard/ChestNum"));
        Assert.True(stage.IsShown("Card/SkillCard"));
        var rest = stage.PositionOf("Card/Icon");

        stage.Click("Click");
        stage.Seconds(1);
        Assert.Equal(("1", rest), (stage.Text("ChestCard/ChestNum"), stage.PositionOf("Card/Icon")));
    });

    [Fact]
    public void The_cards_turn_over_one_by_one_and_the_window_closes_five_seconds_later() => WindowStage.Run(stage =>
    {
        int closed = 0;
        UIHelper.ShowReward(Items(7), hideCallBack: () => closed++);
        stage.WaitFor<UIDrawCard>();
        while (!stage.IsShown("Reward")) stage.Click("Click");

        stage.Seconds(1);
        Assert.Equal(4, stage.All("Card/Cell").Length);
        Assert.False(stage.IsShown("Exitbtn1"));
        stage.Click("Click");
        stage.Seconds(4.5f);
        Assert.Equal((7, "OK (1)"), (stage.All("Card/Cell").Length, stage.Text("Exitbtn1/UniformText/txt1")));
        stage.Seconds(1.5f);
        Assert.Equal(1, closed);
        Assert.False(IsOpen);
    });

    [Fact]
    public void The_countdown_to_close_pauses_while_another_window_is_on_top() => WindowStage.Run(stage =>
    {
        Summary(stage, 3, again: null);
        stage.OpenPanel<UIPlaces>();
        stage.Seconds(8);

        stage.Back();
        stage.Seconds(2);
        Assert.True(IsOpen);
        stage.Seconds(4);
        Assert.False(IsOpen);
    });

    [Fact]
    public void Escape_closes_the_chest_even_before_its_last_card() => WindowStage.Run(stage =>
    {
        UIHelper.ShowReward(Items(3));
        stage.WaitFor<UIDrawCard>();
        stage.Until(() => stage.IsShown("Card/Icon"));

        stage.Back();
        stage.Until(() => !IsOpen);
    });

    [Theory]
    [InlineData(25, false)]
    [InlineData(26, true)]
    public void More_than_twenty_five_rewards_are_shown_as_a_list(int count, bool listed) => WindowStage.Run(stage =>
    {
        Summary(stage, count, again: null);

        Assert.Equal(listed, stage.IsShown("RewardMore"));
        Assert.Equal(!listed, stage.IsShown("Reward/Grid"));
        Assert.True(stage.IsShown("Exitbtn1"));
    });

    [Theory]
    [InlineData(3, true)]
    [InlineData(2, false)]
    public void Drawing_again_is_only_offered_to_players_who_have_the_items(int owned, bool offered) => WindowStage.Run(stage =>
    {
        Own(Of("item", 1001, owned));
        Summary(stage, 2, new() { itemData = new(1001, 3), count = 3 });

        Assert.Equal((offered, offered, !offered), (stage.IsShown("AgainBtn"), stage.IsShown("Exitbtn"), stage.IsShown("Exitbtn1")));
    });

    [Fact]
    public void Drawing_again_stops_the_countdown_and_lists_the_result_without_a_tap() => WindowStage.Run(stage =>
    {
        bool asked = false;
        Own(Of("vm", Diamonds, 300));
        DrawCardBtnData again = new() { vmData = new(Diamonds, 300), count = 1, clickCallBack = () => asked = true };
        Summary(stage, 2, again);
        stage.Point("AgainBtn");

        // A click that was meant to dismiss the cards hits the new button before the player has seen its price, so it must not count.
        Summary(stage, 2, again);
        stage.Click("AgainBtn");
        Assert.False(asked);
        stage.Seconds(1);
        stage.Click("AgainBtn");
        stage.Seconds(6);
        Assert.True(asked);
        Assert.True(IsOpen);

        UIHelper.ShowReward(Items(4));
        stage.Seconds(1);
        Assert.Equal(4, stage.All("Card/Cell").Length);
        Assert.True(stage.IsShown("Exitbtn1"));
    });

    [Fact]
    public void A_card_stays_until_the_chest_gives_the_next_one_which_starts_face_down() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIDrawCard>(new UIDrawCardData { rewardData = [Of("formasoldier", Archer), Of("vm", Gold, 500)] });
        stage.Seconds(1);

        stage.Tap(stage.PositionOf("Click"));
        Assert.True(stage.IsShown("HeroCard"));
        stage.Until(() => !stage.IsShown("HeroCard"));
        Assert.True(stage.IsShown("Card_add"));
        Assert.False(stage.IsShown("ChestCard"));

        stage.Seconds(1);
        Assert.False(stage.IsShown("Card_add"));
        Assert.Equal("Gold", stage.Text("GoldCard/Name"));
    });

    [Theory]
    [InlineData(2, 21, false, "2 5 8 11 14 17 20 23", "Upgrade")] // at most seven steps
    [InlineData(3, 5, false, "3 4 5 6 7 8", null)]
    [InlineData(9, 1, true, "9 10", "Unlock")]
    public void The_items_of_a_skill_fill_its_bar(int before, int gain, bool isNew, string counts, string? line) => WindowStage.Run(stage =>
    {
        DrawSkillItems(before, gain, isNew);
        List<string> seen = [];
        stage.Until(() => stage.IsShown("SkillCard"));
        for (int frame = 0; frame < 90; frame++, stage.Frames()) seen.Add(stage.Text("Bar/Text"));

        Assert.Equal(counts.Split(' ').Select(count => $"{count}/10"), seen.Distinct());
        Assert.Equal(line, ((string[])["Upgrade", "Unlock"]).SingleOrDefault(name => stage.IsShown(name)));
        Assert.Equal("Lv.3", stage.Text("SkillCard/Level"));
    });

    [Fact]
    public void Every_chest_type_has_a_closed_and_an_open_picture() => WindowStage.Run(stage =>
    {
        for (int chest = 1; chest <= 11; chest++)
        {
            stage.OpenPanel<UIDrawCard>(new UIDrawCardData { rewardData = [Of("vm", Gold, 500)], boxType = chest });
            var texts = stage.WaitFor<UIDrawCard>().SceneObject.AllBelow<Text>(inactive: true);
            Assert.DoesNotContain(texts, text => text.SceneObject.Name == "MissingId");
            PopupManager.I.ClosePopup<UIDrawCard>();
            stage.Seconds(1);
        }
    });

    [Fact]
    public void Tour_of_the_skill_bar() => WindowStage.Picture("draw-card-skill", stage =>
    {
        DrawSkillItems(before: 4, gain: 8, isNew: false);
        stage.Seconds(3);
    });

    [Fact]
    public void The_name_of_a_hero_is_shown_below_the_card() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIDrawCard>(new UIDrawCardData { rewardData = [Of("hero_reward", Lamplighter), .. Items(1)] });
        stage.Until(() => stage.IsShown("Card/HeroCard"));

        Assert.Equal("The lamplighter", stage.Text("Card/HeroCard/Name"));
    });

    [Theory]
    [InlineData("hero_reward", Lamplighter, 1)]
    [InlineData("item", 1003, 2)]
    [InlineData("vm", Gold, 12_345)]
    [InlineData("formasoldier", 102003, 1)]
    public void Tour_of_the_cards(string type, int id, int count) => WindowStage.Picture($"draw-card-{type}", stage =>
    {
        Own(Of("vm", Gold, 20_000));
        stage.OpenPanel<UIDrawCard>(new UIDrawCardData { rewardData = [Of(type, id, count), .. Items(4)], boxType = id % 5 });
        stage.Seconds(2);
    });

    [Theory]
    [InlineData(7)]
    [InlineData(40)]
    public void Tour_of_the_summary(int count) => WindowStage.Picture($"draw-summary-{count}", stage =>
    {
        Own(Of("vm", Diamonds, 5000));
        Summary(stage, count, new() { vmData = new(Diamonds, 2700), count = 10 });
    });

    /// <summary>The skill has level 3 and needs ten items for the next one.</summary>
    static void DrawSkillItems(int before, int gain, bool isNew)
    {
        TableSet.Current = TestTables.Shipped(new CR8Skill { Id = 1, UpgradeCost = [new() { Typ = "item", Id = GoldPack, Val = 10 }] });
        SkillGameData.I.InitSkillCostMap();
        SkillGameData.I.UpdateSkillLevel(new Technology { type = 11, cfgID = 1, level = 3 })!.IsNew = isNew;
        Own(Of("item", GoldPack, before + gain));
        UIHelper.ShowReward([Of("item", GoldPack, gain)], typeIndex: 8);
    }

    static void Summary(WindowStage stage, int count, DrawCardBtnData? again)
    {
        stage.OpenPanel<UIDrawCard>(new UIDrawCardData { rewardData = Items(count), drawCardBtnData = again }).JumpShow();
        stage.Seconds(.4f);
    }
}
