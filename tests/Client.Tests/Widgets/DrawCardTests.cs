using DeepUI;
using Logic;
using Public;
using UI;
using static Client.Tests.Widgets.Goods;

namespace Client.Tests.Widgets;

public class DrawCardTests
{
    static bool IsOpen => PopupManager.I.FindPopup<UIDrawCard>() != null;

    [Fact]
    public void A_tap_settles_a_flying_card_and_only_the_next_goes_on() => WindowStage.Run(stage =>
    {
        UIHelper.ShowReward(Items(3));
        var popup = stage.WaitFor<UIDrawCard>();
        stage.Until(() => stage.IsShown("Card/Icon"));
        var first = popup.GetReward();

        stage.Tap(stage.PlaceOf("Click"));
        stage.Frames(2);
        Assert.Equal((first, "2", true), (popup.GetReward(), stage.Text("ChestCard/ChestNum"), stage.IsShown("Card/Info")));
        var rest = stage.PlaceOf("Card/Icon");

        stage.Click("Click");
        stage.Seconds(1);
        Assert.Equal(("1", rest), (stage.Text("ChestCard/ChestNum"), stage.PlaceOf("Card/Icon")));
    });

    [Fact]
    public void The_cards_turn_up_one_by_one_and_five_seconds_later_the_window_closes() => WindowStage.Run(stage =>
    {
        int closed = 0;
        UIHelper.ShowReward(Items(7), hideCallBack: () => closed++);
        stage.WaitFor<UIDrawCard>();
        while (!stage.IsShown("Reward")) stage.Click("Click");

        stage.Seconds(1);
        Assert.Equal((4, false), (stage.All("Card/Cell").Length, stage.IsShown("Exitbtn")));
        stage.Click("Click");
        stage.Seconds(4.5f);
        Assert.Equal((7, "OK (1)"), (stage.All("Card/Cell").Length, stage.Text("Exitbtn/UniformText/txt1")));
        stage.Seconds(1.5f);
        Assert.Equal((1, false), (closed, IsOpen));
    });

    [Theory]
    [InlineData(25, false)]
    [InlineData(26, true)]
    public void More_than_twenty_five_rewards_stand_in_a_list(int count, bool listed) => WindowStage.Run(stage =>
    {
        Summary(stage, count, again: null);

        Assert.Equal((listed, !listed, true), (stage.IsShown("RewardMore"), stage.IsShown("Reward/Grid"), stage.IsShown("Exitbtn")));
    });

    [Theory]
    [InlineData(3, true)]
    [InlineData(2, false)]
    public void Again_is_offered_to_who_has_the_items(int owned, bool offered) => WindowStage.Run(stage =>
    {
        Own(Of("item", 1001, owned));
        Summary(stage, 2, new() { itemData = new(1001, 3), count = 3 });

        Assert.Equal(offered, stage.IsShown("AgainBtn"));
    });

    [Fact]
    public void Again_stops_the_countdown_and_its_result_is_listed_without_a_tap() => WindowStage.Run(stage =>
    {
        bool asked = false;
        Own(Of("vm", Diamonds, 300));
        Summary(stage, 2, new() { vmData = new(Diamonds, 300), count = 1, clickCallBack = () => asked = true });

        stage.Click("AgainBtn");
        stage.Seconds(6);
        Assert.Equal((true, true), (asked, IsOpen));

        UIHelper.ShowReward(Items(4));
        stage.Seconds(1);
        Assert.Equal((4, true), (stage.All("Card/Cell").Length, stage.IsShown("Exitbtn")));
    });

    [Theory]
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

    static void Summary(WindowStage stage, int count, DrawCardBtnData? again)
    {
        stage.OpenPanel<UIDrawCard>(new UIDrawCardData { rewardData = Items(count), drawCardBtnData = again }).JumpShow();
        stage.Seconds(.6f);
    }
}
