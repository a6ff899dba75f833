namespace Testing;

public sealed class TimedChestTests
{
    const int SoldierChest = 5010001;
    const string Button = "Right_Buttom/ChestBtn", Open = "SoldierChest/BtnContent/OpenBtn";

    [Fact]
    public void The_main_screen_leads_to_chests_that_open_one_after_another() => Play.AtStage(12, game =>
    {
        Assert.False(game.IsShown(Button));
        game.Feature<AssetFeature>().Grant(game.Player, Amount.Item(SoldierChest, 2));
        game.Seconds(.5f);
        Tour.Add("timed-chests-button");
        Assert.Equal("2", game.Text($"{Button}/Text"));
        Assert.True(game.IsShown($"{Button}/bg"));

        game.Click(Button);
        game.Seconds(.5f);
        game.Click(Open);
        game.WaitFor<UIDrawCard>();

        Assert.Equal(1, game.Player.Assets[AssetType.Item, SoldierChest]);
        Assert.False(PlayerAssetsMgr.I.HasReadyChest);
    }, window: true);
}
