using static Client.Tests.TestClient;

namespace Client.Tests;

public class RankingDataTests
{
    static RankNewMgr Rankings => RankNewMgr.I;

    [Fact]
    public void Ranking_pages_are_joined_and_a_newer_page_replaces_the_old_one() => Run(game =>
    {
        Rankings.InitData();
        foreach (int page in new[] { 0, 300, 400 })
            game.Ask(new RankListReq { key = new RankKey { typ = RankTypePower }, index = page });
        var all = Rankings.GetAllRankItems(RankTypePower);
        Assert.Equal(Enumerable.Range(1, 301), all.Select(rank => rank.place));
        Assert.Equal([1, 2, 3], Rankings.GetRankItems(RankTypePower, showTop: true).Select(rank => rank.place));
        Assert.Equal(4, Rankings.GetRankItems(RankTypePower, showTop: false)[0].place);
        Assert.Equal(LPlayer.I.PlayerID, Rankings.GetSelfRank(RankTypePower)!.ID);

        // The first player of the second page has risen to the first one, so for a moment both pages contain them.
        Answer(RankTypePower, [.. all[..199], all[200]], index: 0);

        Assert.Equal(300, Rankings.GetAllRankItems(RankTypePower).Count);
        Assert.Null(Rankings.GetSelfRank(RankTypePower));
    });

    [Fact]
    public void A_refused_answer_changes_nothing() => Run(_ =>
    {
        Rankings.InitData();
        Answer(RankTypeStage, [new() { ID = 5, place = 1 }]);
        Hear(new RankListAck { typ = RankTypeStage, errCode = ErrCodeRankListNotFound });

        Assert.Single(Rankings.GetAllRankItems(RankTypeStage));
    });

    [Fact]
    public void The_players_share_of_alliance_points_is_relative_to_the_sum_of_all_members() => Run(_ =>
    {
        Rankings.InitData();
        LPlayer.I.UnionID = 1001;
        Assert.Equal(0, Rankings.GetSelfPointPercentage());

        var own = new RankItem { ID = 5, place = 2, score = 50 };
        Hear(new RankListAck
        {
            typ = RankTypeUnionWarPoint,
            ID = 1001,
            selfRank = own,
            rankList = [new() { ID = 6, place = 1, score = 150 }, own],
        });

        Assert.Equal(.25f, Rankings.GetSelfPointPercentage());
    });

    [Theory]
    [InlineData(RankTypePower, """{"PlayerName":"Ann","UnionNickName":"ABC"}""", "<color=#FFD675FF>[ABC]</color>Ann", "Ann")]
    [InlineData(RankTypePower, """{"PlayerName":"Ann"}""", "Ann", "Ann")]
    [InlineData(RankTypePower, """{"UnionNickName":"ABC"}""", "Rank_text_1", "Rank_text_1")]
    [InlineData(
        RankTypeUnionPower, """{"UnionName":"Old Oaks","UnionNickName":"OAK"}""", "<color=#FFD675FF>[OAK]</color>Old Oaks", "Old Oaks")]
    [InlineData(RankTypeUnionPower, """{"UnionName":"Old Oaks"}""", "Rank_text_1", "Rank_text_1")]
    [InlineData(RankTypePower, "no JSON", "Rank_text_1", "Rank_text_1")]
    public void A_ranking_name_follows_the_alliance_tag_if_there_is_one(RankType type, string meta, string tagged, string plain) => Run(_ =>
    {
        var rank = new RankItem { meta = meta };

        Assert.Equal(LocalizationMgr.Get(tagged), RankNewMgr.GetName(rank, type));
        Assert.Equal(LocalizationMgr.Get(plain), RankNewMgr.GetName(rank, type, needAllianceNickName: false));
    });

    [Theory]
    [InlineData("", 2000, "")]
    [InlineData("[1]", 2000, "")]
    [InlineData("{}", 2000, "")]
    [InlineData("""{"AvatarCfgID":3,"customHead":"https://a/b","useCustomHead":false}""", 3, "")]
    [InlineData("""{"AvatarCfgID":3,"customHead":"https://a/b","useCustomHead":true}""", 0, "https://a/b")]
    [InlineData("""{"AvatarCfgID":"three","useCustomHead":true}""", 0, "")]
    public void A_portrait_is_the_uploaded_picture_or_the_avatar(string meta, int expectedId, string expectedUrl)
    {
        RankNewMgr.GetPlayerHeadIcon(new RankItem { meta = meta }, out int id, out string url);

        Assert.Equal((expectedId, expectedUrl), (id, url));
    }

    static void Answer(RankType type, List<RankItem> entries, int index = 0) =>
        Hear(new RankListAck { typ = type, index = index, rankList = entries });
}
