namespace LocalServer;

/// <summary>One piece of the world's work with all that it wants to say. That leaves when the change is on the disk.</summary>
sealed class Turn(Action work)
{
    readonly List<(Action Send, Session? To, Type? Kind)> outbox = [];

    /// <summary>Whether the work has asked for something that is saved.</summary>
    public bool MayHaveChanged { get; set; }

    /// <summary>Whose request it is; null for what happens by itself and for web calls.</summary>
    public Session? Asker { get; set; }

    /// <summary>What is said instead when the change can't be saved. It has not happened then.</summary>
    public Action Refuse { get; set; } = () => { };

    /// <summary>The classes of the messages for the asker.</summary>
    public IEnumerable<Type> Answers => outbox.Where(message => message.To == Asker).Select(message => message.Kind).OfType<Type>();

    public void Run()
    {
        // A second try says everything anew.
        outbox.Clear();
        work();
    }

    public void Say(Action send, Session? to = null, Type? kind = null) => outbox.Add((send, to, kind));

    public IEnumerable<Action> Said => outbox.Select(message => message.Send);
}
