namespace LocalServer;

/// <summary>
/// The messages that were received and sent, in order. Nothing is recorded unless the server's options ask for it. Can be read on any
/// thread.
/// </summary>
sealed class Recorder(bool isOn)
{
    readonly List<IMessage> messages = [];

    /// <summary>Class names of the messages in both directions. Their endings tell them apart.</summary>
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
