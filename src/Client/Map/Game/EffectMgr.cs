namespace Skeln;

/// <summary>Effects on the map, identified by a number.</summary>
public static class EffectMgr
{
    static readonly Dictionary<int, SceneObject> effectObjects = [];
    static int nextId;

    /// <summary>Default parent of effects on the map. It isn't destroyed when the scene changes.</summary>
    public static SceneObject? EffectRoot { get; private set; }

    public static void Init()
    {
        if (EffectRoot != null) return;

        EffectRoot = new SceneObject("EffectRoot");
        EffectRoot.KeepOnLoad();
    }

    /// <summary>Destroys the parent and all remaining effects.</summary>
    public static void DeInit()
    {
        effectObjects.Clear();
        EffectRoot.Alive?.Destroy();
        EffectRoot = null;
    }

    /// <returns>-1 when there is no such effect.</returns>
    public static int LoadEffect(string assetPath, Vector3 place)
    {
        if (ResourceMgr.LoadSceneObject(assetPath).Alive is not { } effect) return -1;

        int id = nextId++;
        effect.Name = $"{assetPath.Replace('/', '.').ToLowerInvariant()}_{id}";
        effect.SetParent(EffectRoot);
        effect.Transform.Position = place;
        effectObjects[id] = effect;
        return id;
    }

    public static SceneObject? GetEffect(int id) => effectObjects.GetValueOrDefault(id).Alive;

    public static void DestroyEffect(int id)
    {
        if (effectObjects.Remove(id, out var effect)) effect.Alive?.Destroy();
    }
}
