namespace Testing;

/// <summary>Tests the rankings, with the neighbours of the local server.</summary>
public sealed class RankingTests
{
    const string OwnRow = "Personal/Buttom", Rows = "Personal/Grid/Canvas/ScrollView/Content";

    [Fact]
    public void A_tap_on_the_players_own_row_scrolls_to_their_rank_however_far_down() => Play.AtStage(4, game =>
    {
        Open(game);
        Assert.InRange(OwnRank(game), 201, 301);

        game.Click($"{OwnRow}/BG");

        game.Within(3, () => game.Node(Rows).AllBelow<Text>().Any(text => text.Value == game.Text($"{OwnRow}/Item/RankText")));
    });

    [Fact]
    public void A_player_who_gained_power_ranks_higher_when_the_window_reopens() => Play.AtStage(22, game =>
    {
        Open(game);
        int before = OwnRank(game);
        game.Back();
        game.Seconds(1);

        game.Grant(Amount.Hero(1005011));
        Open(game);

        Assert.True(OwnRank(game) < before);
    });

    [Fact]
    public void Escape_closes_the_hint_before_the_ranking() => Play.AtStage(22, game =>
    {
        game.JoinAlliance();
        PopupManager.I.ShowLayer<UIRanking>(new UIRankingData { rankType = cspb.RankType.RankTypeUnionWarPoint });
        game.Seconds(1.5f);
        game.Click("Content/Title/Tip");

        game.Back();
        game.Seconds(1);
        Assert.False(game.IsShown("Root/TipContent"));
        Assert.True(PopupManager.I.IsOnTop<UIRanking>());

        game.Back();
        game.Seconds(1);
        Assert.False(PopupManager.I.IsOnTop<UIRanking>());
    });

    [Fact]
    public void Tour_of_the_rankings() => Play.AtStage(22, game =>
    {
        game.Click("RankBtn/Button");
        game.Seconds(1.5f);
        Tour.Add("ranking-power");
        foreach (var (tab, name) in new[] { (1, "alliances"), (3, "stages") })
        {
            game.Click($"Tab/tabs/tab{tab}");
            game.Seconds(1);
            Assert.True(game.IsShown($"{OwnRow}/Item/Head_q5"));
            Tour.Add($"ranking-{name}");
        }

        game.Click($"{OwnRow}/BG");
        game.Seconds(1);
        Tour.Add("ranking-own");
    }, window: true);

    static void Open(PlayDriver game)
    {
        PopupManager.I.ShowLayer<UIRanking>();
        game.Seconds(1.5f);
    }

    static int OwnRank(PlayDriver game) => int.Parse(game.Text($"{OwnRow}/Item/RankText"));
}
