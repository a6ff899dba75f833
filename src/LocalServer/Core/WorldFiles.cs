namespace LocalServer;

/// <summary>
/// The server's files, and the characters that were read from them. What has changed in all of them is saved or taken back together.
/// </summary>
sealed class WorldFiles
{
    readonly World world;
    readonly string folder;
    readonly Dictionary<long, Player> players = [];
    readonly List<Account> guests = [];

    /// <inheritdoc cref="ServerClock.Mark"/>
    long savedMark;

    public WorldFiles(World world)
    {
        this.world = world;
        folder = world.Options.DataFolder;
        SavedFile.Finish(Note);
        Shared = new Sections(Path.Combine(folder, "accounts.json"));
        Chats = new Sections(Path.Combine(folder, "chats.json"));
        Alliances = new Sections(Path.Combine(folder, "alliances.json"));
        LetGuestsIn();
    }

    /// <summary>What is saved for the whole server rather than for one character.</summary>
    public Sections Shared { get; }

    /// <summary>What was said in the chat. It is apart from the rest because it changes with every line.</summary>
    public Sections Chats { get; }

    /// <summary>The alliances that players have to do with. They are apart because they grow.</summary>
    public Sections Alliances { get; }

    /// <summary>The accounts come last: one that names a character has its file.</summary>
    public IEnumerable<Sections> All =>
    [
        .. players.Values.SelectMany(player => (Sections[])[player.Sections.Apart!, player.Sections]),
        Chats,
        Alliances,
        Shared,
    ];

    /// <summary>The characters whose files have been read so far.</summary>
    public IReadOnlyCollection<Player> Loaded => players.Values;

    /// <summary>How often something could not be saved. Then nothing of what was said has left the server.</summary>
    public int FailedWritings { get; private set; }

    /// <summary>
    /// The file that somebody else has written meanwhile (<see cref="Sections.IsReplaced"/>). From then on nothing is saved any more, or
    /// what was played elsewhere would be lost.
    /// </summary>
    public string? Replaced { get; private set; }

    DirectoryInfo Characters => new(Path.Combine(folder, "characters"));

    /// <summary>Names the files that are being swapped in.</summary>
    string Note => Path.Combine(folder, "saving");

    /// <summary>The character, logged in or not; null for an id that was never given out, or whose file is lost for good.</summary>
    /// <exception cref="LaterFileException">A later program has saved it.</exception>
    public Player? FindPlayer(long id)
    {
        if (players.TryGetValue(id, out var player)) return player;
        if (world.Accounts.OwnerOf(id) is not { } owner) return null;

        bool hasFile = SavedFile.Exists(FileOf(id));
        var sections = new Sections(FileOf(id), apart: new Sections(LettersOf(id)));
        if (!hasFile || !sections.IsNew) return players[id] = new Player(world, id, sections);

        owner.Forget(id);
        return null;
    }

    /// <summary>
    /// An account whose character is gone forgets it, and the player is told. A character that no account names goes back to its owner: the
    /// accounts may be lost or, after a damage, older than it. Of all that are his the one furthest on is played next, since he may have begun
    /// anew before the whole of a copy or a backup was there.
    /// </summary>
    public void FindCharacters()
    {
        foreach (string part in (string[])["characters", "letters"]) SafeFile.OwnFolder(Path.Combine(folder, part));
        var numbers = Characters.GetFiles("*.json*").Select(NumberOf).Distinct();
        long[] saved = [.. numbers.Where(id => SavedFile.Exists(FileOf(id)))];

        // At the login it would be too late to say why.
        foreach (long id in saved)
        {
            Sections.Expect(FileOf(id));
            Sections.Expect(LettersOf(id));
        }

        foreach (var account in world.Accounts.All)
        {
            foreach (var entry in account.Characters.Where(entry => !saved.Contains(entry.PlayerId)))
            {
                SavedFile.Report(new(FileOf(entry.PlayerId), FileFate.Lost));
                account.Forget(entry.PlayerId);
            }
        }

        long[] strays = [.. saved.Where(id => world.Accounts.OwnerOf(id) == null)];
        foreach (long id in strays) world.Accounts.Adopt(id, new Sections(FileOf(id)).Peek<Owner>());
        foreach (var account in strays.Select(world.Accounts.OwnerOf).OfType<Account>().Distinct())
        {
            var furthest = account.Characters.MaxBy(entry => FindPlayer(entry.PlayerId)?.Sections.Peek<Progress>().Stage)!;
            furthest.LastLogin = world.Now.ToUnixTimeSeconds();
        }

        ReportVersion();
    }

    /// <summary>Tells the player of one at each start, the latest first: he wouldn't read more at once.</summary>
    void ReportVersion()
    {
        string[] versions = [.. FindVersions()];
        var told = Shared.Get<ToldVersions>().Files;
        told.RemoveAll(name => !versions.Contains(name));
        if (versions.Except(told).FirstOrDefault() is not { } version) return;

        told.Add(version);
        SavedFile.Report(new(Path.Combine(Characters.FullName, version), FileFate.Second));
    }

    /// <summary>
    /// What a synchronized folder keeps of a character that was played in two places, such as "100001 (conflicted copy).json". Its time says
    /// nothing: two places may meet long after both were played.
    /// </summary>
    IEnumerable<string> FindVersions() =>
        from file in Characters.GetFiles("*.json")
        where !long.TryParse(Path.GetFileNameWithoutExtension(file.Name), out _)
        where long.TryParse(string.Concat(file.Name.TakeWhile(char.IsAsciiDigit)), out long id) && world.Accounts.OwnerOf(id) != null
        orderby file.LastWriteTimeUtc descending
        select file.Name;

    /// <summary>Either all that has changed is on the disk afterwards, or everything is again as it was saved.</summary>
    public bool TrySave()
    {
        try
        {
            if (TryWrite(All)) return true;
        }
        catch (IOException refusal)
        {
            Log.Error($"Local server: {refusal.Message}");
        }

        FailedWritings++;
        TakeAllBack();
        return false;
    }

    /// <summary>Saves the clock by itself, since nobody should be refused anything when that fails.</summary>
    public void SaveClock()
    {
        if (Shared.Peek<ServerClock>().Mark == savedMark) return;

        savedMark = Shared.Get<ServerClock>().Mark;
        try
        {
            TryWrite([Shared]);
        }
        catch (IOException refusal)
        {
            Log.Warning($"Local server: {refusal.Message}");
            Shared.TakeBack();
            LetGuestsIn();
        }
    }

    /// <returns>False if somebody else has written any of the files. He may do so while this waits for the disk.</returns>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    bool TryWrite(IEnumerable<Sections> files)
    {
        if (IsOvertaken()) return false;

        SavedFile.Finish(Note);
        Sections[] changed = [.. files.Where(file => file.Prepare())];
        if (changed is []) return true;
        if (IsOvertaken()) return false;

        SavedFile.CommitTogether(Note, [.. changed.Select(file => file.Path)]);
        foreach (var file in changed) file.Accept();
        return true;
    }

    bool IsOvertaken()
    {
        if (Replaced == null && All.FirstOrDefault(file => file.IsReplaced()) is { } file)
        {
            Replaced = file.Path;
            Log.Warning($"Local server: somebody else has written {Replaced}, so nothing is saved any more.");
        }

        return Replaced != null;
    }

    /// <summary>Goes back to what is saved. A character that never was saved is gone.</summary>
    void TakeAllBack()
    {
        foreach (var file in All) file.TakeBack();
        LetGuestsIn();
        foreach (var player in players.Values.Where(player => player.Sections.IsNew).ToArray())
        {
            player.Session?.Leave();
            players.Remove(player.Id);
        }
    }

    /// <summary>Accounts that were just read know no guests, since those are never saved.</summary>
    void LetGuestsIn() => Shared.Peek<Accounts>().Guests = guests;

    string FileOf(long playerId) => Path.Combine(folder, "characters", $"{playerId}.json");

    string LettersOf(long playerId) => Path.Combine(folder, "letters", $"{playerId}.json");

    /// <summary>The id of the character whose file it is; 0 for any other file.</summary>
    static long NumberOf(FileInfo file) => long.TryParse(file.Name.Split('.')[0], out long id) ? id : 0;
}

/// <summary>The names of the other versions of characters that the player has been told of.</summary>
sealed class ToldVersions
{
    public List<string> Files { get; } = [];
}
