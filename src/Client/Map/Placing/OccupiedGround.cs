namespace Render;

/// <summary>
/// Shows the ground occupied by entities while something is being placed on the map. A circle is red if it overlaps the placed object.
/// </summary>
public abstract class OccupiedGround<T> : SessionIns<T> where T : OccupiedGround<T>, new()
{
    readonly Dictionary<long, GroundCircle> circles = [];
    readonly HashSet<long> standing = [];
    Vector3 collidePos;
    float collideRadius;

    /// <summary>Whether there was an overlap at the last update. Reset by <see cref="Clear"/>.</summary>
    protected bool HasOverlap { get; private set; }

    public void Init() { }

    /// <summary>Sets the position and radius of the placed object.</summary>
    protected void SetPlacedArea(Vector3 place, float radius)
    {
        collidePos = place;
        collideRadius = radius;
    }

    /// <summary>Updates the circles and <see cref="HasOverlap"/>.</summary>
    protected void ShowCircles()
    {
        standing.Clear();
        HasOverlap = false;
        foreach (var entity in RMapEntityManager.I.Entities)
        {
            if (entity.EntityInfo is not { } info || !OccupiesGround(info)) continue;

            bool touches = Overlaps(entity, info, collidePos, collideRadius);
            HasOverlap |= touches;
            standing.Add(entity.Id);
            Show(entity, LMapEntityManager.I.GetOccupyRadius(info), touches ? PlacedObject.Refused : Color.White);
        }

        foreach (long id in circles.Keys)
            if (!standing.Contains(id)) Remove(id);
    }

    /// <summary>Whether an object at this position would overlap the ground of any entity in the scene.</summary>
    public bool IsOccupied(Vector3 place, float radius) => RMapEntityManager.I.Entities.Any(entity =>
        entity.EntityInfo is { } info && OccupiesGround(info) && Overlaps(entity, info, place, radius));

    public void Clear()
    {
        foreach (long id in circles.Keys) Remove(id);
        HasOverlap = false;
    }

    protected override void OnSessionEnd() => Clear();

    /// <summary>Whether the placed object must not overlap this entity.</summary>
    protected abstract bool OccupiesGround(EntityInfo entity);

    static bool Overlaps(Entity entity, EntityInfo info, Vector3 place, float radius) =>
        Vector3.Distance(entity.Position, place) <= LMapEntityManager.I.GetOccupyRadius(info) + radius;

    void Show(Entity entity, int radius, Color color)
    {
        if (radius == 0) return;

        if (!circles.TryGetValue(entity.Id, out var circle))
            circles[entity.Id] = circle = new GroundCircle("TeleportCityBkg", entity.Position, radius);
        circle.Place = entity.Position;
        circle.Color = color;
    }

    void Remove(long id)
    {
        if (circles.Remove(id, out var circle)) circle.Destroy();
    }
}

/// <summary>Obstacles for moving a city.</summary>
public sealed class WorldObscaleManager : OccupiedGround<WorldObscaleManager>
{
    /// <inheritdoc cref="OccupiedGround{T}.HasOverlap"/>
    public bool TouchMc => HasOverlap;

    public void SetCollidePos(Vector3 place, float radius) => SetPlacedArea(place, radius);

    public void OnUpdate() => ShowCircles();

    /// <summary>The player's own city leaves its ground, and saved places are only marks.</summary>
    protected override bool OccupiesGround(EntityInfo entity) => !entity.IsPlayerSelfOwned && entity.type != MapUnitPosFav;
}

/// <summary>Obstacles for a new building of the alliance.</summary>
public sealed class MapCollisionManager : OccupiedGround<MapCollisionManager>
{
    /// <inheritdoc cref="OccupiedGround{T}.HasOverlap"/>
    public bool IsCollided => HasOverlap;

    public void SetCollider(Vector3 place, float radius) => SetPlacedArea(place, radius);

    public void Update() => ShowCircles();

    protected override bool OccupiesGround(EntityInfo entity) => entity.type != MapUnitPosFav;
}
