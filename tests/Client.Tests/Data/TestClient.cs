using LocalServer;

namespace Client.Tests;

/// <summary>
/// The client's data of a player who has just logged in, with no window open, and a server whose answers arrive without a socket.
/// </summary>
sealed class TestClient
{
    readonly World world;
    readonly Session session;
    readonly Queue<byte[]> arrived = [];
    DateTime serverTime = new(2030, 1, 7, 12, 0, 0, DateTimeKind.Utc);

    TestClient(string folder)
    {
        world = new World(
            new ServerOptions(folder, GrowthTables.New()) { UtcNow = () => serverTime, Failed = error => Assert.Fail($"{error}") });
        session = new Session(world, body => arrived.Enqueue(body.ToArray()), () => { });
        session.Enter(world.FindPlayer(world.Accounts.AddCharacter(world.Accounts.Open("anonymous", "device"), 1).PlayerId)!);
    }

    public static HeroGameData Owned => HeroGameData.I;
    public static PlayerAssetsMgr Bag => PlayerAssetsMgr.I;

    /// <summary>The server's record of the player.</summary>
    public Player Player => session.Player!;

    public static void Run(Action<TestClient> test) => WindowStage.Run(_ =>
    {
        using var folder = new TempFolder();
        var engine = new GameEngine.Engine();
        try
        {
            TableSet.Current = GrowthTables.New();
            var client = new TestClient(folder.Path);
            client.LogIn();
            test(client);
        }
        finally
        {
            engine.destroy();
        }
    });

    /// <summary>Delivers a message as if the server had sent it.</summary>
    public static void Hear(IMessage message) => MessageMgr.Notify(message.GetType(), message);

    /// <summary>Returns a list that collects the first argument of the event each time it fires.</summary>
    public static List<T> Record<T>(TEventType type)
    {
        List<T> fired = [];
        EventMgr.RegisterEvent(type, fired.Add, fired);
        return fired;
    }

    /// <summary>Sends a request and returns everything that the client received for it.</summary>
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

    /// <summary>Advances the server's clock.</summary>
    public void Pass(int seconds)
    {
        serverTime = serverTime.AddSeconds(seconds);
        Player.RaiseDueEvents();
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
