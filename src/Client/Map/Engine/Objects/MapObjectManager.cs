namespace Skeln.Map;

/// <summary>
/// Finds objects on the map by their ids. They are destroyed by <see cref="Update"/>, not immediately, so it is safe to request that in a
/// loop over them.
/// </summary>
public sealed class MapObjectManager
{
    readonly Dictionary<int, BaseObject> allObjects = [];
    readonly List<BaseObject> destroyedObjects = [];

    public int Count => allObjects.Count;

    public void AddObject(BaseObject obj) => allObjects[obj.id] = obj;

    /// <summary>Removes the object without destroying it.</summary>
    public void RemoveObject(int id) => allObjects.Remove(id);

    public BaseObject? FindObject(int id)
    {
        if (id == 0 || !allObjects.TryGetValue(id, out var found)) return null;

        return found.HasObjectFlag(ObjectFlag.kObjectDestroyed) ? null : found;
    }

    public void DestroyObject(int objectID) => DestroyObject(FindObject(objectID));

    public void DestroyObject(BaseObject? obj)
    {
        if (obj == null || obj.HasObjectFlag(ObjectFlag.kObjectDestroyed)) return;

        obj.AddObjectFlag(ObjectFlag.kObjectDestroyed);
        destroyedObjects.Add(obj);
    }

    public void Update()
    {
        // Loops by index, because an object may request the destruction of others.
        for (int i = 0; i < destroyedObjects.Count; i++)
        {
            var destroyed = destroyedObjects[i];
            destroyed.OnDestroy();

            // Another object may have taken over the id in the meantime.
            if (allObjects.GetValueOrDefault(destroyed.id) == destroyed) allObjects.Remove(destroyed.id);
        }

        destroyedObjects.Clear();
    }

    public void OnDestroy() => Update();
}
