namespace Skeln.Map;

/// <summary>Instances of templates that wait, hidden, for their next use. They come back last in, first out.</summary>
public sealed class SceneObjectPool(Func<string, SceneObject> createModel)
{
    readonly Dictionary<string, List<SceneObject>> objects = [];

    /// <summary>How many wait.</summary>
    public int count => objects.Values.Sum(free => free.Count);

    public SceneObject Require(string path)
    {
        var instance = TakeFree(path).Alive ?? createModel(path);
        instance.Active = true;
        return instance;
    }

    /// <param name="parent">Where it then hangs; null leaves that to the caller.</param>
    public SceneObject Require(string path, Vector3 pos, Vector3 scale, Quaternion rot, SceneObject? parent = null)
    {
        // Placed before it wakes.
        var instance = TakeFree(path).Alive ?? createModel(path);
        if (parent != null) instance.SetParent(parent, keepPlace: false);
        instance.Transform.LocalPosition = pos;
        instance.Transform.LocalScale = scale;
        instance.Transform.Rotation = rot;
        instance.Active = true;
        return instance;
    }

    public void Release(string path, SceneObject? obj)
    {
        if (obj == null) return;

        if (!objects.TryGetValue(path, out var free)) objects[path] = free = [];
        free.Add(obj);
        obj.Active = false;
        obj.SetParent(null, keepPlace: false);
    }

    public bool HasCache(string path) => objects.TryGetValue(path, out var free) && free.Count > 0;

    public void Clear(string path)
    {
        if (!objects.Remove(path, out var free)) return;

        foreach (var instance in free) instance.Destroy();
    }

    public void Clear()
    {
        foreach (string path in objects.Keys) Clear(path);
    }

    public void OnDestroy() => Clear();

    SceneObject? TakeFree(string path)
    {
        if (!objects.TryGetValue(path, out var free) || free is not [.., var last]) return null;

        free.RemoveAt(free.Count - 1);
        return last.Alive;
    }
}

/// <summary>How much room an object takes.</summary>
public static class SceneObjectBoundsCalculator
{
    /// <summary>Around everything that is drawn, and the meshes that rays hit. Nothing is a box of no size at the origin.</summary>
    /// <param name="resetTransform">As if it stood at the origin, without turn and scale.</param>
    public static Bounds CalculateBounds(SceneObject? obj, bool resetTransform)
    {
        if (obj == null) return default;

        var place = obj.Transform;
        var (position, rotation, scale) = (place.Position, place.Rotation, place.LocalScale);
        if (resetTransform) place.ResetLocal();

        Bounds? box = null;
        foreach (var renderer in obj.AllBelow<Renderer>()) box = box?.Join(renderer.Bounds) ?? renderer.Bounds;
        if (!resetTransform) return box ?? default;

        place.Position = position;
        place.Rotation = rotation;
        place.LocalScale = scale;
        return box ?? default;
    }

    /// <summary>The same, on the ground.</summary>
    public static Rect CalculateRect(SceneObject? obj, bool resetTransform)
    {
        var box = CalculateBounds(obj, resetTransform);
        return Rect.Between(box.Min.XZ, box.Max.XZ);
    }
}
