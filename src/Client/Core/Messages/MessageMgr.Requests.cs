namespace Common;

// Which requests still wait for their answers, and who waits for them.
public static partial class MessageMgr
{
    /// <summary>What the server may still answer, the oldest first.</summary>
    static readonly List<Request> unanswered = [];

    /// <summary>Who waits for an answer that doesn't name him, by its class and in the order of <see cref="Ask"/>.</summary>
    static readonly Dictionary<Type, Queue<Hook>> waitingAskers = [];

    /// <summary>The answers that the running click has asked for so far; null while none runs.</summary>
    static List<Type>? askedByClick;

    /// <summary>
    /// For answers that don't say to what they belong. The server gives one after the other, so each goes to whoever has asked first, after
    /// all handlers. Then nothing else may send a request of that kind.
    /// </summary>
    /// <param name="silentRefusal">A refusal of this question brings no toast.</param>
    public static void Ask<TAnswer>(IRequest<TAnswer> msg, Action<TAnswer> asker, bool silentRefusal = false) where TAnswer : IMessage
    {
        waitingAskers.GetOrAdd(typeof(TAnswer)).Enqueue(Hook.For(asker, silentRefusal));
        Send(msg);
    }

    /// <summary>Called when a new connection has logged in: what was asked before stays without an answer.</summary>
    public static void ForgetAskers() => waitingAskers.Clear();

    /// <summary>Sends what nobody means twice: while it waits for its answer, further clicks send nothing.</summary>
    /// <param name="asker">Gets the answer in the same way as that of <see cref="Ask"/>.</param>
    public static void SendOnce<TAnswer>(IRequest<TAnswer> msg, Action<TAnswer>? asker = null) where TAnswer : IMessage
    {
        byte[] body = MsgToBytes(msg);
        if (unanswered.Exists(request => request.IsAwaited && request.Body.AsSpan().SequenceEqual(body))) return;

        if (asker == null)
            Send(msg);
        else
            Ask(msg, asker);
    }

    /// <summary>For answers that don't come as messages. While the line stands still, whoever waits reads why all the same.</summary>
    public static async Task<T> Await<T>(Task<T> answer)
    {
        Request request = new(typeof(T), []);
        unanswered.Add(request);
        try
        {
            return await answer;
        }
        finally
        {
            unanswered.Remove(request);
        }
    }

    /// <summary>Runs what a click does, and gives the answers that it has asked the server for.</summary>
    public static Type[] AskedBy(Action use)
    {
        var outer = askedByClick;
        List<Type> own = [];
        askedByClick = own;
        try
        {
            use();
        }
        finally
        {
            outer?.AddRange(own);
            askedByClick = outer;
        }

        return [.. own];
    }

    /// <summary>Whether an answer of that class has been asked for, and hasn't come yet.</summary>
    public static bool Owes(Type answer) => unanswered.Exists(request => request.Answer == answer && request.IsAwaited);

    /// <summary>
    /// Whether the server keeps the player waiting for so long that the connection may be broken. Nobody waits for a heartbeat, and each
    /// late one would bring the next.
    /// </summary>
    public static bool IsOverdue() =>
        unanswered.Exists(static request => request.Answer != typeof(HeartBeatAck) && request is { IsLate: true, IsPassedOver: false });

    static void NoteRequest(Type answer, byte[] body)
    {
        unanswered.Add(new(answer, body));
        askedByClick?.Add(answer);
    }

    static void NoteAnswer(Type answer)
    {
        // It belongs to the oldest request, since the server answers one after the other.
        unanswered.RemoveAll(request => !request.IsAwaited);
        int answered = unanswered.FindIndex(request => request.Answer == answer);
        if (answered < 0) return;

        unanswered.RemoveAt(answered);
        foreach (var request in unanswered.Take(answered)) request.IsPassedOver = true;
    }

    static Hook? TakeAsker(Type answer) =>
        waitingAskers.TryGetValue(answer, out var waiting) && waiting.TryDequeue(out var asker) ? asker : null;

    static void ForgetRequests()
    {
        unanswered.Clear();
        waitingAskers.Clear();
    }

    sealed class Request(Type answer, byte[] body)
    {
        /// <summary>In seconds.</summary>
        const float LongestWait = 5;

        readonly float sentAt = Clock.RealTime;

        public Type Answer => answer;
        public byte[] Body => body;

        /// <summary>A later request has been answered.</summary>
        public bool IsPassedOver { get; set; }

        public bool IsLate => Clock.RealTime - sentAt >= LongestWait;

        /// <summary>
        /// Whether the server may still answer. A late answer counts as lost if the request was passed over. If it wasn't, the line is to
        /// blame: it may stand still for minutes, and then the server gets all that was sent.
        /// </summary>
        public bool IsAwaited => !IsLate || !IsPassedOver;
    }
}
