namespace Logic;

/// <summary>Buildings and wall flags in other players' cities. The player's own are returned without a request.</summary>
public sealed class PlayerBuildingInfoCachePool(Func<List<UnifyBuilding>> ownBuildings, Func<List<CityWallSlot>> ownSlots)
    : BasePlayerInfoCachePool
{
    const int MaxPerRequest = 100;

    protected override void RegistAckImpl() => MessageMgr.RegisterMsg<UnifyBuildingAck>(this, OnUnifyBuildingAck);

    protected override void UnregistAckImpl() => MessageMgr.UnregisterMsg(this);

    protected override void SendRequestImpl(long playerID) { }

    protected override bool InternalGetSelfInfo(Type infoType, out object? info)
    {
        info = null;
        if (infoType == typeof(List<UnifyBuilding>)) info = ownBuildings();
        if (infoType == typeof(List<CityWallSlot>)) info = ownSlots();
        return info != null;
    }

    protected override void Update(float deltaTime)
    {
        if (TakeUnrequested(MaxPerRequest) is { } players)
            MessageMgr.Send(new UnifyBuildingReq { IDs = players });
    }

    void OnUnifyBuildingAck(UnifyBuildingAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        foreach (var info in answer.infos) m_UserInfoReqDict.Remove(info.ID);
        foreach (var info in answer.infos)
        {
            UpdateUserInfoCache(info.ID, typeof(List<UnifyBuilding>), (typeof(List<UnifyBuilding>), info.buildings));
            UpdateUserInfoCache(info.ID, typeof(List<CityWallSlot>), (typeof(List<CityWallSlot>), info.slots));
        }
    }
}
