namespace Skeln.Act;

/// <summary>All actors by their names. Who asks for a name that is taken gets the actor that has it.</summary>
public static class ActorMgr
{
    const int CachedModels = 800;

    static readonly Dictionary<string, Actor> m_Actors = [];
    static ResourceCache? m_ResCache;

    public static int Count => m_Actors.Count;

    public static void Init() => m_ResCache ??= new ResourceCache(CachedModels);

    public static void DeInit()
    {
        DestroyAllActors();
        m_ResCache?.Clear();
        m_ResCache = null;
    }

    public static Actor? GetActor(string name) => m_Actors.GetValueOrDefault(name);

    /// <param name="useCache">Models that have been given back are used again.</param>
    public static Actor CreateActor(string name, string assetPath, bool isAsync, bool useCache) =>
        Create(name, actor => actor.Load(assetPath, isAsync, useCache ? m_ResCache : null));

    /// <summary>Makes an actor of what stands in the scene.</summary>
    public static Actor CreateActor(string name, SceneObject model) => Create(name, actor => actor.LoadWithSceneObject(model));

    public static Actor CreateActorClone(string name, SceneObject model) => Create(name, actor => actor.LoadWithSceneObject(model.Clone()));

    /// <summary>False when there is no such actor, or the new name is taken.</summary>
    public static bool RenameActor(string oldName, string newName)
    {
        if (m_Actors.ContainsKey(newName) || !m_Actors.Remove(oldName, out var actor)) return false;

        actor.Rename(newName);
        m_Actors[newName] = actor;
        return true;
    }

    /// <param name="useCache">Keeps the model for later.</param>
    public static void DestroyActor(string name, bool useCache)
    {
        if (m_Actors.Remove(name, out var actor)) actor.Unload(useCache ? m_ResCache : null);
    }

    /// <inheritdoc cref="DestroyActor(string, bool)"/>
    public static void DestroyActor(Actor? actor, bool useCache)
    {
        if (actor != null && GetActor(actor.Name) == actor) DestroyActor(actor.Name, useCache);
    }

    public static void DestroyAllActors()
    {
        foreach (var actor in m_Actors.Values) actor.Unload(null);
        m_Actors.Clear();
    }

    public static void SetConstSpeed(float factor)
    {
        foreach (var actor in m_Actors.Values) actor.SetSpeedFactor(SpeedControlType.SCT_CONSTANT, factor);
    }

    static Actor Create(string name, Action<Actor> load)
    {
        if (GetActor(name) is { } known) return known;

        var actor = new Actor(name);
        load(actor);
        return m_Actors[name] = actor;
    }
}
