using System.Text.Json;

namespace Client.Tests;

public class RankingTests
{
    static readonly string[] names =
    [
        "WWWWWWWWWWWWWWWW", "<size=300>Giant</size>", "<color=#FF0000>", "أمير المدينة القديمة", "灯火阑珊处的那个人啊啊啊啊啊", "a", "Ann\nthe second",
    ];

    [Fact]
    public void Names_of_any_length_fit_into_their_row() => WindowStage.Picture("ranking-names", stage =>
    {
        LPlayer.I.PlayerName = "Marigold";
        RankNewMgr.I.InitData();
        MessageMgr.Notify(typeof(RankListAck), new RankListAck { typ = RankTypePower, rankList = [.. names.Concat(names).Select(Entry)] });
        stage.OpenLayer<UIRanking>();

        foreach (var name in stage.All("FlagAndName/Name/Text").Select(node => node.Get<Text>()))
            Assert.True(name.RectTransform.Size is { X: < 480, Y: < 60 }, $"{name.Value} takes {name.RectTransform.Size}");
    });

    [Fact]
    public void A_player_without_an_alliance_has_no_rank_among_alliances() => WindowStage.Run(stage =>
    {
        RankNewMgr.I.InitData();
        MessageMgr.Notify(typeof(RankListAck), new RankListAck { typ = RankTypeUnionPower, rankList = [Entry("Ann", 0)] });

        stage.OpenLayer<UIRanking>(new UIRankingData { rankType = RankTypeUnionPower });

        Assert.Equal("-", stage.Text("Personal/Buttom/Item/RankText"));
    });

    [Fact]
    public void The_next_page_is_requested_once_and_again_after_a_lost_connection() => WindowStage.Run(_ =>
    {
        const int held = 200;
        List<int> asked = [];
        RankNewMgr.I.InitData();
        MessageMgr.Notify(typeof(RankListAck), new RankListAck
        {
            typ = RankTypePower,
            rankList = [.. Enumerable.Range(0, held).Select(index => Entry("Ann", index))],
        });
        MessageMgr.Trace = (_, message) =>
        {
            if (message is RankListReq { index: > 0 and var page }) asked.Add(page);
        };

        ScrollToEnd();
        ScrollToEnd();
        Assert.Equal([held + 100], asked);

        EventMgr.FireEvent(TEventType.ReconnectResetLogic);
        ScrollToEnd();
        Assert.Equal([held + 100, held + 100], asked);

        static void ScrollToEnd() => RankNewMgr.I.ReqMore(RankTypePower, 0, held);
    });

    [Fact]
    public void A_ranking_continues_after_an_entry_that_moved_to_the_next_page() => WindowStage.Run(_ =>
    {
        const int first = 200, next = 100;
        RankNewMgr.I.InitData();
        Bring(0, Enumerable.Range(0, first));
        Bring(first + next, Enumerable.Range(first - 1, next));
        int shown = RankNewMgr.I.GetAllRankItems(RankTypePower).Count;
        Assert.Equal(first + next - 1, shown);

        Assert.True(RankNewMgr.I.ReqMore(RankTypePower, 0, shown));

        static void Bring(int page, IEnumerable<int> people) => MessageMgr.Notify(
            typeof(RankListAck),
            new RankListAck { typ = RankTypePower, index = page, rankList = [.. people.Select(person => Entry("Ann", person))] });
    });

    static RankItem Entry(string name, int index) => new()
    {
        ID = 1000 + index,
        place = 1 + index,
        score = 1_000_000_000 - index,
        meta = JsonSerializer.Serialize(new
        {
            PlayerName = name, UnionNickName = "WWWW", AvatarCfgID = 1 + index % 13, nationalFlag = 1 + index % 11,
        }),
    };

    [Fact]
    public void A_list_still_scrolling_while_its_window_closes_keeps_its_rows() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIMainWorldSituationRank>(new UIMainWorldSituationRankData
        {
            rankList = [.. Enumerable.Range(1, 50).Select(rank => new ServerHistoryRank { Rank = rank, name = $"Alliance {rank}" })],
        });
        stage.Drag("Root/Canvas/ScrollView", new Vector2(0, 500), fling: true);

        PopupManager.I.PopBack();
        stage.Frames();
        string first = stage.All("Item/name").Select(name => stage.Text(name)).First();
        stage.Frames(3);

        Assert.NotEqual(first, stage.All("Item/name").Select(name => stage.Text(name)).First());
    });
}
