namespace Plorn.Chat;

/// <summary>Stores the conversations of an account on this device, in a file with one line per change.</summary>
sealed class SessionFile(string path)
{
    /// <summary>The last access in the queue. All access to the file is sequential.</summary>
    Task writing = Task.CompletedTask;

    /// <summary>
    /// Returns the stored conversations. Lines that can't be read are ignored. A line without a latest message never replaces an earlier
    /// one, so a message that was cleared returns.
    /// </summary>
    public async Task<OrderedDictionary<string, SessionInfo>> Read()
    {
        var sessions = new OrderedDictionary<string, SessionInfo>();
        foreach (string line in await Web.Run(() => Queue(ReadLines)))
        {
            if (line.Split('\t') is not [var id, var json, var deleted]) continue;

            id = Uri.UnescapeDataString(id);
            if (deleted.Equals("True", StringComparison.OrdinalIgnoreCase))
            {
                sessions.Remove(id);
                continue;
            }

            var session = Payload.Read<SessionInfo>(Uri.UnescapeDataString(json));
            if (id == "" || session?.latestMessage == null) continue;

            if (session.IsNewerThan(sessions.GetValueOrDefault(id))) sessions[id] = session;
        }

        return sessions;
    }

    /// <summary>Replaces the file by one with a single line per conversation.</summary>
    public void Rewrite(IEnumerable<KeyValuePair<string, SessionInfo>> sessions)
    {
        string content = string.Concat(sessions.Select(session => LineOf(session.Key, session.Value)));
        _ = Queue(() => SafeFile.Write(path, content));
    }

    /// <param name="session">Null if the conversation was deleted.</param>
    public void Append(string id, SessionInfo? session)
    {
        string line = LineOf(id, session);
        Queue(() =>
        {
            try
            {
                File.AppendAllText(path, line);
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"A conversation can't be saved: {fault.Message}");
            }
        });
    }

    /// <summary>Waits until all changes so far have been written or have failed, but no longer than the given time.</summary>
    public void Finish(int milliseconds) => Queue(() => { }).Wait(milliseconds);

    string[] ReadLines()
    {
        // Create the file first, since other users might be able to read one that was created by appending.
        if (!File.Exists(path)) SafeFile.Write(path, "");
        return File.ReadAllLines(path);
    }

    Task Queue(Action work) => writing = writing.ContinueWith(_ => work(), TaskScheduler.Default);

    Task<T> Queue<T>(Func<T> work)
    {
        var done = writing.ContinueWith(_ => work(), TaskScheduler.Default);
        writing = done;
        return done;
    }

    static string LineOf(string id, SessionInfo? session)
    {
        string json = session == null ? "null" : Payload.Write(session);
        return $"{Uri.EscapeDataString(id)}\t{Uri.EscapeDataString(json)}\t{session == null}\n";
    }
}
