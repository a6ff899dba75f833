namespace LocalServer;

/// <summary>A unit of work of the world, with the messages that it sends. They go out once its changes are on the disk.</summary>
sealed class Turn(Action work)
{
    readonly List<(Action Send, Session? To, Type? Kind)> outbox = [];

    /// <summary>Whether the work has requested any saved state for changing it.</summary>
    public bool MayHaveChanged { get; set; }

    /// <summary>The session that sent the request; null for all other work, such as timed events and web calls.</summary>
    public Session? Asker { get; set; }

    /// <summary>Runs in place of sending the messages if the changes couldn't be saved and were rolled back.</summary>
    public Action Refuse { get; set; } = () => { };

    /// <summary>Classes of the messages addressed to <see cref="Asker"/>.</summary>
    public IEnumerable<Type> Answers => outbox.Where(message => message.To == Asker).Select(message => message.Kind).OfType<Type>();

    public void Run()
    {
        // A second attempt produces all messages again.
        outbox.Clear();
        work();
    }

    public void AddOutgoing(Action send, Session? to = null, Type? kind = null) => outbox.Add((send, to, kind));

    public IEnumerable<Action> Outgoing => outbox.Select(message => message.Send);
}
