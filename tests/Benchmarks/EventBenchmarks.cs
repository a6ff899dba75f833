using BenchmarkDotNet.Attributes;
using cspb;
using Common;
using DeepUI;
using Game.Data;
using LocalServer;
using Logic;
using ProtoBuf;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>The window of the events with all that can be on at once, up to the finished layout of its first page.</summary>
public class EventBenchmarks : InterfaceBenchmarks
{
    const int LastStage = 61;

    /// <summary>Each time with windows that are made anew, as after a login.</summary>
    [Benchmark]
    public void FirstVisit()
    {
        PopupManager.I.DisposeAllPopup();
        PopupManager.I.ShowLayer<UIActivityMain>();
        while (PopupManager.I.FindPopup<UIActivityMain>()?.IsShow != true) Stage.Step();
        Stage.Step();
    }

    /// <summary>What a server says to a player who has come to the end of the road.</summary>
    protected override void Prepare()
    {
        ActivityGameData.I.Init();
        ActivityMgr.I.Init();

        using var folder = new TempFolder();
        var world = new LocalServer.World(new ServerOptions(folder.Path, TestTables.Shipped()));
        var session = new Session(world, body => Hear(Messages.FromBody(body.ToArray())), () => { });
        Say(session, new AuthReq { userType = AuthFeature.Anonymous, userName = "device" });
        var account = world.Accounts.All[0];
        Say(session, new CharacterCreateReq { accountID = account.Id, accessToken = account.Token, serverID = 1, name = "Marigold" });

        var player = world.Players[0];
        player.Progress.Stage = LastStage;
        player.Raise(new StageWon(LastStage - 1));
        Say(session, new ActvListReq());

        void Say(Session from, IMessage request)
        {
            world.Post(() => world.Handle(from, request));
            world.Step();
        }
    }

    static void Hear(IMessage message)
    {
        if (message.GetType().Name.StartsWith("Actv")) MessageMgr.Notify(message.GetType(), message);
    }
}
