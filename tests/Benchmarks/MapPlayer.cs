using Cfg.H;
using cspb;
using LocalServer;
using ProtoBuf;
using Testing;

namespace Benchmarks;

/// <summary>
/// A player who has reached a stage by the normal rules, is in an alliance and has their best heroes in line-ups for the map.
/// </summary>
class MapPlayer : IDisposable
{
    readonly TempFolder data = new();
    readonly Session session;
    DateTime now = new(2026, 5, 1, 18, 0, 0, DateTimeKind.Utc);

    public MapPlayer(int stage)
    {
        World = new(new ServerOptions(data.Path, TestTables.Shipped()) { UtcNow = () => now, Seed = 1, FirstStage = stage });
        var player = World.FindPlayer(World.Accounts.AddCharacter(World.Accounts.Open("device", "device"), serverId: 1).PlayerId)!;
        session = new(World, _ => { }, () => { });
        session.Enter(player);
        player.Raise(new CharacterCreated());
        player.Raise(new LoggedIn());
        Send(new NewMapCityReq());
        Send(new QuickJoinUnionReq());
        LineUp();
    }

    public LocalServer.World World { get; }
    public Player Me => session.Player!;
    public TableSet Tables => World.Tables;

    public T Feature<T>() where T : class => World.Features.Get<T>();

    public void Send(IMessage request)
    {
        World.Post(() => World.Handle(session, request));
        World.Step();
    }

    public void Wait(int seconds)
    {
        now = now.AddSeconds(seconds);
        World.Step();
    }

    public void Dispose() => data.Dispose();

    /// <summary>Puts the strongest heroes into the first line-up, the next ones into the second, as many as each has slots for.</summary>
    void LineUp()
    {
        const int places = 4;
        Queue<HeroData> heroes = new(Me.Heroes.All.Where(hero => !Tables.IsSymbiont(hero)).OrderByDescending(hero => hero.power)
            .DistinctBy(hero => Tables.RowOf(hero).MutexId));
        Send(new LineupEditReq { list = [.. Me.Lineups.Indexes.Take(2).Select(index => new BuildHeroInfo { index = index })] });
        foreach (int index in Me.Lineups.Indexes)
        {
            for (int count = Math.Min(places, heroes.Count); count > 0; count--)
            {
                var info = new BuildHeroInfo { index = index, heroIDs = [.. heroes.Take(count).Select(hero => hero.heroId)] };
                Send(new LineupEditReq { list = [info] });
                if (Me.Lineups.All[index].HeroIds.Count != count) continue;

                for (; count > 0; count--) heroes.Dequeue();
            }
        }

        Send(new LineupQuickEditSoldiersReq());
    }
}
