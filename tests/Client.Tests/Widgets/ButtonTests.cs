using static Client.Tests.Goods;

namespace Client.Tests;

public class ButtonTests
{
    [Fact]
    public void A_click_that_comes_too_fast_is_refused_with_a_toast() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        var button = new BaseBtnWidget(stage.OpenTemplate(Parts).Child("Root/Plain"));
        button.SetClickOffsetTime(1000);
        button.SetBtnClickCallBack(() => clicks++);

        stage.Click("Root/Plain");
        stage.Click("Root/Plain");
        Assert.Equal(1, clicks);
        Assert.Equal("Not so fast, please", stage.Toast);

        stage.Seconds(1);
        stage.Click("Root/Plain");
        Assert.Equal(2, clicks);
    });

    [Fact]
    public void A_price_that_becomes_affordable_restores_the_buttons_action() => WindowStage.Run(stage =>
    {
        int bought = 0;
        var node = stage.OpenTemplate(Parts).Child("Root/Cost");
        var button = new BtnCostWidget(node);
        var label = node.Get<Text>("Layout/Text");
        var price = new VMData(Gold, 1500);
        var plain = label.Color;
        button.SetBtnClickCallBack(() => bought++);
        Own(Of("vm", Gold, 1000));

        Assert.False(button.SetData(price));
        stage.Click(node);
        Assert.Equal(0, bought);
        Assert.Equal("1.5K", label.Value);
        Assert.Equal(Theme.Color("bad"), label.Color);
        Assert.Equal("You don't have enough gold. Fallen enemies drop some.", stage.Toast);

        price.Count = 1000;
        Assert.True(button.SetData(price));
        stage.Seconds(1);
        stage.Click(node);
        Assert.Equal(1, bought);
        Assert.Equal("1K", label.Value);
        Assert.Equal(plain, label.Color);

        // Players who buy what was missing come back to the same window.
        button.SetData(new VMData(Gold, 1200));
        Assert.Equal(Theme.Color("bad"), label.Color);
        Own(Of("vm", Gold, 1200));
        Assert.Equal(plain, label.Color);
        stage.Seconds(1);
        stage.Click(node);
        Assert.Equal((2, plain), (bought, label.Color));
    });

    [Theory]
    [InlineData(.05f, 10, "click")]
    [InlineData(1, 1, "end 1")]
    [InlineData(1, 4, "more more more end 4")]
    public void Holding_the_upgrade_button_repeats_until_its_count_is_used_up(float seconds, int most, string expected) =>
        WindowStage.Run(stage =>
    {
        List<string> heard = [];
        stage.OpenTemplate(Parts).Get<BtnUpgrade>("Root/Upgrade")
            .InitData("Up", BtnColor.Yellow, () => heard.Add("click"), () => heard.Add("more"), count => heard.Add($"end {count}"), most);

        stage.Hold("Upgrade/Yellow", seconds);

        Assert.Equal(expected, string.Join(' ', heard));
    });

    [Fact]
    public void Tabs_report_their_number_and_only_one_shows_a_red_dot() => WindowStage.Run(stage =>
    {
        List<object> chosen = [];
        var tabs = new UITabWidget(stage.OpenTemplate(Parts).Child("Root"));
        tabs.SetClickCallBack(chosen.AddRange);
        tabs.SetData(["Hero", "Gear"], 2);
        tabs.SetRedData(1);
        tabs.SetRedData(2);

        stage.Click("tabs/tab1");
        stage.Frames(2);

        Assert.Equal([2, 1], chosen);
        Assert.Equal(("Hero", "Gear"), (stage.Text("tab1/On/Text"), stage.Text("tab2/Off/TextOff")));
        Assert.False(stage.IsShown("tab1/Red"));
        Assert.True(stage.IsShown("tab2/Red"));
    });

    [Fact]
    public void The_resource_bar_follows_the_players_resources_until_it_is_cleared() => WindowStage.Run(stage =>
    {
        var bar = new TopResourceWidget(stage.OpenTemplate(Parts).Child("TopResource"));
        bar.SetData(new VMData(Gold, 5));

        Own(Of("vm", Gold, 12_480));
        Assert.Equal("12.4K", stage.Text("Coin/Layout/Text"));

        bar.Clear();
        Own(Of("vm", Gold, 1));
        Assert.Equal("12.4K", stage.Text("Coin/Layout/Text"));
    });

    [Fact]
    public void A_countdown_ends_on_zero_and_calls_back_once() => WindowStage.Run(stage =>
    {
        int ends = 0;
        new TimeTextWidget(stage.OpenTemplate(Parts).Child("Root/Time")).SetData(GameTime.Time + 2500, null, _ => ends++);
        Assert.Equal("00:00:03", stage.Text("Root/Time/Text"));

        stage.Seconds(6);

        Assert.Equal(1, ends);
        Assert.Equal("00:00:00", stage.Text("Root/Time/Text"));
    });

    [Fact]
    public void A_counting_label_accepts_a_new_target_without_starting_over() => WindowStage.Run(stage =>
    {
        var label = stage.OpenTemplate(Parts).Get<Text>("Root/Time/Text");
        UIHelper.AddNum(label, 100, 200);
        stage.Seconds(.5f);

        UIHelper.AddNum(label, 0, 3000);
        Assert.InRange(int.Parse(label.Value), 120, 160);
        stage.Seconds(1);

        Assert.Equal("3K", label.Value);
    });

    [Theory]
    [InlineData(500, "Confirm", true)]
    [InlineData(500, "Cancel", false)]
    [InlineData(50, "Confirm", false)]
    public void The_question_about_spending_diamonds_is_answered_exactly_once(
        int owned, string caption, bool expected) => WindowStage.Run(stage =>
    {
        List<bool> answers = [];
        Own(Of("vm", Diamonds, owned));
        UIHelper.CostGoldToDo(answers.Add, 100);

        stage.Click(stage.WaitFor<UIMsgBox>().SceneObject.AllBelow<Text>()
            .First(label => label.Value == caption).SceneObject.FindAbove<ButtonScale>()!.SceneObject);
        stage.Settle();

        Assert.Equal([expected], answers);
    });

    [Theory]
    [InlineData(500, "Buy the pass?")]
    [InlineData(50, "This costs 100 diamonds, but you only have 50. Get more?")]
    public void A_purchase_is_only_offered_to_players_who_can_afford_it(int owned, string expected) => WindowStage.Run(stage =>
    {
        Own(Of("vm", Diamonds, owned));
        UIHelper.CostGoldToDo(_ => { }, 100, "Pass", "Buy the pass?");
        stage.WaitFor<UIMsgBox>();

        Assert.Equal(expected, stage.Text("TxtInfo"));
    });

    [Fact]
    public void Remembering_the_way_to_the_diamond_shop_doesnt_skip_the_question_before_spending() => WindowStage.Run(stage =>
    {
        Own(Of("vm", Diamonds, 50));
        UIHelper.CostGoldToDo(_ => { }, 100, openComfirmBtn: true);
        stage.Click("CheckBox");
        stage.Click("BtnGoldM1");
        stage.Settle();
        PopupManager.I.ClearAllDeepUI();

        Own(Of("vm", Diamonds, 500));
        UIHelper.CostGoldToDo(_ => Assert.Fail("Nobody has agreed."), 100, openComfirmBtn: true);

        stage.WaitFor<UIMsgBox>();
    });

    [Fact]
    public void A_task_of_an_unknown_type_is_reported_and_one_of_a_closed_event_shows_a_toast() => WindowStage.Run(stage =>
    {
        TaskUtils.GoTo(210);
        Assert.Contains("210", Assert.Single(Stage.TakeErrors()));

        TaskUtils.GoTo(706);
        Assert.Equal("This event isn't open right now", stage.Toast);
    });
}
