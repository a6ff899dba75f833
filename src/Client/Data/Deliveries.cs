namespace Logic;

/// <summary>
/// Requests that must reach the server even if the connection fails, such as the results of fights, whether the player is in the field, and
/// their posts. They are sent again at each login, even after a restart of the program, until they are answered. The server recognizes
/// repeated requests by their time or number, or by their effects.
/// </summary>
public sealed class Deliveries : SessionIns<Deliveries>
{
    const string Key = "Deliveries";

    readonly List<Delivery> unanswered = [];
    bool isInitialized;

    /// <summary>Runs again at a reconnect.</summary>
    public void Init()
    {
        if (isInitialized) return;

        isInitialized = true;
        Settle<AdventureStageFinishReq, AdventureStageFinishAck>(silentRefusal: true);
        Settle<ArenaChallengeOverReq, ArenaChallengeOverAck>(silentRefusal: true);
        Settle<AdEventEndReq, AdEventEndAck>();
        Settle<AdventureInfoReq, AdventureInfoAck>();
        Settle<CreatePostReq, CreatePostAck>();
        Settle<CreateCommentReq, CreateCommentAck>();
        foreach (string saved in GamePlayerPrefs.GetByRole(Key).Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (MessageMgr.BytesToMsg(Convert.FromBase64String(saved)) is { } request)
                unanswered.Add(new(request, IsPersistent: true));
        }
    }

    /// <param name="isKept">Whether the request is still valid after a restart of the program.</param>
    public void Send(IMessage request, bool isKept = true)
    {
        // A snapshot, since the caller may continue to modify parts of the request.
        unanswered.Add(new(request.Snapshot(), isKept));
        Save();
        MessageMgr.Send(request);
    }

    public bool IsPending<TRequest>() => unanswered.Exists(delivery => delivery.Request is TRequest);

    public void Resend()
    {
        foreach (var delivery in unanswered) MessageMgr.Send(delivery.Request);
    }

    /// <summary>Answers come in the order of the requests.</summary>
    void Settle<TRequest, TAnswer>(bool silentRefusal = false) where TAnswer : IMessage => MessageMgr.RegisterMsg<TAnswer>(this, _ =>
    {
        int oldest = unanswered.FindIndex(delivery => delivery.Request is TRequest);
        if (oldest < 0) return;

        unanswered.RemoveAt(oldest);
        Save();
    }, silentRefusal);

    void Save()
    {
        var kept = unanswered.Where(delivery => delivery.IsPersistent).Select(delivery => MessageMgr.MsgToBytes(delivery.Request));
        GamePlayerPrefs.SetByRole(Key, string.Join(' ', kept.Select(Convert.ToBase64String)));
    }

    readonly record struct Delivery(IMessage Request, bool IsPersistent);
}
