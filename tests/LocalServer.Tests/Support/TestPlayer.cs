using System.Reflection;
using System.Runtime.ExceptionServices;
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

/// <summary>
/// A player on a server of their own, without sockets and with a clock that only the test advances. Messages are still encoded and decoded
/// in both directions, and an exception in a feature fails the test. The tests of a feature add their own starting points to this class.
/// </summary>
sealed partial class TestPlayer
{
    /// <summary>Getters of the extension properties through which features access their sections.</summary>
    static readonly MethodInfo[] SectionProperties = [.. typeof(Player).Assembly.GetTypes()
        .SelectMany(type => type.GetMethods(BindingFlags.Public | BindingFlags.Static))
        .Where(method => method.Name.StartsWith("get_") && method.GetParameters() is [var only] && only.ParameterType == typeof(Player))];

    readonly string device;
    readonly TestServer server;
    Session session = null!;

    TestPlayer(TestServer server, string device)
    {
        this.server = server;
        this.device = device;
        Connect();
    }

    public World World => server.World;

    /// <summary>The server's record of the player, to set up and check a test.</summary>
    public Player Player => World.FindPlayer(Id)!;

    public long Id { get; private set; }

    /// <summary>Messages that the server has sent since the last request, login or wait, in order.</summary>
    public List<IMessage> Received { get; } = [];

    /// <summary>The class names of <see cref="Received"/>.</summary>
    public string[] Names => [.. Received.Select(message => message.GetType().Name)];

    public bool IsConnected => !session.IsClosed;

    /// <summary>Returns the letters in the player's mailbox that use this template.</summary>
    public IEnumerable<Mail> Letters(int template) => Player.Mailbox.Letters.Where(letter => letter.title.mailCfgID == template);

    /// <summary>Creates and logs in a new character. By default it plays with the shipped tables.</summary>
    public static TestPlayer New(TableSet? tables = null, bool development = false, int seed = 1) =>
        Stranger(tables, development, seed).LogIn();

    /// <summary>
    /// Creates a player who has reached this stage by the normal rules, with an alliance and a city if these are unlocked.
    /// </summary>
    public static TestPlayer AtStage(int stage, int seed = 1)
    {
        var player = Stranger(seed: seed, firstStage: stage).LogIn();
        if (player.Player.IsOpen("UnlockWorldBtn")) player.Send(new NewMapCityReq());
        if (player.Player.HasUnlockedAlliances) player.Send(new QuickJoinUnionReq());
        return player;
    }

    /// <summary>Only sets the stage, to unlock features, without the rewards of earlier stages.</summary>
    public TestPlayer Reach(int stage)
    {
        Player.Progress.Stage = stage;
        return this;
    }

    /// <summary>Returns a copy of the player at this moment on a separate server. Nothing that happens there affects this one.</summary>
    public TestPlayer Copy()
    {
        World.Save();
        return Of(World.Options.DataFolder, server.Now, World.Options.Seed);
    }

    /// <summary>Copies a saved game and logs in its first player.</summary>
    /// <param name="now">The server's time; by default, the usual one at the start of a test.</param>
    public static TestPlayer Of(string savedGame, DateTime? now = null, int? seed = null)
    {
        string copy = NewFolder();
        foreach (string file in Directory.GetFiles(savedGame, "*.json", SearchOption.AllDirectories))
        {
            string target = Path.Combine(copy, Path.GetRelativePath(savedGame, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }

        var server = new TestServer(new ServerOptions(copy, TestTables.Shipped()) { Seed = seed }, now);
        return new TestPlayer(server, server.World.Accounts.All[0].UserName).LogIn();
    }

    /// <summary>Creates a client that is connected but not authorized yet.</summary>
    public static TestPlayer Stranger(TableSet? tables = null, bool development = false, int seed = 1, int firstStage = 1)
    {
        var options = new ServerOptions(NewFolder(), tables ?? TestTables.Shipped())
        {
            Development = development,
            Seed = seed,
            FirstStage = firstStage,
            Record = true,
        };
        return new TestPlayer(new TestServer(options), "device");
    }

    /// <summary>
    /// Creates another player on the same server, not yet logged in. With this player's device id, it is the same player on another device.
    /// </summary>
    public TestPlayer Another(string otherDevice = "other device") => new(server, otherDevice);

    public T Feature<T>() where T : class => World.Features.Get<T>();

    /// <summary>Gives the player a reward.</summary>
    public List<Amount> Grant(params IEnumerable<Amount> goods) => Feature<AssetFeature>().Grant(Player, goods);

    /// <summary>Sends a request and returns its only answer.</summary>
    public T Ask<T>(IRequest<T> request) where T : IMessage => Ask<T>((IMessage)request);

    /// <summary>For requests whose answer has another name.</summary>
    public T Ask<T>(IMessage request) where T : IMessage
    {
        Send(request);
        return Got<T>();
    }

    public void Send(IMessage request)
    {
        Received.Clear();
        World.Post(() => World.Handle(session, request.Snapshot()));
        World.Step();
    }

    /// <summary>Returns the only message of this class in <see cref="Received"/>.</summary>
    public T Got<T>() where T : IMessage => Assert.Single(Received.OfType<T>());

    /// <summary>Advances the clock and runs everything that is due.</summary>
    public void Pass(double seconds)
    {
        Received.Clear();
        server.Now = server.Now.AddSeconds(seconds);
        World.Step();
    }

    /// <summary>Advances the clock in small steps, so that everything happens at its proper time. Fails after 3,000 seconds.</summary>
    public void PassUntil(Func<bool> condition, int step = 1)
    {
        for (int second = 0; second < 3000 && !condition(); second += step) Pass(step);
        Assert.True(condition());
    }

    /// <summary>Loses the connection and restores it after the given time.</summary>
    public TestPlayer Reconnect(double secondsAway)
    {
        session.Close();
        Pass(secondsAway);
        Connect();
        return LogIn(isReconnect: true);
    }

    /// <summary>Authorizes and logs in with the account's first character, which is created if there is none.</summary>
    public TestPlayer LogIn(bool isReconnect = false)
    {
        var auth = Ask(new AuthReq { userType = AuthFeature.Anonymous, userName = device });
        var login = Ask<LoginAck>(auth.characters is [var known, ..]
            ? new CharacterLoginReq
            {
                accountID = auth.accountID,
                accessToken = auth.accessToken,
                playerID = known.playerID,
                isReconnect = isReconnect,
            }
            : new CharacterCreateReq
            {
                accountID = auth.accountID,
                accessToken = auth.accessToken,
                serverID = 1,
                name = $"monkey_{auth.accountID}",
            });
        Assert.Equal(ErrCodeSuccess, login.errCode);
        Id = login.playerID;
        return this;
    }

    /// <summary>Stops the server, restarts it with the same files after the given time, and logs in again.</summary>
    public TestPlayer Restart(double secondsDown = 0)
    {
        World.Save();
        foreach (var file in (Sections[])[Player.Sections, Player.Sections.Apart!, World.Shared, World.Alliances, World.Chats])
            AssertIsSaved(file);
        server.Now = server.Now.AddSeconds(secondsDown);
        server.Start();
        Connect();
        return LogIn();
    }

    /// <summary>Deletes all files of the character, including backups. The next login after a restart creates a new character.</summary>
    public void LoseCharacter()
    {
        foreach (string file in Directory.GetFiles(World.Options.DataFolder, $"{Id}.json*", SearchOption.AllDirectories))
            File.Delete(file);
    }

    /// <summary>Returns all saved data of the character, to compare before and after.</summary>
    public string SavedState()
    {
        // Sections are created when first used, which must not look like a change.
        foreach (var ask in SectionProperties) ask.Invoke(null, [Player]);
        return Player.Sections.Apart!.ToText() + Player.Sections.ToText();
    }

    /// <summary>Checks that no change was made without marking its section for saving; it would be lost now.</summary>
    static void AssertIsSaved(Sections file)
    {
        var known = JsonNode.Parse(file.ToText())!["Sections"]!;
        foreach (var (name, saved) in JsonNode.Parse(file.SavedText)!["Sections"]!.AsObject())
            Assert.True(Holds(known[name], saved), $"{name} is {known[name]}\nand was saved as {saved}");

        // A file from an earlier version may lack members that exist now.
        static bool Holds(JsonNode? known, JsonNode? saved) => (known, saved) switch
        {
            (JsonObject now, JsonObject then) => then.All(member => Holds(now[member.Key], member.Value)),
            (JsonArray now, JsonArray then) => now.Count == then.Count && now.Zip(then, Holds).All(isSame => isSame),
            _ => JsonNode.DeepEquals(known, saved),
        };
    }

    static string NewFolder() => Path.Combine(RunFolder.Path, $"{Guid.NewGuid():N}");

    void Connect() => session = new Session(World, body => Received.Add(Messages.FromBody(body.ToArray())), () => { });

    sealed class TestServer
    {
        readonly ServerOptions options;

        public TestServer(ServerOptions options, DateTime? now = null)
        {
            Now = now ?? Now;
            this.options = options with { UtcNow = () => Now, Failed = ExceptionDispatchInfo.Throw };
            Start();
        }

        public World World { get; private set; } = null!;
        public DateTime Now { get; set; } = new(2030, 1, 7, 12, 0, 0, DateTimeKind.Utc);

        public void Start() => World = new World(options);
    }
}
