namespace Logic;

/// <summary>The alliance that owns a position on the map, as displayed to the player.</summary>
/// <param name="Tag">Shown in brackets in front of the name.</param>
public readonly record struct LandOwner(string Tag, string Name)
{
    public override string ToString() => UIHelper.Tagged(Tag, Name, isApart: true);
}

/// <summary>Finds out which alliance owns a position on the map.</summary>
public sealed class LandOwners : SessionIns<LandOwners>
{
    /// <summary>
    /// Passes the owner to the callback. Uses the data of nearby entities if possible, and asks the server otherwise. If the land has no
    /// owner, the callback isn't called. A new request replaces a pending one.
    /// </summary>
    public void Ask(Vector3 place, Action<LandOwner> callback)
    {
        EventMgr.UnregisterEvent(this);
        long id = TerritoryUtils.TerritoryLayer?.GetTerritoryId(place) ?? 0;
        if (id <= 0) return;

        if (FindNearby(id) is { } nearby)
        {
            callback(nearby);
            return;
        }

        EventMgr.RegisterEvent(TEventType.AllianceInfoDetail, OnAllianceInfo, this);
        LAllianceMgr.I.UnionReq(id);

        void OnAllianceInfo(AllianceInfo alliance)
        {
            if (alliance.Id != id) return;

            EventMgr.UnregisterEvent(this);
            callback(new(alliance.NickName, alliance.Name));
        }
    }

    static LandOwner? FindNearby(long id)
    {
        var owners = LMapEntityManager.I.GetEntitiesInView().Values.Select(entity => entity.owner);
        var owner = owners.FirstOrDefault(owner => owner?.ID == id && owner.type == OwnerTypeUnionOwner);
        return owner == null ? null : new(owner.unionNickName, owner.name);
    }
}
