namespace Common.Pool;

/// <summary>A pool of inactive scene objects by key. The owner can define how they are created and destroyed.</summary>
public sealed class SceneObjectPool(
    Func<string, SceneObject?>? createFunc = null,
    Action<string, SceneObject>? destroyFunc = null,
    Action<string, SceneObject>? actionOnRequire = null,
    Action<string, SceneObject>? actionOnRelease = null)
{
    readonly Dictionary<string, List<SceneObject>> objectLists = [];

    /// <summary>Returns the last released object or a new one. Null only if the owner's function returns null.</summary>
    public SceneObject? Require(string key)
    {
        var found = TakeFree(key).Alive ?? (createFunc == null ? new SceneObject(key) : createFunc(key));
        if (found != null) actionOnRequire?.Invoke(key, found);
        return found;
    }

    /// <summary>Returns an active object with the given transform. Position and scale are local; the rotation is in world space.</summary>
    public SceneObject? Require(string key, Vector3 pos, Vector3 scale, Quaternion rot)
    {
        var found = Require(key);
        if (found == null) return null;

        found.Transform.LocalPosition = pos;
        found.Transform.LocalScale = scale;
        found.Transform.Rotation = rot;
        found.Active = true;
        return found;
    }

    public void Release(string key, SceneObject? go)
    {
        if (go == null) return;

        var free = objectLists.GetOrAdd(key);
        if (free.Contains(go)) return;

        actionOnRelease?.Invoke(key, go);
        go.Active = false;
        free.Add(go);
    }

    /// <summary>Destroys all unused objects for the key.</summary>
    public void Clear(string key)
    {
        if (!objectLists.Remove(key, out var free)) return;

        foreach (var stored in free)
        {
            if (destroyFunc != null)
                destroyFunc(key, stored);
            else
                stored.Alive?.Destroy();
        }
    }

    public void Clear()
    {
        foreach (string key in objectLists.Keys) Clear(key);
    }

    SceneObject? TakeFree(string key)
    {
        if (objectLists.GetValueOrDefault(key) is not [.., var last] free) return null;

        free.RemoveAt(free.Count - 1);
        return last;
    }
}
