namespace Testing;

public sealed class TimedChestTests
{
    const int SoldierChest = 5010001;
    const string Button = "Right_Buttom/ChestBtn", Open = "SoldierChest/BtnContent/OpenBtn";

    [Fact]
    public void The_main_screen_leads_to_chests_that_open_one_after_another() => Play.AtStage(12, game =>
    {
        Assert.False(game.IsShown(Button));
        game.Grant(Amount.Item(SoldierChest, 2));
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

    [Fact]
    public void A_chest_of_a_late_stage_contains_the_soldiers_it_shows_and_better_ones_than_a_draw() => Play.AtStage(45, game =>
    {
        game.CloseOffers();
        game.Click(Button);
        game.Click("SoldierChest/Title/InfoBtn");
        int shown = int.Parse(game.Text("ItemList(Clone)/Item/Item/Quality/Lv/num/text"));
        game.Back();
        game.Click(Open);
        game.WaitFor<UIDrawCard>();

        var cards = ((UIDrawCardData)PopupManager.I.FindPopup<UIDrawCard>()!.Data!).rewardData;
        Assert.All(cards, card => Assert.Equal(shown, LevelOf(card.ID)));
        Assert.True(shown > TableSet.Current.DrawKinds(45).Card1.Max(LevelOf));

        static int LevelOf(int army) => CH<CArmy>.I(army)!.Quality;
    });

    /// <summary>The next chest is free in half an hour, and costs gold until then.</summary>
    [Fact]
    public void A_second_press_before_the_answer_buys_no_further_chest() => Play.AtStage(12, game =>
    {
        var assets = game.Feature<AssetFeature>();
        assets.Grant(game.Player, [Amount.Item(SoldierChest, 3), Amount.Gold(1_000_000)]);
        game.Click(Button);
        game.Script.Delay<TreasureBoxOpenAck>(2);
        game.Click(Open);
        game.Seconds(.6f);
        game.Click(Open);
        game.Back(); // The content of the first one is shown even after leaving.
        game.WaitFor<UIDrawCard>();

        Assert.Equal(2, game.Player.Assets[AssetType.Item, SoldierChest]);
    });
}
