namespace Plorn.Chat;

/// <summary>
/// The conversations of an account with their latest messages, by the address of the other side. They survive a restart in a file of one
/// line for each change.
/// </summary>
sealed class SessionList(string file, IChatClientHandler handler, Func<string, bool> isSelf)
{
    readonly OrderedDictionary<string, SessionInfo> sessions = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>All that touches the file, one after another.</summary>
    Task writing = Task.CompletedTask;

    public IReadOnlyDictionary<string, SessionInfo> All => sessions;

    /// <summary>Whether the file is read and written at all.</summary>
    public bool IsKept { get; set; } = true;

    /// <summary>Adds what the file holds of earlier days, and leaves one line for each conversation in it.</summary>
    public async void Load()
    {
        if (!IsKept) return;

        string problem = "";
        try
        {
            string[] lines = await Web.Run(() => Queue(ReadLines));
            foreach (var (id, stored) in Fold(lines))
            {
                if (IsNewer(stored, sessions.GetValueOrDefault(id))) sessions[id] = stored;
            }

            string whole = string.Concat(sessions.Select(session => LineOf(session.Key, session.Value)));
            _ = Queue(() => SafeFile.Write(file, whole));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            problem = fault.Message;
        }

        handler.OnSessionListInit(problem == "", problem);
    }

    /// <summary>Every message that was sent, received or found in the archive comes by here.</summary>
    public void Note(ChatMessage message)
    {
        string id = isSelf(message.from) ? message.to : message.from;
        if (id == "") return;

        var known = sessions.GetValueOrDefault(id);
        if (known is { hasLatestMessage: true } && known.latestMessage.timeStamp >= message.timeStamp) return;

        Store(id, (known ?? new()) with { latestMessage = message, hasLatestMessage = true });
        if (known == null)
            handler.OnSessionListUpdate();
        else
            handler.OnSessionUpdate([id]);
    }

    /// <summary>Adds a room in which nothing was said yet.</summary>
    public void NoteRoom(string id)
    {
        if (id == "" || sessions.ContainsKey(id)) return;

        Store(id, new SessionInfo());
        handler.OnSessionListUpdate();
    }

    public void SetMeta(IReadOnlyDictionary<string, string> metas) =>
        Change(metas.Keys, (id, session) => session with { meta = metas[id] });

    /// <summary>The conversation stays, as if nothing had been said.</summary>
    public void ClearLatestMessage(IEnumerable<string> ids) => Change(ids, (_, session) => session with { hasLatestMessage = false });

    public void Delete(IEnumerable<string> ids)
    {
        string[] gone = [.. ids.Where(id => sessions.Remove(id))];
        foreach (string id in gone) Append(LineOf(id, null));
        if (gone is not []) handler.OnSessionListUpdate();
    }

    /// <summary>Waits until every change so far has been written or has failed.</summary>
    public void Finish(int milliseconds) => Queue(() => { }).Wait(milliseconds);

    string[] ReadLines()
    {
        // What is only added to later is for this user's eyes too.
        if (!File.Exists(file)) SafeFile.Write(file, "");
        return File.ReadAllLines(file);
    }

    void Change(IEnumerable<string> ids, Func<string, SessionInfo, SessionInfo> change)
    {
        string[] known = [.. ids.Where(sessions.ContainsKey)];
        foreach (string id in known) Store(id, change(id, sessions[id]));
        if (known is not []) handler.OnSessionUpdate(known);
    }

    void Store(string id, SessionInfo session)
    {
        sessions[id] = session;
        Append(LineOf(id, session));
    }

    void Append(string line)
    {
        if (!IsKept) return;

        Queue(() =>
        {
            try
            {
                File.AppendAllText(file, line);
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"A conversation isn't stored: {fault.Message}");
            }
        });
    }

    Task Queue(Action work) => writing = writing.ContinueWith(_ => work(), TaskScheduler.Default);

    Task<T> Queue<T>(Func<T> work)
    {
        var done = writing.ContinueWith(_ => work(), TaskScheduler.Default);
        writing = done;
        return done;
    }

    static bool IsNewer(SessionInfo session, SessionInfo? known) =>
        known == null || session.hasLatestMessage && session.latestMessage.timeStamp >= known.latestMessage.timeStamp;

    /// <summary>The state after all lines. One that can't be read counts for nothing.</summary>
    static OrderedDictionary<string, SessionInfo> Fold(string[] lines)
    {
        var folded = new OrderedDictionary<string, SessionInfo>();
        foreach (string line in lines)
        {
            if (line.Split('\t') is not [var id, var json, var deleted]) continue;

            id = Uri.UnescapeDataString(id);
            if (deleted.Equals("True", StringComparison.OrdinalIgnoreCase))
            {
                folded.Remove(id);
                continue;
            }

            var session = Payload.Read<SessionInfo>(Uri.UnescapeDataString(json));
            if (id == "" || session?.latestMessage == null) continue;

            if (IsNewer(session, folded.GetValueOrDefault(id))) folded[id] = session;
        }

        return folded;
    }

    /// <param name="session">Null for one that was deleted.</param>
    static string LineOf(string id, SessionInfo? session)
    {
        string json = session == null ? "null" : Payload.Write(session);
        return $"{Uri.EscapeDataString(id)}\t{Uri.EscapeDataString(json)}\t{session == null}\n";
    }
}
