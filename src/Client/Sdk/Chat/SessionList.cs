namespace Plorn.Chat;

/// <summary>Conversations of an account with their latest messages, by the address of the other side. Persists across sessions.</summary>
sealed class SessionList(SessionFile file, IChatClientHandler handler, Func<string, bool> isSelf)
{
    readonly OrderedDictionary<string, SessionInfo> sessions = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, SessionInfo> All => sessions;

    /// <summary>Whether conversations are loaded from and stored in the file.</summary>
    public bool IsKept { get; set; } = true;

    /// <summary>Adds the conversations stored in the file.</summary>
    public async void Load()
    {
        if (!IsKept) return;

        string problem = "";
        try
        {
            foreach (var (id, stored) in await file.Read())
            {
                if (stored.IsNewerThan(sessions.GetValueOrDefault(id))) sessions[id] = stored;
            }

            file.Rewrite(sessions);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            problem = fault.Message;
        }

        handler.OnSessionListInit(problem == "", problem);
    }

    /// <summary>Makes a message the latest of its conversation if it is newer than the current one.</summary>
    public void Note(ChatMessage message)
    {
        string id = isSelf(message.from) ? message.to : message.from;
        if (id == "") return;

        var existing = sessions.GetValueOrDefault(id);
        if (existing is { hasLatestMessage: true } && existing.latestMessage.timeStamp >= message.timeStamp) return;

        Store(id, (existing ?? new()) with { latestMessage = message, hasLatestMessage = true });
        if (existing == null)
            handler.OnSessionListUpdate();
        else
            handler.OnSessionUpdate([id]);
    }

    /// <summary>Adds a room without a latest message, unless it is in the list already.</summary>
    public void AddRoom(string id)
    {
        if (id == "" || sessions.ContainsKey(id)) return;

        Store(id, new SessionInfo());
        handler.OnSessionListUpdate();
    }

    public void SetMeta(IReadOnlyDictionary<string, string> metas) =>
        Change(metas.Keys, (id, session) => session with { meta = metas[id] });

    /// <summary>Keeps the conversations, but as if they had no messages. Stored messages return at the next login.</summary>
    public void ClearLatestMessage(IEnumerable<string> ids) => Change(ids, (_, session) => session with { hasLatestMessage = false });

    public void Delete(IEnumerable<string> ids)
    {
        string[] removedIds = [.. ids.Where(id => sessions.Remove(id))];
        foreach (string id in removedIds) Write(id, null);
        if (removedIds is not []) handler.OnSessionListUpdate();
    }

    /// <inheritdoc cref="SessionFile.Finish"/>
    public void Finish(int milliseconds) => file.Finish(milliseconds);

    void Change(IEnumerable<string> ids, Func<string, SessionInfo, SessionInfo> change)
    {
        string[] knownIds = [.. ids.Where(sessions.ContainsKey)];
        foreach (string id in knownIds) Store(id, change(id, sessions[id]));
        if (knownIds is not []) handler.OnSessionUpdate(knownIds);
    }

    void Store(string id, SessionInfo session)
    {
        sessions[id] = session;
        Write(id, session);
    }

    /// <param name="session">Null if the conversation was deleted.</param>
    void Write(string id, SessionInfo? session)
    {
        if (IsKept) file.Append(id, session);
    }
}
