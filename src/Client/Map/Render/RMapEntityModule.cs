namespace Render;

/// <summary>All that is seen of one kind of thing. Only here are its entities made and destroyed.</summary>
public sealed class RMapEntityModule(Func<long, Entity> create)
{
    readonly Dictionary<long, Entity> m_Entities = [];

    public Dictionary<long, Entity>.ValueCollection Entities => m_Entities.Values;

    public Entity? GetEntity(long id) => m_Entities.GetValueOrDefault(id);

    public void UpdateEntity(long id)
    {
        if (!m_Entities.TryGetValue(id, out var entity))
        {
            entity = create(id);
            m_Entities[id] = entity;
            entity.Load();
        }

        entity.Refresh();
    }

    public void DeleteEntity(long id)
    {
        if (m_Entities.Remove(id, out var entity)) entity.Destroy();
    }

    public void DeInit()
    {
        foreach (var entity in m_Entities.Values) entity.Destroy();
        m_Entities.Clear();
    }

    public void SetZoom(float zoom)
    {
        foreach (var entity in m_Entities.Values) entity.SetZoom(zoom);
    }

    public void Update(float deltaTime)
    {
        foreach (var entity in m_Entities.Values) entity.Update(deltaTime);
    }
}
