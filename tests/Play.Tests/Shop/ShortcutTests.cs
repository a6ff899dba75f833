namespace Testing;

public sealed class ShortcutTests
{
    const string Sale = "GiftList/FlashSale", Gifts = "GiftList/IceBreak";

    [Fact]
    public void In_the_city_the_gift_shortcuts_alternate_until_they_are_expanded() => Play.AtStage(45, game =>
    {
        game.Resize(1080, 1920);
        game.Click("Menu/Skill");
        game.Seconds(2);
        Assert.Equal((false, true), Shown());
        Tour.Add("shortcuts-folded");
        game.Seconds(6);
        Assert.Equal((true, false), Shown());

        // A refresh starts with the first shortcut again, and keeps the others.
        UIMainPopup.I!.SetIceBtnShow();
        Assert.Equal((false, true), Shown());

        game.Click("GiftUnfold");
        game.Seconds(.5f);
        Assert.Equal((true, true), Shown());
        Tour.Add("shortcuts-unfolded");
        game.Click("GiftFold");
        Assert.Equal((false, true), Shown());

        game.Reshape(1920, 1080);
        game.Seconds(1);
        Assert.Equal((true, true), Shown());
        Assert.False(game.IsShown("GiftFold"));
        Tour.Add("shortcuts-wide");

        (bool, bool) Shown() => (game.IsShown(Sale), game.IsShown(Gifts));
    }, window: true);
}
