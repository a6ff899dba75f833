using BenchmarkDotNet.Attributes;
using Common;
using cspb;
using DeepUI;
using Game.Data;
using LocalServer;
using Logic;
using ProtoBuf;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>Opens the event window with as many events as can run at once, up to the finished layout of its first page.</summary>
public class EventBenchmarks : InterfaceBenchmarks
{
    const int LastStage = 61, ActiveEvents = 8;

    readonly Dictionary<long, Actv> events = [];

    /// <summary>Destroys all windows first, so that each run builds them anew, as after a login.</summary>
    [Benchmark]
    public void FirstVisit()
    {
        PopupManager.I.DisposeAllPopup();
        PopupManager.I.ShowLayer<UIActivityMain>();
        while (PopupManager.I.FindPopup<UIActivityMain>()?.IsShow != true) Stage.Step();
        Stage.Step();
    }

    /// <summary>
    /// Collects the events of a player who has finished all stages from a server, on three days, each with a different large event.
    /// </summary>
    protected override void Prepare()
    {
        ActivityGameData.I.Init();
        ActivityMgr.I.Init();

        using var folder = new TempFolder();
        var now = DateTime.UtcNow;
        var world = new LocalServer.World(new ServerOptions(folder.Path, TestTables.Shipped()) { UtcNow = () => now });
        var session = new Session(world, body => Hear(Messages.FromBody(body.ToArray())), () => { });
        session.Enter(world.FindPlayer(world.Accounts.AddCharacter(world.Accounts.Open("anonymous", "device"), 1).PlayerId)!);
        world.Shared.Get<Opening>().Milliseconds = session.Player!.NowMilliseconds;
        session.Player.Progress.Stage = LastStage;

        foreach (int daysLater in (int[])[0, 7, 3])
        {
            now = now.AddDays(daysLater);
            session.Player.Raise(new LoggedIn());
            world.Handle(session, new ActvListReq());
        }

        var all = new ActvListNtf { actvs = [.. events.Values] };
        MessageMgr.Notify(all.GetType(), all);
        if (ActivityMgr.I.ActiveActCount < ActiveEvents)
            throw new InvalidOperationException($"Only {ActivityMgr.I.ActiveActCount} events are running.");
    }

    void Hear(IMessage message)
    {
        if (message is ActvListNtf list)
            foreach (var actv in list.actvs) events[actv.actvID] = actv;
        else if (message.GetType().Name.StartsWith("Actv"))
            MessageMgr.Notify(message.GetType(), message);
    }
}
