namespace Testing;

public sealed class EraPackTests
{
    [Fact]
    public void An_era_pack_is_bought_from_the_main_screen_and_disappears_from_the_shop() => Play.AtStage(45, game =>
    {
        const int cheapest = 122001;
        game.Click("Menu/Skill");
        game.Click("Right_Top/EraGift");
        game.WaitFor<UIEraGift>();
        game.Seconds(1);
        Tour.Add("era-packs");
        game.Click("SBarTab/Content/0");
        game.Seconds(.5f);
        string name = game.Text("Name/Text");
        Tour.Add("era-packs-first");

        game.Click("Root/Content/Camp(Clone)/Buy");
        game.WaitFor<StoreSheet>();
        game.Click("Buttons/TakeBtn");
        game.WaitFor<UIGetRewardList>();
        game.Seconds(1);
        Tour.Add("era-pack-bought");
        PopupManager.I.ClosePopup<UIGetRewardList>();
        game.Seconds(1);

        Assert.Contains(cheapest, game.Player.Eras.Reached[1].claimed);
        game.Click("SBarTab/Content/0");
        game.Seconds(.5f);
        Tour.Add("era-packs-after");
        Assert.NotEqual(name, game.Text("Name/Text"));
    }, window: true);
}
