using BenchmarkDotNet.Attributes;
using cspb;
using LocalServer;
using ProtoBuf;
using Testing;

namespace Benchmarks;

/// <summary>One second of the server for a player who is looking at the map, with and without a thousand marches on it.</summary>
public class MarchBenchmarks
{
    const long MarchDuration = 100_000_000_000;

    readonly TempFolder data = new();
    DateTime now = new(2030, 1, 7, 12, 0, 0, DateTimeKind.Utc);
    LocalServer.World world = null!;

    [Params(0, 1000)]
    public int Marches { get; set; }

    /// <summary>If false, the marches are spread over the middle of the map, 3,000 units wide.</summary>
    [Params(false, true)]
    public bool AllInView { get; set; }

    [GlobalSetup]
    public void Open()
    {
        world = new(new ServerOptions(data.Path, TestTables.Shipped()) { UtcNow = () => now });
        var watcher = LogIn("one", out var session);
        var marcher = LogIn("two", out var other);
        var home = watcher.City.Place!;
        var dice = new Random(1);
        for (int i = 0; i < Marches; i++)
        {
            const int half = 1500;
            var start = AllInView ? home : new Coord { X = 3_600_000, Z = 3_600_000 }.Moved(dice.Next(-half, half), dice.Next(-half, half));
            var way = new Way(
                start, start.Moved(dice.Next(-60, 60), dice.Next(-60, 60)),
                marcher.NowMilliseconds, marcher.NowMilliseconds + MarchDuration);
            var march = new March { Id = MapIds.Troops + i + 1, Order = new(MarchActMove, 0, way.To), Way = way, Due = way.End };
            marcher.Marches.All.Add(march);
            marcher.Schedule(new MarchDue(march.Id), DateTimeOffset.FromUnixTimeMilliseconds(march.Due));
        }

        // Log the marcher out: players always see their own line-ups, and no real player has this many.
        other.LogOut();
        Ask(session, new WildMapViewReq { centerPos = home, xSpan = 48_000, zSpan = 97_000, lod = 1 });
        Second();
    }

    [GlobalCleanup]
    public void Close() => data.Dispose();

    [Benchmark]
    public void Second()
    {
        now = now.AddSeconds(1);
        world.Step();
    }

    Player LogIn(string device, out Session session)
    {
        IMessage? last = null;
        session = new(world,
            body => last = Messages.FromBody(body.ToArray()) is AuthAck or LoginAck ? Messages.FromBody(body.ToArray()) : last, () => { });
        Ask(session, new AuthReq { userType = AuthFeature.Anonymous, userName = device });
        var auth = (AuthAck)last!;
        Ask(session, new CharacterCreateReq { accountID = auth.accountID, accessToken = auth.accessToken, serverID = 1, name = device });
        var player = world.FindPlayer(((LoginAck)last!).playerID)!;
        player.Progress.Stage = 9;
        Ask(session, new NewMapCityReq());
        return player;
    }

    void Ask(Session session, IMessage request)
    {
        world.Post(() => world.Handle(session, request));
        world.Step();
    }
}
