using System.Collections.Concurrent;

namespace LocalServer;

/// <summary>Where the doors are: the root URL of the HTTP routes, gateway and chat as host:port, and the gateway's public key.</summary>
sealed record Addresses(string Web, string Gate, string PublicKey, string Chat = "");

/// <summary>
/// All that the server knows, and the one loop that changes it. Only <see cref="Post"/> may be called from other threads.
/// </summary>
sealed class World
{
    /// <summary>The number by which clients know this server.</summary>
    public const int HomeServer = 1;

    readonly BlockingCollection<Action> queue = [];
    readonly Dictionary<long, Player> players = [];
    readonly List<Action> closings = [];
    readonly List<Account> guests = [];

    /// <summary>The piece of work that is being done right now.</summary>
    Turn? turn;

    /// <summary>While the work of an earlier time is being done, that time.</summary>
    long? moment;

    /// <inheritdoc cref="ServerClock.Mark"/>
    long savedMark;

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
        SavedFile.Finish(Note);
        Shared = new Sections(Path.Combine(options.DataFolder, "accounts.json"));
        Chats = new Sections(Path.Combine(options.DataFolder, "chats.json"));
        Alliances = new Sections(Path.Combine(options.DataFolder, "alliances.json"));
        Features = new FeatureSet(this);
        Shared.Get<ServerClock>().PutForward(options.Later);

        FindCharacters();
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

    /// <summary>What was said in the chat. It is apart from the rest because it changes with every line.</summary>
    public Sections Chats { get; }

    /// <summary>The alliances that players have to do with. They are apart because they grow.</summary>
    public Sections Alliances { get; }

    /// <summary>The saved accounts. The guests among them aren't saved, so they are put in at each question.</summary>
    public Accounts Accounts
    {
        get
        {
            var accounts = Shared.Get<Accounts>();
            accounts.Guests = guests;
            return accounts;
        }
    }

    /// <summary>The players who are playing right now.</summary>
    public IEnumerable<Player> Present => Players.Where(player => player.Session != null);

    /// <summary>Every character, logged in or not. The first question reads all their files.</summary>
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

            return [.. players.Values];
        }
    }

    /// <summary>How often something could not be saved. Then nothing of what was said has left the server.</summary>
    public int FailedWritings { get; private set; }

    public DateTimeOffset Now
    {
        get
        {
            var machineTime = DateTime.SpecifyKind(Options.UtcNow(), DateTimeKind.Utc);
            return Shared.Peek<ServerClock>().Read(new(machineTime));
        }
    }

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

    /// <summary>The character, logged in or not; null for an id that was never given out, or whose file is lost for good.</summary>
    /// <exception cref="LaterFileException">A later program has saved it.</exception>
    public Player? FindPlayer(long id)
    {
        if (players.TryGetValue(id, out var player)) return player;
        if (Accounts.OwnerOf(id) is not { } owner) return null;

        bool hasFile = SavedFile.Exists(FileOf(id));
        var sections = new Sections(FileOf(id), apart: new Sections(Path.Combine(Options.DataFolder, "letters", $"{id}.json")));
        if (!hasFile || !sections.IsNew) return players[id] = new Player(this, id, sections);

        owner.Forget(id);
        return null;
    }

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
        var marks = Files.Select(file => (file, file.Mark)).ToArray();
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

        List<Turn> turns = [.. WhatIsDue()];
        if (request != null) turns.AddRange(WithAllThatWait(request));
        if (turns is []) return;

        SaveTime();
        if (!TryDo(turns)) DoOneByOne(turns);

        foreach (var close in closings) Guard(close);
        closings.Clear();
    }

    /// <summary>Timed events, and the second that has passed for each who plays.</summary>
    List<Turn> WhatIsDue()
    {
        List<Turn> turns = [];
        if (players.Values.Any(player => player.HasDueWork))
            turns.Add(new Turn(RaiseDue) { Refuse = RestAll });

        if (Now >= nextSecond)
        {
            nextSecond = Now.AddSeconds(1);
            var playing = players.Values.Where(player => player.Session != null);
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
    public void Save() => TrySaveAll();

    /// <summary>The accounts come last: one that names a character has its file.</summary>
    IEnumerable<Sections> Files =>
    [
        .. players.Values.SelectMany(player => (Sections[])[player.Sections.Apart!, player.Sections]),
        Chats,
        Alliances,
        Shared,
    ];

    void RestAll()
    {
        foreach (var player in players.Values) player.Rest();
    }

    /// <returns>False when it could not be saved. Then it has not happened, and nothing was said.</returns>
    bool TryDo(IReadOnlyList<Turn> turns)
    {
        foreach (var next in turns)
        {
            int asked = Files.Sum(file => file.Asked);
            turn = next;
            Guard(next.Run);
            next.MayHaveChanged = Files.Sum(file => file.Asked) != asked;
        }

        turn = null;
        if (!TrySaveAll()) return false;

        foreach (var done in turns) Say(done);
        return true;
    }

    void Say(Turn done)
    {
        foreach (var send in done.Said) Guard(send);
    }

    /// <summary>Either all that has changed is on the disk afterwards, or everything is again as it was saved.</summary>
    bool TrySaveAll()
    {
        try
        {
            SavedFile.Finish(Note);
            Sections[] changed = [.. Files.Where(file => file.Prepare())];
            SavedFile.CommitTogether(Note, [.. changed.Select(file => file.Path)]);
            foreach (var file in changed) file.Accept();
            return true;
        }
        catch (IOException refusal)
        {
            Log.Error($"Local server: {refusal.Message}");
            FailedWritings++;
            TakeAllBack();
            return false;
        }
    }

    /// <summary>Goes back to what is saved. A character that never was saved is gone.</summary>
    void TakeAllBack()
    {
        foreach (var file in Files) file.TakeBack();
        foreach (var player in players.Values.Where(player => player.Sections.IsNew).ToArray())
        {
            player.Session?.Leave();
            players.Remove(player.Id);
        }
    }

    /// <summary>Saves the clock by itself, since nobody should be refused anything when that fails.</summary>
    void SaveTime()
    {
        // Only a reading moves the clock's mark.
        _ = Now;
        if (Shared.Peek<ServerClock>().Mark == savedMark) return;

        savedMark = Shared.Get<ServerClock>().Mark;
        try
        {
            SavedFile.Finish(Note);
            Shared.Save();
        }
        catch (IOException refusal)
        {
            Log.Warning($"Local server: {refusal.Message}");
            Shared.TakeBack();
        }
    }

    /// <summary>The id of the character whose file it is; 0 for any other file.</summary>
    static long NumberOf(FileInfo file) => long.TryParse(file.Name.Split('.')[0], out long id) ? id : 0;

    /// <summary>
    /// An account whose character is gone forgets it, and the player is told. A character that no account names goes back to its owner: the
    /// accounts may be lost or, after a damage, older than it.
    /// </summary>
    void FindCharacters()
    {
        var folder = Directory.CreateDirectory(Path.GetDirectoryName(FileOf(0))!);
        var numbers = folder.GetFiles("*.json*").Select(NumberOf).Distinct();
        long[] saved = [.. numbers.Where(id => SavedFile.Exists(FileOf(id)))];
        foreach (var account in Accounts.All)
        {
            foreach (var entry in account.Characters.Where(entry => !saved.Contains(entry.PlayerId)))
            {
                SavedFile.Report(new FileTrouble(FileOf(entry.PlayerId), IsRestored: false));
                account.Forget(entry.PlayerId);
            }
        }

        foreach (long id in saved.Where(id => Accounts.OwnerOf(id) == null))
            Accounts.Adopt(id, new Sections(FileOf(id)).Peek<Owner>());
    }

    /// <summary>Names the files that are being swapped in.</summary>
    string Note => Path.Combine(Options.DataFolder, "saving");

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
