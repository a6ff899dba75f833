using BenchmarkDotNet.Attributes;
using cspb;
using DeepUI;
using LocalServer;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>
/// The server's answer with the first page of the power ranking of all neighbours. The baseline only calculates their powers.
/// </summary>
public class RankingBenchmarks
{
    readonly TempFolder data = new();
    readonly RankListReq request = new() { key = new RankKey { typ = RankTypePower } };
    RankingFeature ranking = null!;
    PeopleFeature people = null!;
    Player player = null!;

    [GlobalSetup]
    public void Open()
    {
        var world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()));
        var account = world.Accounts.Open("device", "device");
        player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        world.Shared.Get<PlayersRoad>().Reach(60, world.Now);
        ranking = world.Features.Get<RankingFeature>();
        people = world.Features.Get<PeopleFeature>();
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    [Benchmark(Baseline = true)]
    public long Powers() => people.AllStandings.Sum(one => one.Power);

    [Benchmark]
    public RankListAck Page() => ranking.List(player, request);
}

/// <summary>
/// A player returns to the arena after a month and requests its ranking and three opponents. The baseline only calculates the power of all
/// players. Ranking and opponents together should take less than 20 ms.
/// </summary>
public class ArenaBenchmarks
{
    readonly TempFolder data = new();
    readonly RankListReq request = new() { key = new RankKey { typ = RankTypePlayerArena } };
    LocalServer.World world = null!;
    Player player = null!;
    DateTime now = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    [GlobalSetup]
    public void Open()
    {
        world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()) { UtcNow = () => now });
        var account = world.Accounts.Open("device", "device");
        player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        player.Progress.Stage = 40;
        world.Shared.Get<PlayersRoad>().Reach(40, world.Now);
        player.Raise(new LoggedIn());
        now = now.AddDays(30);
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    [Benchmark(Baseline = true)]
    public long Powers() => world.Features.Get<PeopleFeature>().AllStandings.Sum(one => one.Power);

    [Benchmark]
    public int RankingAndOpponents()
    {
        player.Arena.OfferedAt = 0;
        var table = world.Features.Get<RankingFeature>().List(player, request);
        return table.rankList.Count + world.Features.Get<ArenaOfferFeature>().For(player).Count;
    }
}

/// <summary>Refills a row of a ranking, as when it scrolls into view. The baseline is an idle frame.</summary>
public class RankingRowBenchmarks : InterfaceBenchmarks
{
    RankItem[] people = [];
    RankListItemData row = null!;
    int next;

    [Benchmark(Baseline = true)]
    public void IdleFrame() => Stage.Step();

    [Benchmark]
    public void FillRow() => row.Show(people[next++ % people.Length], RankTypePower);

    [Benchmark]
    public void FillRowAndFrame()
    {
        FillRow();
        Stage.Step();
    }

    protected override void Prepare()
    {
        people = [.. Enumerable.Range(0, 50).Select(place => new RankItem
        {
            ID = place,
            score = 12_480_000 - place,
            place = place,
            meta =
                $$"""{"PlayerName":"Marigold{{place}}","UnionNickName":"SUN","UnionName":"Sunday","AvatarCfgID":{{1 + place % 13}},"""
                + $$""" "nationalFlag":{{1 + place % 11}}}""",
        })];
        row = new RankListItemData(Show<Bars>().SceneObject.Child("Root/Ranking").Children.First());
    }

    [Popup("Samples/Bars")]
    sealed class Bars : BasePopup;
}
