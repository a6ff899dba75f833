namespace Common;

// Keeps track of unanswered requests and their callbacks.
public static partial class MessageMgr
{
    /// <summary>Requests that the server may still answer, oldest first.</summary>
    static readonly List<Request> pendingRequests = [];

    /// <summary>Callbacks registered with <see cref="Ask"/>, by type of answer and in the order of the requests.</summary>
    static readonly Dictionary<Type, Queue<Hook>> pendingCallbacks = [];

    /// <summary>Types of the answers that the current click has requested so far; null outside a click.</summary>
    static List<Type>? requestedByClick;

    /// <summary>
    /// Sends a request whose answer doesn't identify it. Since the server answers in order, each answer goes to the callback that has
    /// waited longest, after all handlers. All requests of this type must be sent through this method.
    /// </summary>
    /// <param name="silentRefusal">Whether to suppress the toast if this request is refused.</param>
    public static void Ask<TAnswer>(IRequest<TAnswer> msg, Action<TAnswer> asker, bool silentRefusal = false) where TAnswer : IMessage
    {
        pendingCallbacks.GetOrAdd(typeof(TAnswer)).Enqueue(Hook.For(asker, silentRefusal));
        Send(msg);
    }

    /// <summary>Called when a reconnect has logged the player in again. Requests from before it will never be answered.</summary>
    public static void ClearCallbacks() => pendingCallbacks.Clear();

    /// <summary>Sends a request, unless an identical one is still waiting for its answer. This protects against double clicks.</summary>
    /// <param name="asker">Called with the answer, as in <see cref="Ask"/>.</param>
    public static void SendOnce<TAnswer>(IRequest<TAnswer> msg, Action<TAnswer>? asker = null) where TAnswer : IMessage
    {
        byte[] body = MsgToBytes(msg);
        if (pendingRequests.Exists(request => request.IsAwaited && request.Body.AsSpan().SequenceEqual(body))) return;

        if (asker == null)
            Send(msg);
        else
            Ask(msg, asker);
    }

    /// <summary>Awaits an answer that isn't a message. Counts as an open request, so the player is told if the connection stalls.</summary>
    public static async Task<T> Await<T>(Task<T> answer)
    {
        Request request = new(typeof(T), []);
        pendingRequests.Add(request);
        try
        {
            return await answer;
        }
        finally
        {
            pendingRequests.Remove(request);
        }
    }

    /// <summary>Runs a click handler, and returns the types of the answers that it has requested from the server.</summary>
    public static Type[] CaptureRequests(Action use)
    {
        var outer = requestedByClick;
        List<Type> own = [];
        requestedByClick = own;
        try
        {
            use();
        }
        finally
        {
            outer?.AddRange(own);
            requestedByClick = outer;
        }

        return [.. own];
    }

    /// <summary>Whether a request for this type of answer is still open.</summary>
    public static bool IsAnswerPending(Type answer) => pendingRequests.Exists(request => request.AnswerType == answer && request.IsAwaited);

    /// <summary>
    /// Whether the player has been waiting for the server for so long that the connection may be broken. Heartbeats don't count: the player
    /// doesn't wait for them, and each late one would trigger another.
    /// </summary>
    public static bool IsOverdue() =>
        pendingRequests.Exists(static request => request.AnswerType != typeof(HeartBeatAck)
            && request is { IsLate: true, IsPassedOver: false });

    static void TrackRequest(Type answer, byte[] body)
    {
        pendingRequests.Add(new(answer, body));
        requestedByClick?.Add(answer);
    }

    static void TrackAnswer(Type answer)
    {
        // The server answers in order, so this answer belongs to the oldest request of its type.
        pendingRequests.RemoveAll(request => !request.IsAwaited);
        int answered = pendingRequests.FindIndex(request => request.AnswerType == answer);
        if (answered < 0) return;

        pendingRequests.RemoveAt(answered);
        foreach (var request in pendingRequests.Take(answered)) request.IsPassedOver = true;
    }

    static Hook? DequeueCallback(Type answer) =>
        pendingCallbacks.TryGetValue(answer, out var waiting) && waiting.TryDequeue(out var asker) ? asker : null;

    static void ClearRequests()
    {
        pendingRequests.Clear();
        pendingCallbacks.Clear();
    }

    sealed class Request(Type answer, byte[] body)
    {
        /// <summary>In seconds.</summary>
        const float MaxWait = 5;

        readonly float sentAt = Clock.RealTime;

        public Type AnswerType => answer;
        public byte[] Body => body;

        /// <summary>Whether a later request has already been answered.</summary>
        public bool IsPassedOver { get; set; }

        public bool IsLate => Clock.RealTime - sentAt >= MaxWait;

        /// <summary>
        /// Whether the server may still answer. If the answer is late and a later request has been answered, it is lost. Otherwise, the
        /// connection may only have stalled.
        /// </summary>
        public bool IsAwaited => !IsLate || !IsPassedOver;
    }
}
