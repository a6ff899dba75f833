using System.Diagnostics;
using System.Globalization;
using cspb;
using LocalServer;
using ProtoBuf;
using Testing;

namespace Benchmarks;

/// <summary>
/// Lets twenty players hunt, gather, draw and look around for a day of server time, and prints how long they waited in each hour:
/// <c>dotnet run -c Release --project tests/Benchmarks -- day [HOURS]</c>. The last hour should be as fast as the first.
/// </summary>
static class ServerDay
{
    const int Players = 20, Stage = 40, SecondsBetweenRequests = 2;

    public static void Run(int hours)
    {
        using var data = new TempFolder();
        var now = new DateTime(2026, 5, 1, 6, 0, 0, DateTimeKind.Utc);
        var world = new LocalServer.World(new ServerOptions(data.Path, TestTables.Shipped()) { UtcNow = () => now, Seed = 1 });
        var sessions = Enumerable.Range(1, Players).Select(number => Enter(world, $"device {number}")).ToArray();
        world.Step();

        var random = new Random(1);
        for (int hour = 1; hour <= hours; hour++)
        {
            List<double> waits = [], works = [];
            for (int second = 0; second < 3600; second += SecondsBetweenRequests)
            {
                // The wait includes everything else that is due on the server in the same step.
                var session = sessions[random.Next(Players)];
                var request = Next(world, session.Player!, random);
                world.Post(() => world.Handle(session, request));
                now = now.AddSeconds(SecondsBetweenRequests);
                var before = Environment.CpuUsage.TotalTime;
                long start = Stopwatch.GetTimestamp();
                world.Step();
                waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                works.Add((Environment.CpuUsage.TotalTime - before).TotalMilliseconds);
            }

            long size = new DirectoryInfo(data.Path).GetFiles("*.json", SearchOption.AllDirectories).Sum(file => file.Length);
            Console.WriteLine(string.Create(
                CultureInfo.InvariantCulture,
                $"hour {hour,2}: median {Percentile(.5, waits),6:0.0} ms, 99th percentile {Percentile(.99, waits),6:0.0} ms "
                + $"({Percentile(.99, works),6:0.0} ms of work); {size / 1024,6} KB saved"));
        }
    }

    /// <summary>Returns the percentile of the times for a share between 0 and 1.</summary>
    static double Percentile(double share, IReadOnlyCollection<double> times) => times.Order().ElementAt((int)(share * times.Count));

    static Session Enter(LocalServer.World world, string device)
    {
        var account = world.Accounts.Open(device, device);
        var player = world.FindPlayer(world.Accounts.AddCharacter(account, serverId: 1).PlayerId)!;
        player.Progress.Stage = Stage;
        player.Techs.Levels[Cfg.TechType.Castle] = 12;
        world.Features.Get<AssetFeature>().Grant(player, Amount.Hero(1005001), Amount.Hero(1005003), Amount.Gold(100_000_000));
        world.Features.Get<JoinFeature>().JoinAny(player, new());
        world.Features.Get<CityFeature>().Settle(player, new());

        var session = new Session(world, _ => { }, () => { });
        session.Enter(player);
        player.Raise(new LoggedIn());
        return session;
    }

    static IMessage Next(LocalServer.World world, Player player, Random random)
    {
        var place = player.City.Place!;
        bool isHome = player.Lineups.All[0].IsAtHome;
        if (isHome && random.Next(3) == 0)
        {
            bool hunts = random.Next(4) > 0;
            var target = world.Features.Get<WildFeature>()
                .FindNear(place, 300, thing => thing.IsPoint != hunts && thing is { Visitor: null, Level: <= 3 }).FirstOrDefault();
            if (target != null)
                return new NewTroopReq { action = hunts ? MarchActAttack : MarchActGather, targetID = target.Id };
        }

        return random.Next(6) switch
        {
            0 => new RandomSoliderReq { id = 1 },
            1 => new ChangeBiographyReq { biography = $"Day {random.Next()}" },
            2 => new RallyListReq(),
            3 => new PlayerNewGuidReq { id = $"{random.Next(20)}" },
            4 => new LineupQuickEditSoldiersReq(),
            _ => new WildMapViewReq { centerPos = place, xSpan = 48_000, zSpan = 97_000 },
        };
    }
}
