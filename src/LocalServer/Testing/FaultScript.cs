namespace LocalServer;

/// <summary>
/// Deliberate faults for tests. A fault for a message class or route affects the next one, or several if <c>times</c> is given. Further
/// faults for the same one wait for their turn. When an answer is sent, the feature has already done its work, so a fault only changes
/// what the client sees.
/// </summary>
sealed class FaultScript(World world)
{
    public const int Always = int.MaxValue;

    readonly List<Fault> faults = [];
    readonly PriorityQueue<Action, (DateTimeOffset Time, long Turn)> delayed = new();

    /// <summary>Numbers the delayed messages, so that those with the same time stay in order.</summary>
    long lastTurn;

    /// <summary>When this reaches 0, the connection is closed instead of passing on the message.</summary>
    int messagesUntilCut;

    /// <summary>In seconds: the delay of messages to clients that have no fault of their own.</summary>
    public double Lateness { get; set; }

    public bool HasDelayedMessages => delayed.Count > 0;

    public void Replace<T>(Func<T, IMessage> other, int times = 1) where T : IMessage =>
        OnMessage<T>(times, (session, answer) => session.Transmit(other((T)answer.Snapshot())));

    public void Change<T>(Action<T> change, int times = 1) where T : IMessage => Replace<T>(answer =>
    {
        change(answer);
        return answer;
    }, times);

    /// <summary>Delays an answer by some seconds of the server's clock. Later answers can overtake it.</summary>
    public void Delay<T>(double seconds, int times = 1) where T : IMessage =>
        OnMessage<T>(times, (session, answer) => TransmitAfter(seconds, session, answer));

    public void Double<T>(int times = 1) where T : IMessage => OnMessage<T>(times, (session, answer) =>
    {
        session.Transmit(answer);
        session.Transmit(answer);
    });

    public void Drop<T>(int times = 1) where T : IMessage => OnMessage<T>(times, (_, _) => { });

    /// <summary>Closes the connection instead of sending the message or, for a request, handling it.</summary>
    public void CutBefore<T>(int times = 1) where T : IMessage => OnMessage<T>(times, (session, _) => session.Close());

    public void CutAfter<T>(int times = 1) where T : IMessage => OnMessage<T>(times, (session, answer) =>
    {
        session.Transmit(answer);
        session.Close();
    });

    /// <summary>Closes the connection instead of passing on the n-th message from now, counting both directions.</summary>
    public void CutAt(int message) => messagesUntilCut = message;

    /// <summary>Runs an action just before the message is sent or, for a request, handled.</summary>
    public void Before<T>(Action work) where T : IMessage => OnMessage<T>(1, (session, message) =>
    {
        work();
        if (typeof(T).Name.EndsWith("Req"))
            world.Features.Handle(session, message);
        else
            session.Transmit(message);
    });

    public void ReplaceWeb(string path, WebAnswer other, int times = 1) => OnWeb(path, times, (_, reply) => reply(other));

    public void DelayWeb(string path, double seconds, int times = 1) =>
        OnWeb(path, times, (answer, reply) => Schedule(seconds, () => reply(answer)));

    /// <summary>Removes the faults for message classes and routes that haven't happened yet.</summary>
    public void Clear()
    {
        lock (faults) faults.Clear();
    }

    /// <summary>
    /// If a fault is due, lets it happen instead of passing on the message, in either direction. Returns false if there is none.
    /// </summary>
    public bool TryInject(Session session, IMessage message)
    {
        if (messagesUntilCut > 0)
        {
            messagesUntilCut--;
            if (messagesUntilCut == 0)
            {
                session.Close();
                return true;
            }
        }

        if (Take<Action<Session, IMessage>>(message.GetType().Name) is not { } fault) return false;

        fault(session, message);
        return true;
    }

    public void Send(Session session, IMessage message)
    {
        if (TryInject(session, message)) return;

        if (Lateness > 0)
            TransmitAfter(Lateness, session, message);
        else
            session.Transmit(message);
    }

    public void Reply(WebCall call, WebAnswer answer, Action<WebAnswer> reply)
    {
        if (Take<Action<WebAnswer, Action<WebAnswer>>>(call.Path) is { } fault)
            fault(answer, reply);
        else
            reply(answer);
    }

    public void SendDelayed()
    {
        while (delayed.TryPeek(out _, out var due) && due.Time <= world.Now) delayed.Dequeue()();
    }

    void TransmitAfter(double seconds, Session session, IMessage message)
    {
        var asItWas = message.Snapshot();
        Schedule(seconds, () => session.Transmit(asItWas));
    }

    void Schedule(double seconds, Action send) => delayed.Enqueue(send, (world.Now.AddSeconds(seconds), ++lastTurn));

    void OnMessage<T>(int times, Action<Session, IMessage> instead) => Add(new Fault(typeof(T).Name, instead) { Left = times });

    void OnWeb(string path, int times, Action<WebAnswer, Action<WebAnswer>> instead) => Add(new Fault(path, instead) { Left = times });

    void Add(Fault fault)
    {
        lock (faults) faults.Add(fault);
    }

    T? Take<T>(string name) where T : Delegate
    {
        lock (faults)
        {
            var fault = faults.Find(fault => fault.Name == name && fault.Left > 0);
            fault?.Left -= 1;
            return fault?.Instead as T;
        }
    }

    sealed record Fault(string Name, Delegate Instead)
    {
        public int Left { get; set; }
    }
}
