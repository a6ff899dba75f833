namespace LocalServer;

/// <summary>What came and what went, in order. It keeps nothing unless the server's options ask for it. Any thread may read it.</summary>
sealed class Recorder(bool isOn)
{
    readonly List<Entry> entries = [];

    public IReadOnlyList<Entry> Entries
    {
        get
        {
            lock (entries) return [.. entries];
        }
    }

    /// <summary>The class names of both directions, which tell themselves apart by their endings.</summary>
    public string[] Names => [.. Entries.Select(entry => entry.Message.GetType().Name)];

    public T[] All<T>() where T : IMessage => [.. Entries.Select(entry => entry.Message).OfType<T>()];

    public void Clear()
    {
        lock (entries) entries.Clear();
    }

    public void Add(IMessage message, bool fromClient, Session session)
    {
        if (!isOn) return;

        lock (entries) entries.Add(new Entry(message.Snapshot(), fromClient, session.Player?.Id ?? 0));
    }

    /// <param name="PlayerId">0 before the login.</param>
    public sealed record Entry(IMessage Message, bool FromClient, long PlayerId);
}
