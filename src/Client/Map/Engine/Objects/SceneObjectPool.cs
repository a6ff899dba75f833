namespace Skeln.Map;

/// <summary>A pool for instances of templates. Unused instances are hidden.</summary>
/// <param name="home">The permanent parent of all instances, whether they are in use or not. If null, the callers set the parent.</param>
public sealed class SceneObjectPool(Func<string, SceneObject> createModel, SceneObject? home = null)
{
    /// <summary>The maximum number of instances to create in advance, because all of them are created in one frame.</summary>
    const int MaxPrewarmed = 64;

    readonly Dictionary<string, Kind> kinds = [];

    /// <summary>The number of unused instances.</summary>
    public int count => kinds.Values.Sum(kind => kind.Waiting.Count);

    /// <summary>Returns an instance with the position, rotation and scale of its template, regardless of how it was last used.</summary>
    public SceneObject Require(string path)
    {
        var instance = Take(path);
        var kind = KindOf(path);
        instance.Transform.LocalPosition = kind.Position;
        instance.Transform.LocalRotation = kind.Rotation;
        instance.Transform.LocalScale = kind.Scale;
        instance.Active = true;
        return instance;
    }

    public SceneObject Require(string path, Vector3 pos, Vector3 scale, Quaternion rot)
    {
        var instance = Take(path);
        instance.Transform.LocalPosition = pos;
        instance.Transform.LocalScale = scale;
        instance.Transform.Rotation = rot;
        instance.Active = true;
        return instance;
    }

    public void Release(string path, SceneObject? obj)
    {
        if (obj == null) return;

        KindOf(path).Waiting.Add(obj);
        obj.Active = false;
        if (home == null) obj.SetParent(null, keepPlace: false);
    }

    public bool HasCache(string path) => kinds.TryGetValue(path, out var kind) && kind.Waiting.Count > 0;

    public void Clear(string path)
    {
        if (!kinds.Remove(path, out var kind)) return;

        foreach (var instance in kind.Waiting) instance.Destroy();
    }

    public void Clear()
    {
        foreach (string path in kinds.Keys) Clear(path);
    }

    public void OnDestroy() => Clear();

    Kind KindOf(string path) => kinds.GetOrAdd(path);

    SceneObject Take(string path)
    {
        var kind = KindOf(path);
        if (kind.Waiting is [.., var last])
        {
            kind.Waiting.RemoveAt(kind.Waiting.Count - 1);
            if (last.Alive is { } waiting) return waiting;
        }

        // Creates some instances in advance, because the next flight over the same land may show a few more at the same time.
        int prewarmCount = home == null ? 0 : Math.Min(kind.CreatedCount / 4, MaxPrewarmed);
        for (int i = 0; i < prewarmCount; i++) kind.Waiting.Add(Make(path, kind));

        return Make(path, kind);
    }

    SceneObject Make(string path, Kind kind)
    {
        // Reserves space for all instances, so that returning them doesn't allocate.
        kind.CreatedCount++;
        kind.Waiting.EnsureCapacity(kind.CreatedCount);

        var created = createModel(path);
        kind.Position = created.Transform.LocalPosition;
        kind.Rotation = created.Transform.LocalRotation;
        kind.Scale = created.Transform.LocalScale;
        if (home == null) return created;

        created.Active = false;
        created.SetParent(home, keepPlace: false);
        return created;
    }

    /// <summary>The instances of one template.</summary>
    sealed class Kind
    {
        public readonly List<SceneObject> Waiting = [];
        public int CreatedCount;

        // The position, rotation and scale of the template.
        public Vector3 Position, Scale = Vector3.One;
        public Quaternion Rotation = Quaternion.Identity;
    }
}
