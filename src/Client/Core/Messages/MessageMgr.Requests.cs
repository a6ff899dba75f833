namespace Common;

// Which requests still wait for their answers, and who waits for them.
public static partial class MessageMgr
{
    /// <summary>The seconds after which an answer counts as lost.</summary>
    internal const float LongestWait = 5;

    /// <summary>What <see cref="SendOnce"/> has sent, by its answer, and when.</summary>
    static readonly Dictionary<(Type Answer, string Body), float> awaited = [];

    /// <summary>The answers that the server still has to give, and when each was asked for last.</summary>
    static readonly Dictionary<Type, float> owed = [];

    /// <summary>The answers that the running click has asked for so far; null while none runs.</summary>
    static List<Type>? asked;

    /// <summary>Who waits for an answer that doesn't name him, by its class and in the order of <see cref="Ask"/>.</summary>
    static readonly Dictionary<Type, Queue<Hook>> askers = [];

    /// <summary>
    /// For answers that don't say to what they belong. The server gives one after the other, so each goes to whoever has asked first, after
    /// all handlers. Then nothing else may send a request of that kind.
    /// </summary>
    /// <param name="silentRefusal">A refusal of this question brings no toast.</param>
    public static void Ask<TAnswer>(IRequest<TAnswer> msg, Action<TAnswer> asker, bool silentRefusal = false) where TAnswer : IMessage
    {
        askers.GetOrAdd(typeof(TAnswer)).Enqueue(Hook.For(asker, silentRefusal));
        Send(msg);
    }

    /// <summary>Called when a new connection has logged in: what was asked before stays without an answer.</summary>
    public static void ForgetAskers() => askers.Clear();

    /// <summary>Sends what nobody means twice: while it waits for its answer, further clicks send nothing.</summary>
    /// <param name="asker">Gets the answer in the same way as that of <see cref="Ask"/>.</param>
    public static void SendOnce<TAnswer>(IRequest<TAnswer> msg, Action<TAnswer>? asker = null) where TAnswer : IMessage
    {
        var request = (typeof(TAnswer), Convert.ToBase64String(MsgToBytes(msg)));
        if (awaited.TryGetValue(request, out float sentAt) && Clock.RealTime - sentAt < LongestWait) return;

        awaited[request] = Clock.RealTime;
        if (asker == null)
            Send(msg);
        else
            Ask(msg, asker);
    }

    /// <summary>Runs what a click does, and gives the answers that it has asked the server for.</summary>
    public static Type[] AskedBy(Action use)
    {
        var outer = asked;
        List<Type> own = [];
        asked = own;
        try
        {
            use();
        }
        finally
        {
            outer?.AddRange(own);
            asked = outer;
        }

        return [.. own];
    }

    /// <summary>Whether an answer of that class has been asked for, and hasn't come yet.</summary>
    public static bool Owes(Type answer) => owed.TryGetValue(answer, out float askedAt) && Clock.RealTime - askedAt < LongestWait;

    static void NoteOwed(Type answer)
    {
        owed[answer] = Clock.RealTime;
        asked?.Add(answer);
    }

    static void ForgetRequests()
    {
        awaited.Clear();
        owed.Clear();
        askers.Clear();
    }

    /// <summary>Forgets the request that has been answered: the oldest, since the server answers one after the other.</summary>
    static void ForgetOldestAwaited(Type answer)
    {
        var requests = awaited.Keys.Where(request => request.Answer == answer);
        awaited.Remove(requests.OrderBy(request => awaited[request]).FirstOrDefault());
    }
}
