using System.Collections.Concurrent;

namespace LocalServer;

/// <summary>Where the doors are: the root URL of the HTTP routes, gateway and chat as host:port, and the gateway's public key.</summary>
sealed record Addresses(string Web, string Gate, string PublicKey, string Chat = "");

/// <summary>The one loop that changes what the server knows. Only <see cref="Post"/> may be called from other threads.</summary>
sealed class World
{
    /// <summary>The number by which clients know this server.</summary>
    public const int HomeServer = 1;

    readonly BlockingCollection<Action> queue = [];
    readonly WorldFiles files;
    readonly List<Action> closings = [];

    /// <summary>The piece of work that is being done right now.</summary>
    Turn? turn;

    /// <summary>While the work of an earlier time is being done, that time.</summary>
    long? moment;

    DateTimeOffset nextSecond;
    bool allAreLoaded;

    public World(ServerOptions options)
    {
        PType.RegisterAll();
        Options = options;

        // The places on the map are read from the file where this server's clients look for them.
        if (Tables.Find<CMapSize>(HomeServer) is { RandomUnit: > 0 } map)
            Tables.Repoint(typeof(CRandomMapUnit), TableSet.PlacesFile(map.RandomUnit));

        Random = options.Seed is { } seed ? new Random(seed) : new Random();
        Recorder = new Recorder(options.Record);
        Script = new FaultScript(this);
        files = new WorldFiles(this);
        Features = new FeatureSet(this);
        Shared.Get<ServerClock>().PutForward(options.Later);
        files.FindCharacters();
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

    /// <summary>The players who are playing right now.</summary>
    public IEnumerable<Player> Present => Players.Where(player => player.Session != null);

    /// <summary>
    /// Every character, logged in or not. The first question reads all their files, and from then on what they wait for happens in time.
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
    /// The time of what happens now, in milliseconds: a timed event has its own, however late it is caught up with.
    /// </summary>
    public long Moment => moment ?? NowMilliseconds;

    /// <inheritdoc cref="Moment"/>
    public DateTimeOffset Time => DateTimeOffset.FromUnixTimeMilliseconds(Moment);

    /// <summary>
    /// What happens now was due more than a second ago. Months of such deeds may follow, so don't tell players of each, but how things are
    /// in the end, at the next <see cref="SecondPassed"/>.
    /// </summary>
    public bool IsCatchingUp => Moment < NowMilliseconds - 1000;

    DateTimeOffset MachineTime => new(DateTime.SpecifyKind(Options.UtcNow(), DateTimeKind.Utc));

    /// <inheritdoc cref="WorldFiles.FindPlayer"/>
    public Player? FindPlayer(long id) => files.FindPlayer(id);

    /// <summary>Null also for a character whose file can't be read, which is reported as a failure.</summary>
    public Player? TryFindPlayer(long id)
    {
        Player? player = null;
        Guard(() => player = FindPlayer(id));
        return player;
    }

    /// <summary>Does work that belongs to an earlier time, in milliseconds.</summary>
    public void At(long time, Action work)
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
    /// Does work that changes nothing, so that what it asks for isn't compared with the disk. Use it for what comes every second.
    /// </summary>
    public void Look(Action work)
    {
        var marks = files.All.Select(file => (file, file.Mark)).ToArray();
        work();
        foreach (var (file, mark) in marks) file.Mark = mark;
    }

    public void Post(Action work) => queue.Add(work);

    /// <summary>
    /// Does what is due and what waits in the queue, saves, and only then answers: no kill takes back what a client was told.
    /// </summary>
    public void Step(int waitMilliseconds = 0)
    {
        queue.TryTake(out var request, waitMilliseconds);
        Script.SendDelayed();
        Shared.Peek<ServerClock>().Follow(MachineTime);

        List<Turn> turns = [.. WhatIsDue()];
        if (request != null) turns.AddRange(WithAllThatWait(request));
        if (turns is []) return;

        files.SaveClock();
        if (!TryDo(turns)) DoOneByOne(turns);

        foreach (var close in closings) Guard(close);
        closings.Clear();
    }

    /// <summary>Timed events, and the second that has passed for each who plays.</summary>
    List<Turn> WhatIsDue()
    {
        List<Turn> turns = [];
        if (files.Loaded.Any(player => player.HasDueWork))
            turns.Add(new Turn(RaiseDue) { Refuse = RestAll });

        if (Now >= nextSecond)
        {
            nextSecond = Now.AddSeconds(1);

            // Those who play have been read. The others' files needn't hold up the start.
            var playing = files.Loaded.Where(player => player.Session != null);
            turns.AddRange(playing.Select(player => new Turn(() => player.Raise(new SecondPassed()))));
        }

        return turns;
    }

    /// <summary>Only the requests that wait right now, so that a flood of them can't keep off the answers.</summary>
    List<Turn> WithAllThatWait(Action first)
    {
        List<Turn> turns = [new(first)];
        for (int waiting = queue.Count; waiting > 0; waiting--) turns.Add(new Turn(queue.Take()));
        return turns;
    }

    /// <summary>Saves turn by turn after a common save has failed, so that only turns that change something are refused.</summary>
    void DoOneByOne(List<Turn> turns)
    {
        foreach (var one in turns)
        {
            if (!one.MayHaveChanged)
            {
                Say(one);
                continue;
            }

            // The only turn of a step has just been tried by itself.
            bool isDone = turns.Count > 1 && TryDo([one]);
            if (!isDone) Guard(one.Refuse);
        }
    }

    /// <summary>
    /// Raises what is due, for all players in the order of its times: of two who were on their way to one place while the server was down,
    /// the first still comes first.
    /// </summary>
    public void RaiseDue()
    {
        while (Players.Where(player => player.HasDueWork).MinBy(player => player.NextDue) is { } next)
            next.RaiseNext();
    }

    /// <summary>Sends what leaves the server, in order, as soon as the work of this step is on the disk.</summary>
    public void WhenSaved(Action send, Session? to = null, Type? kind = null)
    {
        if (turn != null)
            turn.Say(send, to, kind);
        else
            send();
    }

    /// <summary>Ends a connection after all that is said on it, whether the step could be saved or not.</summary>
    public void WhenDone(Action close)
    {
        if (turn != null)
            closings.Add(close);
        else
            close();
    }

    /// <summary>A request that no feature takes, or that needs a character and has none, gets no answer.</summary>
    public void Handle(Session session, IMessage request)
    {
        if (session.IsClosed) return;

        if (turn is { } asked)
        {
            asked.Asker = session;
            asked.Refuse = () => session.Refuse(asked.Answers);
        }

        Recorder.Add(request);
        if (!Script.TryFault(session, request)) Features.Handle(session, request);
    }

    public void Handle(WebCall call, Action<WebAnswer> reply)
    {
        turn?.Refuse = () => reply(new WebAnswer(507));
        var answer = new WebAnswer(500);
        Guard(() => answer = Features.Handle(call));
        Script.Reply(call, answer, given => WhenSaved(() => reply(given)));
    }

    /// <summary>Writes what has changed, at the end.</summary>
    public void Save() => files.TrySave();

    void RestAll()
    {
        foreach (var player in files.Loaded) player.Rest();
    }

    /// <returns>False when it could not be saved. Then it has not happened, and nothing was said.</returns>
    bool TryDo(IReadOnlyList<Turn> turns)
    {
        foreach (var next in turns)
        {
            int asked = files.All.Sum(file => file.Asked);
            turn = next;
            Guard(next.Run);
            next.MayHaveChanged = files.All.Sum(file => file.Asked) != asked;
        }

        turn = null;
        if (!files.TrySave()) return false;

        foreach (var done in turns) Say(done);
        return true;
    }

    void Say(Turn done)
    {
        foreach (var send in done.Said) Guard(send);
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
