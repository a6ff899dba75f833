using System.Collections.Concurrent;

namespace LocalServer;

/// <summary>Where the doors are: the root URL of the HTTP routes, gateway and chat as host:port, and the gateway's public key.</summary>
sealed record Addresses(string Web, string Gate, string PublicKey, string Chat = "");

/// <summary>All that the server knows, and the one loop that changes it. Only <see cref="Post"/> may be called from other threads.</summary>
sealed class World
{
    readonly BlockingCollection<Action> queue = [];
    readonly Dictionary<long, Player> players = [];
    readonly Queue<Action> outbox = [];
    bool isWorking;

    public World(ServerOptions options)
    {
        PType.RegisterAll();
        Options = options;
        Random = options.Seed is { } seed ? new Random(seed) : new Random();
        Recorder = new Recorder(options.Record);
        Script = new FaultScript(this);
        Shared = new Sections(Path.Combine(options.DataFolder, "accounts.json"));
        Chats = new Sections(Path.Combine(options.DataFolder, "chats.json"));
        Features = new FeatureSet(this);
        Shared.Get<ServerClock>().PutForward(options.Later);

        // A kill between the two files of a new character: its client has never heard of it, and makes another.
        foreach (var account in Accounts.All) account.Characters.RemoveAll(entry => !File.Exists(FileOf(entry.PlayerId)));
    }

    public ServerOptions Options { get; }
    public TableSet Tables => Options.Tables;
    public Random Random { get; }
    public FeatureSet Features { get; }
    public Recorder Recorder { get; }
    public FaultScript Script { get; }
    public Addresses Addresses { get; set; } = new("", "", "");

    /// <summary>What is saved for the whole server rather than for one character.</summary>
    public Sections Shared { get; }

    /// <summary>What was said. It is apart from the rest because it changes with every line.</summary>
    public Sections Chats { get; }

    public Accounts Accounts => Shared.Get<Accounts>();

    public DateTimeOffset Now => Shared.Get<ServerClock>().Read(new(DateTime.SpecifyKind(Options.UtcNow(), DateTimeKind.Utc)));

    /// <summary>The character, logged in or not; null for an id that was never given out.</summary>
    /// <exception cref="InvalidDataException">Its file can't be read.</exception>
    public Player? FindPlayer(long id)
    {
        if (players.TryGetValue(id, out var player)) return player;
        if (Accounts.OwnerOf(id) == null) return null;

        return players[id] = new Player(this, id, new Sections(FileOf(id)));
    }

    /// <summary>Null also for a character whose file can't be read, which is reported as a failure.</summary>
    public Player? TryFindPlayer(long id)
    {
        Player? player = null;
        Guard(() => player = FindPlayer(id));
        return player;
    }

    public void Post(Action work) => queue.Add(work);

    /// <summary>Does what is due and what waits in the queue, saves, and only then answers: no kill takes back what a client was told.</summary>
    public void Step(int waitMilliseconds = 0)
    {
        queue.TryTake(out var work, waitMilliseconds);
        Script.SendDelayed();
        var due = players.Values.Where(player => player.HasDueWork).ToArray();
        if (work == null && due is []) return;

        isWorking = true;
        foreach (var player in due) Guard(player.RaiseDue);

        // Only what is there now, so that a flood of requests can't keep off the answers.
        for (int waiting = queue.Count; work != null; work = waiting-- > 0 ? queue.Take() : null) Guard(work);
        isWorking = false;

        Guard(Save);
        while (outbox.TryDequeue(out var send)) Guard(send);
    }

    /// <summary>For all that leaves the server. It keeps its order, and waits until the work of this step is on the disk.</summary>
    public void WhenSaved(Action send)
    {
        if (isWorking)
            outbox.Enqueue(send);
        else
            send();
    }

    /// <summary>A request that no feature takes, or that needs a character and has none, gets no answer.</summary>
    public void Handle(Session session, IMessage request)
    {
        if (session.IsClosed) return;

        Recorder.Add(request, fromClient: true, session);
        if (Script.Admits(session, request)) Features.Handle(session, request);
    }

    public void Handle(WebCall call, Action<WebAnswer> reply)
    {
        var answer = new WebAnswer(500);
        Guard(() => answer = Features.Handle(call));
        Script.Reply(call, answer, given => WhenSaved(() => reply(given)));
    }

    /// <summary>Writes what has changed. Accounts go first: a character's file without its account would be found by the next new player.</summary>
    public void Save()
    {
        Shared.Save();
        Guard(Chats.Save);
        foreach (var player in players.Values) Guard(player.Sections.Save);
    }

    string FileOf(long playerId) => Path.Combine(Options.DataFolder, "characters", $"{playerId}.json");

    void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            Options.Failed(error);
        }
    }
}
