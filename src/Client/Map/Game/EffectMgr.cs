namespace Skeln;

/// <summary>Short-lived effects on the map, each reached by a number.</summary>
public static class EffectMgr
{
    static readonly Dictionary<int, SceneObject> effectObjects = [];
    static int effectIdIndex;

    /// <summary>Where effects on the map hang. It outlives changes of scene.</summary>
    public static SceneObject? EffectRoot { get; private set; }

    public static void Init()
    {
        if (EffectRoot != null) return;

        EffectRoot = new SceneObject("EffectRoot");
        EffectRoot.KeepOnLoad();
    }

    /// <summary>Destroys the root, and with it all effects that are still there.</summary>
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

        int id = effectIdIndex++;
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
