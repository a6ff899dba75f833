namespace Skeln.Act;

/// <summary>All actors by name. Creating an actor with a name that is in use returns the existing one.</summary>
public static class ActorMgr
{
    const int CachedModels = 800;

    static readonly Dictionary<string, Actor> actors = [];
    static ResourceCache? resCache;

    public static int Count => actors.Count;

    public static void Init() => resCache ??= new ResourceCache(CachedModels);

    public static void DeInit()
    {
        DestroyAllActors();
        resCache?.Clear();
        resCache = null;
    }

    public static Actor? GetActor(string name) => actors.GetValueOrDefault(name);

    /// <param name="useCache">Whether to reuse a cached model.</param>
    public static Actor CreateActor(string name, string assetPath, bool isAsync, bool useCache) =>
        Create(name, actor => actor.Load(assetPath, isAsync, useCache ? resCache : null));

    /// <summary>Creates an actor for an object that already exists in the scene.</summary>
    public static Actor CreateActor(string name, SceneObject model) => Create(name, actor => actor.LoadWithSceneObject(model));

    public static Actor CreateActorClone(string name, SceneObject model) => Create(name, actor => actor.LoadWithSceneObject(model.Clone()));

    /// <summary>False when there is no such actor, or the new name is taken.</summary>
    public static bool RenameActor(string oldName, string newName)
    {
        if (actors.ContainsKey(newName) || !actors.Remove(oldName, out var actor)) return false;

        actor.Rename(newName);
        actors[newName] = actor;
        return true;
    }

    /// <param name="useCache">Whether to cache the model for later use.</param>
    public static void DestroyActor(string name, bool useCache)
    {
        if (actors.Remove(name, out var actor)) actor.Unload(useCache ? resCache : null);
    }

    /// <inheritdoc cref="DestroyActor(string, bool)"/>
    public static void DestroyActor(Actor? actor, bool useCache)
    {
        if (actor != null && GetActor(actor.Name) == actor) DestroyActor(actor.Name, useCache);
    }

    public static void DestroyAllActors()
    {
        foreach (var actor in actors.Values) actor.Unload(null);
        actors.Clear();
    }

    public static void SetConstSpeed(float factor)
    {
        foreach (var actor in actors.Values) actor.SetSpeedFactor(SpeedControlType.SCT_CONSTANT, factor);
    }

    static Actor Create(string name, Action<Actor> load)
    {
        if (GetActor(name) is { } existing) return existing;

        var actor = new Actor(name);
        load(actor);
        actors[name] = actor;
        return actor;
    }
}
