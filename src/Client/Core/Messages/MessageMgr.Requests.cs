namespace Common;

// Which requests still wait for their answers, and who waits for them.
public static partial class MessageMgr
{
    /// <summary>
    /// The seconds after which an answer counts as lost, if a later request has been answered. If none has, the line is to blame: it may
    /// stand still for minutes, and then the server gets all that was sent.
    /// </summary>
    const float LongestWait = 5;

    /// <summary>Which answers may still come, and when each was asked for, the oldest first.</summary>
    static readonly List<(Type Answer, float AskedAt)> unanswered = [];

    /// <summary>When the newest request was sent that has been answered.</summary>
    static float answeredUntil = float.MinValue;

    /// <summary>When <see cref="SendOnce"/> has sent each request that it must not repeat yet.</summary>
    static readonly Dictionary<(Type Answer, string Body), float> sentOnce = [];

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
        var request = (typeof(TAnswer), Convert.ToBase64String(MsgToBytes(msg)));
        if (sentOnce.TryGetValue(request, out float sentAt) && IsStillAwaited(sentAt)) return;

        sentOnce[request] = Clock.RealTime;
        if (asker == null)
            Send(msg);
        else
            Ask(msg, asker);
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
    public static bool Owes(Type answer)
    {
        foreach (var request in unanswered)
            if (request.Answer == answer && IsStillAwaited(request.AskedAt)) return true;

        return false;
    }

    /// <summary>Whether the server may still answer what was sent at that moment.</summary>
    public static bool IsStillAwaited(float askedAt) => Clock.RealTime - askedAt < LongestWait || askedAt > answeredUntil;

    /// <summary>
    /// Whether the server keeps the player waiting for so long that the connection may be broken. Nobody waits for a heartbeat, and each
    /// late one would bring the next.
    /// </summary>
    public static bool IsOverdue()
    {
        foreach (var (answer, askedAt) in unanswered)
        {
            bool isLate = Clock.RealTime - askedAt >= LongestWait && askedAt > answeredUntil;
            if (isLate && answer != typeof(HeartBeatAck)) return true;
        }

        return false;
    }

    static void NoteRequest(Type answer)
    {
        unanswered.Add((answer, Clock.RealTime));
        askedByClick?.Add(answer);
    }

    static void NoteAnswer(Type answer)
    {
        // It belongs to the oldest request, since the server answers one after the other. What was asked in the same moment as an answered
        // request may still get its own answer, which mustn't count for a later request.
        unanswered.RemoveAll(request => request.AskedAt < answeredUntil && !IsStillAwaited(request.AskedAt));
        int oldest = unanswered.FindIndex(request => request.Answer == answer);
        if (oldest >= 0)
        {
            answeredUntil = Math.Max(answeredUntil, unanswered[oldest].AskedAt);
            unanswered.RemoveAt(oldest);
        }

        if (sentOnce.Count == 0) return;

        var requests = sentOnce.Keys.Where(request => request.Answer == answer);
        sentOnce.Remove(requests.OrderBy(request => sentOnce[request]).FirstOrDefault());
    }

    static Hook? TakeAsker(Type answer) =>
        waitingAskers.TryGetValue(answer, out var waiting) && waiting.TryDequeue(out var asker) ? asker : null;

    static void ForgetRequests()
    {
        unanswered.Clear();
        sentOnce.Clear();
        waitingAskers.Clear();
    }
}
