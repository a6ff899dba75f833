namespace Logic;

/// <summary>
/// Requests that must reach the server even if the connection fails, such as the results of fights and the player's posts. They are sent
/// again at each login until they are answered, some of them even after a restart of the program. So the server must be able to handle
/// repeated requests.
/// </summary>
public sealed class RequestOutbox : SessionIns<RequestOutbox>
{
    const string Key = "Deliveries";

    readonly List<QueuedRequest> pendingRequests = [];
    bool isInitialized;

    /// <summary>Runs again at a reconnect.</summary>
    public void Init()
    {
        if (isInitialized) return;

        isInitialized = true;
        RemoveOnAnswer<AdventureStageFinishReq, AdventureStageFinishAck>(silentRefusal: true);
        RemoveOnAnswer<ArenaChallengeOverReq, ArenaChallengeOverAck>(silentRefusal: true);
        RemoveOnAnswer<AdEventEndReq, AdEventEndAck>();
        RemoveOnAnswer<AdventureInfoReq, AdventureInfoAck>();
        RemoveOnAnswer<CreatePostReq, CreatePostAck>();
        RemoveOnAnswer<CreateCommentReq, CreateCommentAck>();
        foreach (string saved in GamePlayerPrefs.GetByRole(Key).Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (MessageMgr.BytesToMsg(Convert.FromBase64String(saved)) is { } request)
                pendingRequests.Add(new(request, IsPersistent: true));
        }
    }

    /// <param name="isKept">Whether the request is still valid after a restart of the program.</param>
    public void Send(IMessage request, bool isKept = true)
    {
        // A snapshot, since the caller may continue to modify parts of the request.
        pendingRequests.Add(new(request.Snapshot(), isKept));
        Save();
        MessageMgr.Send(request);
    }

    public bool IsPending<TRequest>() => pendingRequests.Exists(delivery => delivery.Request is TRequest);

    public void Resend()
    {
        foreach (var delivery in pendingRequests) MessageMgr.Send(delivery.Request);
    }

    /// <summary>Answers come in the order of the requests.</summary>
    void RemoveOnAnswer<TRequest, TAnswer>(bool silentRefusal = false) where TAnswer : IMessage =>
        MessageMgr.RegisterMsg<TAnswer>(this, _ =>
        {
            int oldest = pendingRequests.FindIndex(delivery => delivery.Request is TRequest);
            if (oldest < 0) return;

            pendingRequests.RemoveAt(oldest);
            Save();
        }, silentRefusal);

    void Save()
    {
        var persistent = pendingRequests.Where(delivery => delivery.IsPersistent)
            .Select(delivery => MessageMgr.MsgToBytes(delivery.Request));
        GamePlayerPrefs.SetByRole(Key, string.Join(' ', persistent.Select(Convert.ToBase64String)));
    }

    readonly record struct QueuedRequest(IMessage Request, bool IsPersistent);
}
