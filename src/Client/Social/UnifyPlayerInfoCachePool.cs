namespace Logic;

/// <summary>Public profiles of players. All pending requests are sent together.</summary>
public sealed class UnifyPlayerInfoCachePool : BasePlayerInfoCachePool
{
    const float Interval = 1;

    float nextRequestTime;

    /// <summary>
    /// Sends the pending requests in the next frame, unless that was done within the last second. This keeps windows from staying empty,
    /// and still combines the requests of all rows in a list.
    /// </summary>
    public void RequestThrottled()
    {
        if (Clock.Time < nextRequestTime) return;

        nextRequestTime = Clock.Time + Interval;
        RoutineMgr.DelayFrameCall(1, Ask);
    }

    protected override void RegistAckImpl() => MessageMgr.RegisterMsg<UnifyPlayerInfosAck>(this, OnUnifyPlayerInfosAck);

    protected override void UnregistAckImpl() => MessageMgr.UnregisterMsg(this);

    protected override void SendRequestImpl(long playerID) { }

    protected override void Update(float deltaTime) => Ask();

    void Ask()
    {
        if (TakeUnrequested() is not { } players) return;

        nextRequestTime = Clock.Time + Interval;
        MessageMgr.Send(new UnifyPlayerInfosReq { targetIDs = players });
    }

    void OnUnifyPlayerInfosAck(UnifyPlayerInfosAck answer)
    {
        foreach (var info in answer.infos) m_UserInfoReqDict.Remove(info.ID);
        foreach (var info in answer.infos)
            UpdateUserInfoCache(info.ID, typeof(UnifyPlayerInfo), (typeof(UnifyPlayerInfo), info));
    }
}
