namespace LocalServer;

/// <summary>The server's files, and the characters loaded from them. Changes in all files are saved, or rolled back, together.</summary>
sealed class WorldFiles
{
    readonly World world;
    readonly string folder;
    readonly Dictionary<long, Player> players = [];
    readonly List<Account> guests = [];

    /// <summary>Value of <see cref="ServerClock.Mark"/> when <see cref="SaveClock"/> last tried to save it.</summary>
    long savedMark;

    public WorldFiles(World world)
    {
        this.world = world;
        folder = world.Options.DataFolder;
        SavedFile.Finish(Note);
        Shared = new Sections(Path.Combine(folder, "accounts.json"));
        Chats = new Sections(Path.Combine(folder, "chats.json"));
        Alliances = new Sections(Path.Combine(folder, "alliances.json"));
        RestoreGuests();
    }

    /// <summary>State of the whole server rather than of one character.</summary>
    public Sections Shared { get; }

    /// <summary>The chats and the feed. They have their own file because they change with every message.</summary>
    public Sections Chats { get; }

    /// <summary>State of the alliances, such as their members, land, rallies and wars.</summary>
    public Sections Alliances { get; }

    /// <summary>The accounts come last, so that the file of every character they name already exists.</summary>
    public IEnumerable<Sections> All =>
    [
        .. players.Values.SelectMany(player => (Sections[])[player.Sections.Apart!, player.Sections]),
        Chats,
        Alliances,
        Shared,
    ];

    /// <summary>The characters in memory.</summary>
    public IReadOnlyCollection<Player> Loaded => players.Values;

    /// <summary>How often <see cref="TrySave"/> has failed and restored the last saved state.</summary>
    public int FailedWritings { get; private set; }

    /// <summary>
    /// The file that another program has overwritten (<see cref="Sections.IsReplaced"/>); null if there is none. From then on, the game is
    /// no longer saved, so that progress made elsewhere isn't lost.
    /// </summary>
    public string? Replaced { get; private set; }

    DirectoryInfo Characters => new(Path.Combine(folder, "characters"));

    /// <summary>Path of a file that lists the files being swapped in.</summary>
    string Note => Path.Combine(folder, "saving");

    /// <summary>Returns the character, online or not; null if no account lists it, or if its file is beyond repair.</summary>
    /// <exception cref="NewerFileException">The file was saved by a later version of the game.</exception>
    /// <exception cref="IOException">The file can't be read at the moment.</exception>
    public Player? FindPlayer(long id)
    {
        if (players.TryGetValue(id, out var player)) return player;
        if (world.Accounts.OwnerOf(id) is not { } owner) return null;

        bool hasFile = SavedFile.Exists(FileOf(id));
        var sections = new Sections(FileOf(id), apart: new Sections(LettersOf(id)));
        if (!hasFile || !sections.IsNew) return players[id] = new Player(world, id, sections);

        owner.RemoveCharacter(id);
        return null;
    }

    /// <summary>
    /// Matches accounts with character files. An account drops a character whose file is gone, and the player is told. A character that no
    /// account lists is returned to its owner: the accounts may have been lost, or restored from a copy that is older than the character.
    /// Of all the owner's characters, the one with the most progress is played next, because they may have started a new game before a copy
    /// or backup was complete.
    /// </summary>
    public void ReconcileCharacters()
    {
        foreach (string part in (string[])["characters", "letters"]) SafeFile.CreatePrivateFolder(Path.Combine(folder, part));
        var numbers = Characters.GetFiles("*.json*").Select(PlayerIdOf).Distinct();
        long[] saved = [.. numbers.Where(id => SavedFile.Exists(FileOf(id)))];

        // Check this now: at login it would be too late to tell the player the reason.
        foreach (long id in saved)
        {
            Sections.CheckReadable(FileOf(id));
            Sections.CheckReadable(LettersOf(id));
        }

        foreach (var account in world.Accounts.All)
        {
            foreach (var entry in account.Characters.Where(entry => !saved.Contains(entry.PlayerId)))
            {
                SavedFile.Report(new(FileOf(entry.PlayerId), FileOutcome.Lost));
                account.RemoveCharacter(entry.PlayerId);
            }
        }

        long[] strays = [.. saved.Where(id => world.Accounts.OwnerOf(id) == null)];
        foreach (long id in strays) world.Accounts.RestoreCharacter(id, new Sections(FileOf(id)).Peek<Owner>());
        foreach (var account in strays.Select(world.Accounts.OwnerOf).OfType<Account>().Distinct())
        {
            var furthest = account.Characters.MaxBy(entry => FindPlayer(entry.PlayerId)?.Sections.Peek<Progress>().Stage)!;
            furthest.LastLogin = world.Now.ToUnixTimeSeconds();
        }

        ReportConflictedCopy();
    }

    /// <summary>Reports one new version per start, the latest first, as players wouldn't read more at once.</summary>
    void ReportConflictedCopy()
    {
        string[] versions = [.. FindConflictedCopies()];
        var reported = Shared.Get<ToldVersions>().Files;
        reported.RemoveAll(name => !versions.Contains(name));
        if (versions.Except(reported).FirstOrDefault() is not { } version) return;

        reported.Add(version);
        SavedFile.Report(new(Path.Combine(Characters.FullName, version), FileOutcome.Second));
    }

    /// <summary>
    /// Copies that a synchronized folder keeps when a character was played on two computers, such as "100001 (conflicted copy).json". They
    /// can't be judged by their times: two computers may synchronize long after both were used.
    /// </summary>
    IEnumerable<string> FindConflictedCopies() =>
        from file in Characters.GetFiles("*.json")
        where !long.TryParse(Path.GetFileNameWithoutExtension(file.Name), out _)
        where long.TryParse(string.Concat(file.Name.TakeWhile(char.IsAsciiDigit)), out long id) && world.Accounts.OwnerOf(id) != null
        orderby file.LastWriteTimeUtc descending
        select file.Name;

    /// <summary>Either writes all changes to the disk, or restores the last saved state of everything.</summary>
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
        RollBackAll();
        return false;
    }

    /// <summary>Saves the clock separately, so that no request is refused if this fails.</summary>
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
            Shared.RollBack();
            RestoreGuests();
        }
    }

    /// <returns>False if another program has written any of the files. That can also happen while this method waits for the disk.</returns>
    /// <exception cref="IOException">The disk is full, or the folder isn't writable.</exception>
    bool TryWrite(IEnumerable<Sections> files)
    {
        if (IsOverwritten()) return false;

        SavedFile.Finish(Note);
        Sections[] changed = [.. files.Where(file => file.Prepare())];
        if (changed is []) return true;
        if (IsOverwritten()) return false;

        SavedFile.CommitTogether(Note, [.. changed.Select(file => file.Path)]);
        foreach (var file in changed) file.Commit();
        return true;
    }

    bool IsOverwritten()
    {
        if (Replaced == null && All.FirstOrDefault(file => file.IsReplaced()) is { } file)
        {
            Replaced = file.Path;
            Log.Warning($"Local server: another program has written {Replaced}, so nothing is saved any more.");
        }

        return Replaced != null;
    }

    /// <summary>Restores the last saved state. Characters that were never saved are removed.</summary>
    void RollBackAll()
    {
        foreach (var file in All) file.RollBack();
        RestoreGuests();
        foreach (var player in players.Values.Where(player => player.Sections.IsNew).ToArray())
        {
            player.Session?.LogOut();
            players.Remove(player.Id);
        }
    }

    /// <summary>Puts the guests back after the accounts were read from the file, which never contains them.</summary>
    void RestoreGuests() => Shared.Peek<Accounts>().Guests = guests;

    string FileOf(long playerId) => Path.Combine(folder, "characters", $"{playerId}.json");

    string LettersOf(long playerId) => Path.Combine(folder, "letters", $"{playerId}.json");

    /// <summary>Returns the id of the character that the file belongs to; 0 for any other file.</summary>
    static long PlayerIdOf(FileInfo file) => long.TryParse(file.Name.Split('.')[0], out long id) ? id : 0;
}

/// <summary>File names of the conflicting versions that have already been reported to the player.</summary>
sealed class ToldVersions
{
    public List<string> Files { get; } = [];
}
