using LocalServer;

namespace Client.Tests;

/// <summary>
/// The holders of a player who has just logged in, with no window open, and a server whose answers reach them without a socket.
/// </summary>
sealed class Holders
{
    readonly World world;
    readonly Session session;
    readonly Queue<byte[]> arrived = [];
    DateTime serverTime = new(2030, 1, 7, 12, 0, 0, DateTimeKind.Utc);

    Holders(string folder)
    {
        world = new World(
            new ServerOptions(folder, GrowthTables.New()) { UtcNow = () => serverTime, Failed = error => Assert.Fail($"{error}") });
        session = new Session(world, body => arrived.Enqueue(body.ToArray()), () => { });
        session.Enter(world.FindPlayer(world.Accounts.AddCharacter(world.Accounts.Open("anonymous", "device"), 1).PlayerId)!);
    }

    public static HeroGameData Owned => HeroGameData.I;
    public static PlayerAssetsMgr Bag => PlayerAssetsMgr.I;

    /// <summary>The server's own record.</summary>
    public Player Player => session.Player!;

    public static void Run(Action<Holders> test) => WindowStage.Run(_ =>
    {
        using var folder = new TempFolder();
        var engine = new GameEngine.Engine();
        try
        {
            TableSet.Current = GrowthTables.New();
            var holders = new Holders(folder.Path);
            holders.LogIn();
            test(holders);
        }
        finally
        {
            engine.destroy();
        }
    });

    /// <summary>As if the server had sent it.</summary>
    public static void Hear(IMessage message) => MessageMgr.Notify(message.GetType(), message);

    /// <summary>The first thing that the event carries, each time that it fires from now on.</summary>
    public static List<T> Record<T>(TEventType type)
    {
        List<T> fired = [];
        EventMgr.RegisterEvent(type, fired.Add, fired);
        return fired;
    }

    /// <summary>Returns what the holders were told.</summary>
    public List<IMessage> Ask(IMessage request)
    {
        world.Handle(session, request);
        return Deliver();
    }

    public void Grant(params Amount[] rewards)
    {
        world.Features.Get<AssetFeature>().Grant(Player, rewards);
        Deliver();
    }

    /// <summary>On the server's clock.</summary>
    public void Pass(int seconds)
    {
        serverTime = serverTime.AddSeconds(seconds);
        Player.RaiseDue();
        Deliver();
    }

    public void LogIn()
    {
        MessageMgr.Init();
        GameData.I.Init();
        LPlayer.I.Init(new LoginAck { playerInfo = Player.Describe(), city = new() { cityID = 1 } });
        LPlayerProp.I.Init();
        Bag.Init();
        BuffMgr.I.Init();
        LSkill.I.Init();
        Dizi.Game.Data.BuildingTechData.I.Init();
        Owned.Init();
        IMessage[] first =
        [
            new AssetReq(), new PlayerInfoReq(), new GetTechInfoReq(), new PropReq(), new GetHeroListReq(), new HeroAltarInfoReq(),
        ];
        foreach (var request in first) Ask(request);
    }

    List<IMessage> Deliver()
    {
        List<IMessage> messages = [];
        while (arrived.TryDequeue(out byte[]? body)) messages.Add(Messages.FromBody(body));
        messages.ForEach(Hear);
        return messages;
    }
}
