using DeepUI;
using Render;
using Skeln.Map;

namespace Testing;

/// <summary>What windows show where the screen has room beside them.</summary>
public sealed class WideWindowTests
{
    [Fact]
    public void Who_stands_in_a_ranking_shows_beside_it_and_the_map_behind_both() => Play.AtStage(24, game =>
    {
        game.Resize(1920, 1080);
        HeroTests.CloseOffers(game);
        game.Click("Menu/World");
        game.Within(15, () => RMapEntityManager.I.GetOwnerCity() != null && !game.IsShown("CloudEffect(Clone)"));
        PopupManager.I.ShowLayer<UIRanking>();
        game.Seconds(2);
        Tour.Add("wide-ranking");

        game.Click("Personal/Top/1");
        game.WaitFor<UIOtherPlayerData>();
        game.Seconds(1);
        Tour.Add("wide-ranking-place");

        Assert.True(PopupManager.I.FindPopup<UIRanking>()!.IsActive);
        Assert.True(MapMgr.MapCamera!.Enabled);
    }, window: true, life: Life.New);

    [Fact]
    public void Events_stand_in_a_list_beside_their_page() => Play.AtStage(24, game =>
    {
        game.Resize(1080, 1920);
        HeroTests.CloseOffers(game);
        UIActivityMain.Open(null);
        game.WaitFor<UIActivityMain>();
        game.Seconds(1);
        Assert.True(game.IsShown("Content/Tab/Tab/View"));

        game.Resize(1920, 1080);
        game.Seconds(1);
        Assert.False(game.IsShown("Content/Tab/Tab/View"));
        game.Click(game.All("List/View/Content/Item(Clone)")[^1]);
        game.Seconds(1);
        Tour.Add("wide-events");
        Assert.True(game.IsShown("Pages/UIActivityCalendar"));

        game.Resize(1080, 1920);
        game.Seconds(1);
        Assert.False(game.IsShown("Root/List"));
        Assert.True(game.IsShown("Pages/UIActivityCalendar"));
    }, window: true, life: Life.New);
}
