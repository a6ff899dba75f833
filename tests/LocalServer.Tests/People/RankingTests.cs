using System.Text.Json;

namespace LocalServer.Tests;

public class RankingTests
{
    [Fact]
    public void The_requested_ranking_pages_list_everyone_exactly_once()
    {
        var player = TestPlayer.New();
        player.Another().LogIn();

        RankItem[] all = [.. new[] { 0, 300, 400 }.SelectMany(index => Ask(player, RankTypePower, index).rankList)];

        Assert.Equal(Enumerable.Range(1, 302), all.Select(entry => entry.place));
        Assert.Equal(302, all.DistinctBy(entry => entry.ID).Count());
        Assert.Equal(all.OrderByDescending(entry => entry.score), all);
        Assert.Equal(200, Ask(player, RankTypePower).rankList.Count);
        Assert.Empty(Ask(player, RankTypePower, 500).rankList);
        Assert.Equal(200, Ask(player, RankTypePower, int.MinValue).rankList.Count);
    }

    [Theory]
    [InlineData(RankTypePower)]
    [InlineData(RankTypeStage)]
    public void Progress_improves_the_players_rank(RankType type)
    {
        var player = TestPlayer.New();
        int before = Ask(player, type).selfRank.place;

        player.Player.Progress.Stage = 30;
        player.Grant(Amount.Hero(1005011));
        var now = Ask(player, type);

        Assert.True(now.selfRank.place < before);
        Assert.Equal(Ask(player.Another().LogIn(), type).rankList.Find(entry => entry.ID == player.Id)?.score, now.selfRank.score);
    }

    [Fact]
    public void The_ten_alliances_are_ranked_with_name_tag_and_flag()
    {
        var player = TestPlayer.New();

        foreach (var type in new[] { RankTypeUnionPower, RankTypeUnionStage })
        {
            var answer = Ask(player, type);
            var meta = JsonDocument.Parse(answer.rankList[0].meta).RootElement;

            Assert.Equal(10, answer.rankList.Count);
            Assert.Null(answer.selfRank);
            Assert.Equal("Raven Hill RVN", $"{meta.GetProperty("UnionName")} {meta.GetProperty("UnionNickName")}");
            Assert.True(meta.GetProperty("UnionFlag").GetUInt32() > 0);
        }
    }

    [Fact]
    public void Players_show_the_flag_of_their_alliance()
    {
        var player = TestPlayer.New();
        var alliance = Ask(player, RankTypeUnionPower).rankList[0].Meta!;
        var members = Ask(player, RankTypePower).rankList.FindAll(entry => entry.Meta!.UnionName == alliance.UnionName);

        Assert.NotEmpty(members);
        Assert.All(members, entry => Assert.Equal(alliance.UnionFlag, entry.Meta!.UnionFlag));
    }

    [Fact]
    public void An_unsupported_ranking_is_empty()
    {
        var answer = Ask(TestPlayer.New(), RankTypeUnionMobilize);

        Assert.Equal((ErrCodeSuccess, 0), (answer.errCode, answer.rankList.Count));
    }

    static RankListAck Ask(TestPlayer player, RankType type, int index = 0) =>
        player.Ask(new RankListReq { key = new RankKey { typ = type }, index = index });
}
