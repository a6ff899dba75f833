namespace Render;

/// <summary>
/// All entities of one type in the scene. An entity that throws is removed until its next update, so that it doesn't block any others.
/// </summary>
public sealed class RMapEntityModule(Func<long, Entity> create)
{
    readonly Dictionary<long, Entity> entities = [];

    public Dictionary<long, Entity>.ValueCollection Entities => entities.Values;

    public Entity? GetEntity(long id) => entities.GetValueOrDefault(id);

    public void UpdateEntity(long id)
    {
        if (!entities.TryGetValue(id, out var entity))
        {
            entity = create(id);
            entities[id] = entity;
            if (!TryRun(entity, static (entity, _) => entity.Load())) return;
        }

        TryRun(entity, static (entity, _) => entity.Refresh());
    }

    public void DeleteEntity(long id)
    {
        if (!entities.Remove(id, out var entity)) return;

        try
        {
            entity.Destroy();
        }
        catch (Exception e)
        {
            D.Error("Destroy entity error {0}: {1}", id, e);
        }
    }

    public void DeInit()
    {
        foreach (long id in entities.Keys) DeleteEntity(id);
    }

    public void SetZoom(float zoom)
    {
        foreach (var entity in entities.Values)
            TryRun(entity, static (entity, zoom) => entity.SetZoom(zoom), zoom);
    }

    public void Update(float deltaTime)
    {
        foreach (var entity in entities.Values)
            TryRun(entity, static (entity, deltaTime) => entity.Update(deltaTime), deltaTime);
    }

    bool TryRun(Entity entity, Action<Entity, float> work, float argument = 0)
    {
        try
        {
            work(entity, argument);
            return true;
        }
        catch (Exception e)
        {
            D.Error("Update entity error {0}: {1}", entity.Id, e);
            DeleteEntity(entity.Id);
            return false;
        }
    }
}
