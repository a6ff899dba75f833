namespace Plorn.Chat;

/// <summary>The conversations of an account on this device, in a file of one line for each change.</summary>
sealed class SessionFile(string path)
{
    /// <summary>All that touches the file, one after another.</summary>
    Task writing = Task.CompletedTask;

    /// <summary>The state after all changes. A line that can't be read counts for nothing.</summary>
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

    /// <summary>Leaves one line for each of these conversations.</summary>
    public void Rewrite(IEnumerable<KeyValuePair<string, SessionInfo>> sessions)
    {
        string whole = string.Concat(sessions.Select(session => LineOf(session.Key, session.Value)));
        _ = Queue(() => SafeFile.Write(path, whole));
    }

    /// <param name="session">Null for one that was deleted.</param>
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
                Log.Warning($"A conversation isn't stored: {fault.Message}");
            }
        });
    }

    /// <summary>Waits until every change so far has been written or has failed.</summary>
    public void Finish(int milliseconds) => Queue(() => { }).Wait(milliseconds);

    string[] ReadLines()
    {
        // What is only added to later is for this user's eyes too.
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
