using Skeln.Map;

namespace Testing;

/// <summary>Tests the profiles of other players, and what can be done there.</summary>
public sealed class PeopleTests
{
    [Fact]
    public void A_profile_shows_only_the_player_it_was_opened_for() => Play.AtStage(22, game =>
    {
        var neighbours = game.Feature<NeighbourFeature>().All;
        foreach (var neighbour in new[] { neighbours[10], neighbours[20] })
        {
            PopupManager.I.ShowLayer<UIOtherPlayerData>(new UIOtherPlayerIdData { PlayerID = neighbour.Id });
            game.Within(2, () => PopupManager.I.FindPopup<UIOtherPlayerData>()?.IsShow == true);
            Assert.All(game.All("Content/Info/Name"), name => Assert.Equal(neighbour.Name, name.Get<Text>().Value));

            game.Within(2, () => game.IsShown("Content/Info/Name"));
            Assert.Equal(neighbour.Name, game.Text("Content/Info/Name"));
            game.Back();
            game.Seconds(1);
        }
    });

    [Fact]
    public void Tapping_the_players_own_portrait_on_the_map_opens_their_own_profile() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);
        game.Tap(MapMgr.MapCamera!.WorldToScreen(LPlayer.I.GetMainCityPosition()).XY);
        game.Within(5, () => WndMgr.IsUIShow<UIPlayerSelfCity>());
        game.Seconds(1);

        game.Click("Info/HeadIcon/Head_q5");
        game.Within(5, () => PopupManager.I.IsOnTop<UIPlayerMain>());
    });

    [Fact]
    public void A_friend_request_is_confirmed_as_sent() => Play.AtStage(22, game =>
    {
        PopupManager.I.ShowLayer<UIOtherPlayerData>(new UIOtherPlayerIdData { PlayerID = NeighbourFeature.FirstId + 3 });
        game.Within(3, () => game.IsShown("Content/Info/Name"));
        game.Seconds(1);

        game.Click("Content/Buttom/AddBtn");

        game.Within(1, () => FloatTips.UIInstance.CurrentText is { Length: > 0 });
        Assert.True(game.Node("Content/Buttom/AddBtn").Get<Image>().Grey);
    });

    [Fact]
    public void The_player_search_marks_people_with_a_pending_friend_request() => Play.AtStage(22, game =>
    {
        const long other = NeighbourFeature.FirstId + 3;
        game.Player.Send(new cspb.FriendNewApplyNtf { apply = new() { summary = new() { playerId = other, head = new() } } });
        PopupManager.I.ShowPanel<UISearchFriend>();
        game.Seconds(1);

        game.Type("Root/Input", $"{other}");
        game.Click("Root/SearchBtn");

        game.Within(3, () => game.Node("Root/ScrollView").AllBelow<UISearchFriendItem>().Any());
        Assert.Equal("Has asked you", game.Node("Root/ScrollView").AllBelow<UISearchFriendItem>().Single().mcheckText.Value);
        LFriend.I.AddFriend(other);
        Assert.Equal(LocalizationMgr.Get("CONTACTS_AskedTip"), game.Toast);
    });

    [Fact]
    public void A_letter_can_be_written_from_a_profile() => Play.AtStage(22, game =>
    {
        PopupManager.I.ShowLayer<UIOtherPlayerData>(new UIOtherPlayerIdData { PlayerID = NeighbourFeature.FirstId + 3 });
        game.Within(3, () => game.IsShown("Content/Info/Name"));
        game.Seconds(1);

        game.Click("Content/Buttom/SendBtn");

        game.Within(1, () => PopupManager.I.FindPopup<UIWriteMail>() is { IsShow: true });
    });

    [Fact]
    public void The_players_own_details_include_fights_since_the_login() => Play.AtStage(6, game =>
    {
        game.Player.Battles.Won += 5;

        PopupManager.I.ShowPanel<UIPlayerInfo_Q5>();

        game.Within(3, () => game.IsShown("BattlesWon/Num") && game.Text("BattlesWon/Num") == $"{game.Player.Battles.Won}");
    });

    [Fact]
    public void Tour_of_another_player() => Play.AtStage(22, game =>
    {
        var neighbours = game.Feature<NeighbourFeature>().All;
        Show(neighbours.First(neighbour => neighbour.Number > 250 && neighbour.Alliance != null).Id);
        Tour.Add("other-player");
        game.Click("Info/SystemInfoBtn");
        game.Seconds(1);
        Tour.Add("other-player-details");
        game.Click("Title/CloseBtn");
        game.Seconds(1);
        game.Click("Content/ReturnBtn");
        game.Seconds(1);

        Show(neighbours.First(neighbour => neighbour.Number > 100 && neighbour.Alliance == null).Id);
        Tour.Add("other-player-alone");
        game.Click("Content/ReturnBtn");
        game.Seconds(1);

        game.Script.Change<UnifyPlayerInfosAck>(answer =>
        {
            var info = answer.infos[0];
            info.head!.name = "WWWWWWWWWWWWWWWW";
            info.unionName = "MMMMMMMMMMMMMMMM";
            info.unionNickName = "WWWW";
        });
        Show(neighbours.First(neighbour => neighbour.Number > 260 && neighbour.Alliance != null).Id);
        Tour.Add("other-player-long-names");
        game.Click("Info/SystemInfoBtn");
        game.Seconds(1);
        Tour.Add("other-player-long-details");

        void Show(long id)
        {
            PopupManager.I.ShowLayer<UIOtherPlayerData>(new UIOtherPlayerIdData { PlayerID = id });
            game.Seconds(1.5f);
        }
    }, window: true);
}
