using System.Collections.Concurrent;

namespace LocalServer;

/// <summary>The server's endpoints: root URL of the HTTP routes, gateway and chat as host:port, and the gateway's public key.</summary>
sealed record Addresses(string Web, string Gate, string PublicKey, string Chat = "");

/// <summary>The server's main loop, the only place where its state changes. Other threads change it through <see cref="Post"/>.</summary>
sealed class World
{
    /// <summary>The id of this server, as clients know it.</summary>
    public const int HomeServerId = 1;

    readonly BlockingCollection<Action> queue = [];
    readonly WorldFiles files;
    readonly List<Action> closings = [];

    /// <summary>The unit of work in progress; null in between.</summary>
    Turn? turn;

    /// <summary>The time to which the current work belongs if that isn't now; otherwise null.</summary>
    long? moment;

    DateTimeOffset nextSecond;
    bool allAreLoaded;

    public World(ServerOptions options)
    {
        PType.RegisterAll();
        Options = options;

        // Read the places on the map from the same file as the clients of this server.
        if (Tables.Find<CMapSize>(HomeServerId) is { RandomUnit: > 0 } map)
            Tables.OverridePath(typeof(CRandomMapUnit), TableSet.PositionsFile(map.RandomUnit));

        Random = options.Seed is { } seed ? new Random(seed) : new Random();
        Recorder = new Recorder(options.Record);
        Script = new FaultScript(this);
        files = new WorldFiles(this);
        Features = new FeatureSet(this);
        Shared.Get<ServerClock>().Advance(options.Later);
        files.ReconcileCharacters();
    }

    public ServerOptions Options { get; }
    public TableSet Tables => Options.Tables;
    public Random Random { get; }
    public FeatureSet Features { get; }
    public Recorder Recorder { get; }
    public FaultScript Script { get; }
    public Addresses Addresses { get; set; } = new("", "", "");

    /// <inheritdoc cref="WorldFiles.Shared"/>
    public Sections Shared => files.Shared;

    /// <inheritdoc cref="WorldFiles.Chats"/>
    public Sections Chats => files.Chats;

    /// <inheritdoc cref="WorldFiles.Alliances"/>
    public Sections Alliances => files.Alliances;

    public Accounts Accounts => Shared.Get<Accounts>();

    /// <summary>Players who are online.</summary>
    public IEnumerable<Player> OnlinePlayers => Players.Where(player => player.Session != null);

    /// <summary>
    /// All characters, online or not. The first access loads all their files; from then on, their timed events are raised on time.
    /// </summary>
    public IReadOnlyList<Player> Players
    {
        get
        {
            if (!allAreLoaded)
            {
                allAreLoaded = true;
                foreach (var entry in Accounts.All.SelectMany(account => account.Characters).ToArray())
                    TryFindPlayer(entry.PlayerId);
            }

            return [.. files.Loaded];
        }
    }

    /// <inheritdoc cref="WorldFiles.FailedWritings"/>
    public int FailedWritings => files.FailedWritings;

    /// <inheritdoc cref="WorldFiles.Replaced"/>
    public string? ReplacedFile => files.Replaced;

    public DateTimeOffset Now => Shared.Peek<ServerClock>().Read(MachineTime);

    public long NowMilliseconds => Now.ToUnixTimeMilliseconds();

    /// <summary>
    /// The time of the current event in milliseconds. For a timed event, this is when it was due, however late it is caught up on.
    /// </summary>
    public long Moment => moment ?? NowMilliseconds;

    /// <summary>The same as <see cref="Moment"/>, as a date.</summary>
    public DateTimeOffset Time => DateTimeOffset.FromUnixTimeMilliseconds(Moment);

    /// <summary>
    /// True if the current event was due more than a second ago. There may be months of events to catch up on, so don't notify players of
    /// each one, but send them the final state at the next <see cref="SecondPassed"/>.
    /// </summary>
    public bool IsCatchingUp => Moment < NowMilliseconds - 1000;

    DateTimeOffset MachineTime => new(DateTime.SpecifyKind(Options.UtcNow(), DateTimeKind.Utc));

    /// <inheritdoc cref="WorldFiles.FindPlayer"/>
    public Player? FindPlayer(long id) => files.FindPlayer(id);

    /// <summary>
    /// Like <see cref="FindPlayer"/>, but also returns null if the character's file can't be read, which is reported as a failure.
    /// </summary>
    public Player? TryFindPlayer(long id)
    {
        Player? player = null;
        Guard(() => player = FindPlayer(id));
        return player;
    }

    /// <summary>Runs work that belongs to another time, given in milliseconds.</summary>
    public void RunAt(long time, Action work)
    {
        var outer = moment;
        moment = time;
        try
        {
            work();
        }
        finally
        {
            moment = outer;
        }
    }

    /// <summary>
    /// Runs read-only work. The sections that it requests aren't checked for changes, so use it for reading every second.
    /// </summary>
    public void RunReadOnly(Action work)
    {
        var marks = files.All.Select(file => (file, file.Mark)).ToArray();
        work();
        foreach (var (file, mark) in marks) file.Mark = mark;
    }

    public void Post(Action work) => queue.Add(work);

    /// <summary>
    /// Runs due events and queued requests, saves the changes, and only then sends the answers. Nothing that was confirmed to a client is
    /// lost if the process is killed.
    /// </summary>
    public void Step(int waitMilliseconds = 0)
    {
        queue.TryTake(out var request, waitMilliseconds);
        Script.SendDelayed();
        Shared.Peek<ServerClock>().Follow(MachineTime);

        List<Turn> turns = [.. GetDueTurns()];
        if (request != null) turns.AddRange(GetQueuedTurns(request));
        if (turns is []) return;

        files.SaveClock();
        if (!TryRun(turns)) RunOneByOne(turns);

        foreach (var close in closings) Guard(close);
        closings.Clear();
    }

    /// <summary>Returns the due timed events and, once a second, a <see cref="SecondPassed"/> for each player who is online.</summary>
    List<Turn> GetDueTurns()
    {
        List<Turn> turns = [];
        if (files.Loaded.Any(player => player.HasDueWork))
            turns.Add(new Turn(RaiseDueEvents) { Refuse = RestAllPlayers });

        if (Now >= nextSecond)
        {
            nextSecond = Now.AddSeconds(1);

            // Players who are online have been loaded. Reading the files of all others would only delay the start.
            var playing = files.Loaded.Where(player => player.Session != null);
            turns.AddRange(playing.Select(player => new Turn(() => player.Raise(new SecondPassed()))));
        }

        return turns;
    }

    /// <summary>Takes only the requests that are in the queue right now, so that a flood of new ones can't hold back the answers.</summary>
    List<Turn> GetQueuedTurns(Action first)
    {
        List<Turn> turns = [new(first)];
        for (int waiting = queue.Count; waiting > 0; waiting--) turns.Add(new Turn(queue.Take()));
        return turns;
    }

    /// <summary>Retries the turns with changes one by one, after saving all turns together has failed.</summary>
    void RunOneByOne(List<Turn> turns)
    {
        foreach (var one in turns)
        {
            if (!one.MayHaveChanged)
            {
                SendOutgoing(one);
                continue;
            }

            // If the step has only one turn, that has just been tried on its own.
            bool isDone = turns.Count > 1 && TryRun([one]);
            if (!isDone) Guard(one.Refuse);
        }
    }

    /// <summary>
    /// Raises the due events of all players in chronological order. If two players were marching to the same spot while the server was
    /// down, the one who was due first still arrives first.
    /// </summary>
    public void RaiseDueEvents()
    {
        while (Players.Where(player => player.HasDueWork).MinBy(player => player.NextDue) is { } next)
            next.RaiseNextEvent();
    }

    /// <summary>Runs an action that sends something as soon as the work of this step is on the disk, in the order of the calls.</summary>
    public void SendAfterSave(Action send, Session? to = null, Type? kind = null)
    {
        if (turn != null)
            turn.AddOutgoing(send, to, kind);
        else
            send();
    }

    /// <summary>Closes a connection after everything has been sent on it, whether or not the step could be saved.</summary>
    public void CloseAfterStep(Action close)
    {
        if (turn != null)
            closings.Add(close);
        else
            close();
    }

    /// <summary>Requests that no feature handles, or that need a character when there is none, get no answer.</summary>
    public void Handle(Session session, IMessage request)
    {
        if (session.IsClosed) return;

        if (turn is { } current)
        {
            current.Asker = session;
            current.Refuse = () => session.Refuse(current.Answers);
        }

        Recorder.Add(request);
        if (!Script.TryInject(session, request)) Features.Handle(session, request);
    }

    public void Handle(WebCall call, Action<WebAnswer> reply)
    {
        turn?.Refuse = () => reply(new WebAnswer(507));
        var answer = new WebAnswer(500);
        Guard(() => answer = Features.Handle(call));
        Script.Reply(call, answer, given => SendAfterSave(() => reply(given)));
    }

    /// <summary>Saves all changes when the server shuts down.</summary>
    public void Save() => files.TrySave();

    void RestAllPlayers()
    {
        foreach (var player in files.Loaded) player.Rest();
    }

    /// <returns>False if the work couldn't be saved. It was then rolled back, and no messages were sent.</returns>
    bool TryRun(IReadOnlyList<Turn> turns)
    {
        foreach (var next in turns)
        {
            int countBefore = files.All.Sum(file => file.Asked);
            turn = next;
            Guard(next.Run);
            next.MayHaveChanged = files.All.Sum(file => file.Asked) != countBefore;
        }

        turn = null;
        if (!files.TrySave()) return false;

        foreach (var done in turns) SendOutgoing(done);
        return true;
    }

    void SendOutgoing(Turn done)
    {
        foreach (var send in done.Outgoing) Guard(send);
    }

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
