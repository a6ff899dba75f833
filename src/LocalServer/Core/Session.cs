namespace LocalServer;

/// <summary>The connection of one client. It exists before the client has logged in.</summary>
sealed class Session(World world, Action<ReadOnlySpan<byte>> sendBody, Action closeConnection)
{
    readonly CodedOutputStream writer = new();

    /// <summary>Null before login and after logout.</summary>
    public Player? Player { get; private set; }

    /// <summary>Id of the device on which the character is played; empty if the client hasn't sent one.</summary>
    public string Device { get; set; } = "";

    public bool IsClosed { get; private set; }

    /// <summary>Doesn't keep the message, so it may share lists with the saved state.</summary>
    public void Send(IMessage message) => world.Script.Send(this, message);

    /// <summary>Starts playing the character on this connection. Another client that was playing it is notified and disconnected.</summary>
    public void Enter(Player player)
    {
        if (player.Session is { } other && other != this)
        {
            other.Send(new KickoutNtf { reason = KickoutReasonOtherLogin });
            other.Close();
        }

        LogOut();
        Player = player;
        player.Session = this;
    }

    public void LogOut()
    {
        if (Player is not { } left) return;

        left.Session = null;
        Player = null;
        left.Raise(new LoggedOut());
    }

    public void Close()
    {
        LogOut();
        IsClosed = true;
        world.CloseAfterStep(closeConnection);
    }

    /// <summary>
    /// Tells the client that its request was rolled back: answers with an error code become refusals, other messages are dropped, and the
    /// player is shown an error message.
    /// </summary>
    public void Refuse(IEnumerable<Type> answers)
    {
        Type[] refused = [.. answers];
        if (refused.Contains(typeof(LoginAck))) LogOut();

        Player?.Raise(new RequestRolledBack());
        foreach (var answer in refused)
        {
            if (Activator.CreateInstance(answer) is not IResultMessage refusal) continue;

            refusal.Result = ErrCodeServerData;
            Transmit(refusal);
        }

        Transmit(new ErrCodeNtf { err = ErrCodeServerData });
    }

    /// <summary>Sends a message without passing it through the fault script.</summary>
    public void Transmit(IMessage message)
    {
        if (IsClosed) return;

        world.Recorder.Add(message);
        byte[] body = message.ToBody(writer).ToArray();
        world.SendAfterSave(() => sendBody(body), this, message.GetType());
    }
}
