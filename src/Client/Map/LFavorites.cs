namespace Logic;

/// <summary>The places that the player has saved. They are added to the map as if the server had sent them as entities.</summary>
public sealed class LFavorites : SessionIns<LFavorites>
{
    readonly OrderedDictionary<long, EntityInfo> favorites = [];

    public IEnumerable<CoordsFav> All => favorites.Values.Select(entity => entity.CoordsFav!);

    public void Init()
    {
        Subscribe<CoordsFavoritesAck>(TEventType.CoordsFavoritesAck, answer => answer.coords);
        Subscribe<CoordsFavoritesMarkAck>(TEventType.CoordsFavoritesMarkAck, answer => answer.coords);
        Subscribe<CoordsFavoritesDelAck>(TEventType.CoordsFavoritesDelAck, answer => answer.coords);
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, ReqCoordsFavorites, this);
        ReqCoordsFavorites();
    }

    public void ReqCoordsFavorites() => MessageMgr.Send(new CoordsFavoritesReq());

    /// <param name="x">In whole units of the map, like z.</param>
    public void ReqCoordsFavoritesMark(int x, int z, string desc, CoordsType type, Action? onSaved = null) => MessageMgr.SendOnce(
        new CoordsFavoritesMarkReq { coord = new Coord { X = x, Z = z }, typ = type, desc = desc },
        answer =>
        {
            if (answer.err == ErrCodeSuccess) onSaved?.Invoke();
        });

    public void ReqCoordsFavoritesDel(long id) => MessageMgr.SendOnce(new CoordsFavoritesDelReq { id = id });

    /// <summary>Adds all saved places to a map that has just been loaded.</summary>
    public void ShowAll() => Show([.. favorites.Values]);

    /// <summary>Handles this type of answer: updates the saved places, and then fires an event.</summary>
    void Subscribe<T>([Fires] TEventType type, Func<T, List<CoordsFav>> placesOf) where T : IMessage =>
        MessageMgr.RegisterMsg<T>(this, answer =>
        {
            SyncMapEntityCoordsFavorites(placesOf(answer));
            EventMgr.FireEvent(type, answer);
        });

    /// <summary>Adds and removes places on the map to match the complete list.</summary>
    void SyncMapEntityCoordsFavorites(List<CoordsFav> places)
    {
        HashSet<long> saved = [.. places.Select(place => place.id)];
        List<long> removedIds = [.. favorites.Keys.Where(id => !saved.Contains(id))];
        foreach (long id in removedIds) favorites.Remove(id);
        if (removedIds.Count > 0) LMapEntityManager.I.Delete(removedIds);

        List<EntityInfo> added = [];
        foreach (var place in places)
        {
            if (favorites.ContainsKey(place.id)) continue;

            var entity = EntityOf(place);
            favorites[place.id] = entity;
            added.Add(entity);
        }

        Show(added);
    }

    static void Show(List<EntityInfo> places)
    {
        if (places.Count > 0)
            EventMgr.FireEvent(TEventType.CoordsMapEntityUpdate, new WildMapViewAck { entities = places });
    }

    static EntityInfo EntityOf(CoordsFav place) => new()
    {
        ID = place.id,
        type = MapUnitPosFav,
        position = new PositionInfo { position = new Coord { X = place.coord.X * 1000, Z = place.coord.Z * 1000 } },
        property = new PropertyUnion { coordsFav = place },
    };
}
