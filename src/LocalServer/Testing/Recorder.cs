namespace LocalServer;

/// <summary>What came and what went, in order. It keeps nothing unless the server's options ask for it. Any thread may read it.</summary>
sealed class Recorder(bool isOn)
{
    readonly List<IMessage> messages = [];

    /// <summary>The class names of both directions, which tell themselves apart by their endings.</summary>
    public string[] Names => [.. All<IMessage>().Select(message => message.GetType().Name)];

    public T[] All<T>() where T : IMessage
    {
        lock (messages) return [.. messages.OfType<T>()];
    }

    public void Clear()
    {
        lock (messages) messages.Clear();
    }

    public void Add(IMessage message)
    {
        if (!isOn) return;

        lock (messages) messages.Add(message.Snapshot());
    }
}
