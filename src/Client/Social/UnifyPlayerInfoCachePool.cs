namespace Logic;

/// <summary>The public records of other players. Once a second all that are wanted go into one request.</summary>
public sealed class UnifyPlayerInfoCachePool : BasePlayerInfoCachePool
{
    const float Interval = 1;

    float nextAsking;

    /// <summary>
    /// Asks in the next frame, with all the rows of a list at once, unless that was done a moment ago. Somebody may be looking
    /// at an empty window.
    /// </summary>
    public void AskUnlessBusy()
    {
        if (Clock.Time < nextAsking) return;

        nextAsking = Clock.Time + Interval;
        RoutineMgr.DelayFrameCall(1, Ask);
    }

    protected override void RegistAckImpl() => MessageMgr.RegisterMsg<UnifyPlayerInfosAck>(this, OnUnifyPlayerInfosAck);

    protected override void UnregistAckImpl() => MessageMgr.UnregisterMsg(this);

    protected override void SendRequestImpl(long playerID) { }

    protected override void Update(float deltaTime) => Ask();

    void Ask()
    {
        if (TakeUnasked() is not { } players) return;

        nextAsking = Clock.Time + Interval;
        MessageMgr.Send(new UnifyPlayerInfosReq { targetIDs = players });
    }

    void OnUnifyPlayerInfosAck(UnifyPlayerInfosAck answer)
    {
        foreach (var info in answer.infos) m_UserInfoReqDict.Remove(info.ID);
        foreach (var info in answer.infos)
            UpdateUserInfoCache(info.ID, typeof(UnifyPlayerInfo), (typeof(UnifyPlayerInfo), info));
    }
}
