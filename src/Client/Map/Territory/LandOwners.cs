namespace Logic;

/// <summary>The alliance that owns a place, as the player reads it.</summary>
/// <param name="Tag">Stands in brackets before the name.</param>
public readonly record struct LandOwner(string Tag, string Name)
{
    public override string ToString() => UIHelper.Tagged(Tag, Name, isApart: true);
}

/// <summary>Tells whose a place on the map is.</summary>
public sealed class LandOwners : SessionIns<LandOwners>
{
    /// <summary>
    /// What stands nearby may know it; else the server is asked. Nobody's land tells nothing, and a new question takes the place of one
    /// that is still open.
    /// </summary>
    public void Ask(Vector3 place, Action<LandOwner> tell)
    {
        EventMgr.UnregisterEvent(this);
        long id = TerritoryUtils.TerritoryLayer?.GetTerritoryId(place) ?? 0;
        if (id <= 0) return;

        if (FindNearby(id) is { } known)
        {
            tell(known);
            return;
        }

        EventMgr.RegisterEvent(TEventType.AllianceInfoDetail, Answer, this);
        LAllianceMgr.I.UnionReq(id);

        void Answer(AllianceInfo alliance)
        {
            if (alliance.Id != id) return;

            EventMgr.UnregisterEvent(this);
            tell(new(alliance.NickName, alliance.Name));
        }
    }

    static LandOwner? FindNearby(long id)
    {
        var owners = LMapEntityManager.I.GetEntitiesInView().Values.Select(entity => entity.owner);
        var owner = owners.FirstOrDefault(owner => owner?.ID == id && owner.type == OwnerTypeUnionOwner);
        return owner == null ? null : new(owner.unionNickName, owner.name);
    }
}
