namespace Common;

// Which requests still wait for their answers, and who waits for them.
public static partial class MessageMgr
{
    /// <summary>
    /// The seconds after which an answer counts as lost, if a later request has been answered. If none has, the line is to blame: it may
    /// stand still for minutes, and then the server gets all that was sent.
    /// </summary>
    const float LongestWait = 5;

    /// <summary>What the server may still answer, the oldest first.</summary>
    static readonly List<Request> unanswered = [];

    /// <summary>When the newest request was sent that has been answered.</summary>
    static float answeredUntil = float.MinValue;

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
        if (unanswered.Exists(request => IsStillAwaited(request.SentAt) && request.Body.AsSpan().SequenceEqual(body))) return;

        if (asker == null)
            Send(msg);
        else
            Ask(msg, asker);
    }

    /// <summary>For answers that don't come as messages. While the line stands still, who waits for one reads why all the same.</summary>
    public static async Task<T> Await<T>(Task<T> answer)
    {
        Request request = new(typeof(T), [], Clock.RealTime);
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
    public static bool Owes(Type answer) =>
        unanswered.Exists(request => request.Answer == answer && IsStillAwaited(request.SentAt));

    /// <summary>Whether the server may still answer what was sent at that moment.</summary>
    public static bool IsStillAwaited(float sentAt) => !IsLate(sentAt) || sentAt > answeredUntil;

    /// <summary>
    /// Whether the server keeps the player waiting for so long that the connection may be broken. Nobody waits for a heartbeat, and each
    /// late one would bring the next.
    /// </summary>
    public static bool IsOverdue() => unanswered.Exists(static request =>
        request.Answer != typeof(HeartBeatAck) && IsLate(request.SentAt) && IsStillAwaited(request.SentAt));

    static bool IsLate(float sentAt) => Clock.RealTime - sentAt >= LongestWait;

    static void NoteRequest(Type answer, byte[] body)
    {
        unanswered.Add(new(answer, body, Clock.RealTime));
        askedByClick?.Add(answer);
    }

    static void NoteAnswer(Type answer)
    {
        // It belongs to the oldest request, since the server answers one after the other. What was asked in the same moment as an answered
        // request may still get its own answer, which mustn't count for a later request.
        unanswered.RemoveAll(request => request.SentAt < answeredUntil && !IsStillAwaited(request.SentAt));
        int oldest = unanswered.FindIndex(request => request.Answer == answer);
        if (oldest < 0) return;

        answeredUntil = Math.Max(answeredUntil, unanswered[oldest].SentAt);
        unanswered.RemoveAt(oldest);
    }

    static Hook? TakeAsker(Type answer) =>
        waitingAskers.TryGetValue(answer, out var waiting) && waiting.TryDequeue(out var asker) ? asker : null;

    static void ForgetRequests()
    {
        unanswered.Clear();
        waitingAskers.Clear();
    }

    readonly record struct Request(Type Answer, byte[] Body, float SentAt);
}
