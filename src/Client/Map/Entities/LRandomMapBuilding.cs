namespace Logic;

/// <summary>The altars, which the client creates from a table, and the nearest of the buildings that alliances fight over.</summary>
public sealed class LRandomMapBuilding : SessionIns<LRandomMapBuilding>
{
    /// <summary>The types of <see cref="CRandomMapUnit"/>.</summary>
    const int WarBuilding = 1, Altar = 2;

    /// <summary>Debug option for map designers. False to hide all altars.</summary>
    public bool enable = true;

    /// <summary>Debug option for map designers. True to hide the buildings that alliances fight over.</summary>
    public bool closeServerWarBuilding;

    readonly Dictionary<long, EntityInfo> altars = [];
    readonly List<CRandomMapUnit> warBuildings = [];

    /// <summary>The altars in the last requested area.</summary>
    List<long> lastInViewList = [];

    /// <summary>The one nearest to the player's city, among the buildings that alliances fight over.</summary>
    public CRandomMapUnit? cityNearWarBuilding
    {
        get
        {
            var city = LPlayer.I.GetMainCityPosition();
            return warBuildings.MinBy(unit => Vector3.DistanceSquared(unit.Pos, city));
        }
    }

    public void InitInfo(IReadOnlyList<CRandomMapUnit> units)
    {
        altars.Clear();
        foreach (var unit in units.Where(unit => unit.Type == Altar))
            altars[unit.Id] = AltarAt(unit);

        warBuildings.Clear();
        warBuildings.AddRange(units.Where(unit => unit.Type == WarBuilding));
    }

    public EntityInfo? GetEntityInfo(long entityId) => altars.GetValueOrDefault(entityId);

    /// <summary>Called when a new area is requested. Adds the altars there, and removes the others.</summary>
    public void OnWildMapViewClientEnd(Rect rect)
    {
        if (altars.Count == 0) return;

        var units = enable ? LRandomMap.I.GetIntersectionObjListInRect(rect) : [];
        List<EntityInfo> inView = [.. units.Select(unit => GetEntityInfo(unit.Id)).OfType<EntityInfo>()];
        List<long> ids = [.. inView.Select(altar => altar.ID)];
        var left = lastInViewList.Except(ids).ToList();
        lastInViewList = ids;
        LMapEntityManager.I.OnWildMapViewClient(inView, left);
    }

    /// <summary>Called when the server has sent the owner of an altar.</summary>
    /// <returns>The client's record of the altar; null if it is unknown.</returns>
    public EntityInfo? UpdateEntityInfoByServer(EntityInfo received)
    {
        if (GetEntityInfo(received.Altar!.cfgID) is not { ClientAltar: { } existing } altar) return null;

        // The entity cache keeps the server's record, so it needs the client's data too.
        existing.union = received.Altar.union;
        received.ClientAltar = existing;
        return altar;
    }

    static EntityInfo AltarAt(CRandomMapUnit unit) => new()
    {
        ID = unit.Id,
        type = MapUnitAltar,
        ClientAltar = new() { Config = unit },
        property = new(),
        position = new() { position = new() { X = unit.PositionTuple.X, Z = unit.PositionTuple.Z } },
    };
}
