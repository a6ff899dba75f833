namespace Skeln.Map;

/// <summary>Lends instances of templates. While they wait for their next use they are hidden.</summary>
/// <param name="home">
/// The parent of all instances, shown or not, since changing the parent takes longer than all else. Null leaves the parent to the callers.
/// </param>
public sealed class SceneObjectPool(Func<string, SceneObject> createModel, SceneObject? home = null)
{
    /// <summary>How many instances are made ahead at most, since all of them are made in one frame.</summary>
    const int MostAhead = 64;

    readonly Dictionary<string, Kind> kinds = [];

    /// <summary>How many instances wait.</summary>
    public int count => kinds.Values.Sum(kind => kind.Waiting.Count);

    /// <summary>Gives an instance with the place, rotation and scale of its template, whatever its last user has done to it.</summary>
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

        // Some are made ahead, since the next flight over the same land may show a few more at a time.
        int ahead = home == null ? 0 : Math.Min(kind.Made / 4, MostAhead);
        for (int i = 0; i < ahead; i++) kind.Waiting.Add(Make(path, kind));

        return Make(path, kind);
    }

    SceneObject Make(string path, Kind kind)
    {
        // There is always room for all instances, so that giving them back allocates nothing.
        kind.Made++;
        kind.Waiting.EnsureCapacity(kind.Made);

        var made = createModel(path);
        kind.Position = made.Transform.LocalPosition;
        kind.Rotation = made.Transform.LocalRotation;
        kind.Scale = made.Transform.LocalScale;
        if (home == null) return made;

        made.Active = false;
        made.SetParent(home, keepPlace: false);
        return made;
    }

    /// <summary>The instances of one template.</summary>
    sealed class Kind
    {
        public readonly List<SceneObject> Waiting = [];
        public int Made;

        // The template's own place, rotation and scale.
        public Vector3 Position, Scale = Vector3.One;
        public Quaternion Rotation = Quaternion.Identity;
    }
}
