namespace LocalServer;

/// <summary>One client's connection, from before it has said who it is.</summary>
sealed class Session(World world, Action<ReadOnlySpan<byte>> sendBody, Action closeConnection)
{
    readonly CodedOutputStream writer = new();

    /// <summary>Null before the login and after a log-out.</summary>
    public Player? Player { get; private set; }

    /// <summary>The id of the device on which the character is played; empty when the client names none.</summary>
    public string Device { get; set; } = "";

    public bool IsClosed { get; private set; }

    /// <summary>Encodes at once, so the message may share lists with the saved state.</summary>
    public void Send(IMessage message) => world.Script.Send(this, message);

    /// <summary>Plays the character from now on. Whoever played it until now is told and dropped.</summary>
    public void Enter(Player player)
    {
        if (player.Session is { } other && other != this)
        {
            other.Send(new KickoutNtf { reason = KickoutReasonOtherLogin });
            other.Close();
        }

        Leave();
        Player = player;
        player.Session = this;
    }

    public void Leave()
    {
        if (Player is not { } left) return;

        left.Session = null;
        Player = null;
        left.Raise(new LoggedOut());
    }

    public void Close()
    {
        Leave();
        IsClosed = true;
        world.WhenDone(closeConnection);
    }

    /// <summary>Tells the client that nothing has happened: each answer becomes a refusal, and the player reads why.</summary>
    public void Refuse(IEnumerable<Type> answers)
    {
        Type[] refused = [.. answers];
        if (refused.Contains(typeof(LoginAck))) Leave();

        Player?.Raise(new TakenBack());
        foreach (var answer in refused)
        {
            if (Activator.CreateInstance(answer) is not IResultMessage refusal) continue;

            refusal.Result = ErrCodeServerData;
            Transmit(refusal);
        }

        Transmit(new ErrCodeNtf { err = ErrCodeServerData });
    }

    /// <summary>Sends past the fault script.</summary>
    public void Transmit(IMessage message)
    {
        if (IsClosed) return;

        world.Recorder.Add(message);
        byte[] body = message.ToBody(writer).ToArray();
        world.WhenSaved(() => sendBody(body), this, message.GetType());
    }
}
