using Dizi;

namespace Client.Tests;

public class BoxTests
{
    [Theory]
    [InlineData(999, "999")]
    [InlineData(999.5, "999.5")]
    [InlineData(12030, "12K")]
    [InlineData(1260, "1.3K")]
    [InlineData(1999, "1.9K")]
    [InlineData(2.5e6, "2.5M")]
    [InlineData(1e12, "1000B")]
    public void An_amount_is_rounded_but_never_up_to_a_whole_number(double amount, string text) =>
        Assert.Equal(text, Dizi.UIStringUtils.ExchangeValue(amount));

    [Theory]
    [InlineData(0, true)]
    [InlineData(100, true)]
    [InlineData(101, false)]
    public void A_jump_that_needs_a_level_above_100_is_refused_with_a_reason(int level, bool isOpen) => WindowStage.Run(stage =>
    {
        bool jumped = ClientJumpMgr.I.CheckJump(new CJump { PlayerLevel = level, HintsDesc = "ui_toast_undone" });
        stage.Seconds(.4f);

        Assert.Equal((isOpen, !isOpen), (jumped, stage.IsShown("Root/BG/Text")));
    });

    [Fact]
    public void A_second_toast_gets_its_own_full_second() => WindowStage.Run(stage =>
    {
        UIHelper.UnopenTips();
        stage.Seconds(.8f);
        UIHelper.PopTips(new UIPopTipsData { content = "Second" });

        stage.Seconds(.8f);
        Assert.Equal("Second", stage.Text("Root/BG/Text"));
        stage.Seconds(.6f);
        Assert.False(stage.IsShown("Root/BG/Text"));
    });

    [Theory]
    [InlineData("Root/Button", "acted")]
    [InlineData("Root/Close", "dismissed")]
    public void A_message_box_runs_only_the_action_of_the_button_that_closed_it(string button, string expected) => WindowStage.Run(stage =>
    {
        List<string> calls = [];
        var box = stage.OpenWindow<UIMsgBoxs>(new UIMsgBoxsData
        {
            clickGoodBtnCallBack = () => calls.Add("acted"), cliclCallBack = () => calls.Add("dismissed"),
        });

        stage.Click(button);
        stage.Settle();

        Assert.Equal([expected], calls);
        Assert.False(box.IsShow);
    });

    [Fact]
    public void A_goods_box_shown_again_runs_only_the_new_callbacks() => WindowStage.Run(stage =>
    {
        List<string> calls = [];
        foreach (string title in new[] { "A", "B" })
        {
            stage.OpenWindow<UIGoodsTips>(new UIGoodsTipsData
            {
                topTitle = title, cliclCallBack = () => calls.Add($"{title}1"), clickGoodBtnCallBack = () => calls.Add($"{title}2"),
            });
            Assert.Equal(title, stage.Text("Title/Text"));
            stage.Click("Root/Button");
        }

        Assert.Equal(["A1", "A2", "B1", "B2"], calls);
    });

    [Fact]
    public void Tour_of_the_message_box() => WindowStage.Picture("shell-message", stage =>
    {
        stage.OpenWindow<UIMsgBoxs>(
            new UIMsgBoxsData { topTitle = "Supplies", content = "A cart is waiting at the gate.", goodsBtnTitle = "Let it in" });
        UIHelper.UnopenTips();
        stage.Seconds(.5f);
    });

    [Fact]
    public void Tour_of_the_goods_box() => WindowStage.Picture("shell-goods", stage =>
        stage.OpenWindow<UIGoodsTips>(new UIGoodsTipsData { topTitle = "A gift", goodsBtnTitle = "Take it" }));
}
