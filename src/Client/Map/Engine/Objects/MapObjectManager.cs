namespace Skeln.Map;

/// <summary>
/// Everything on the map by its id. What is to be destroyed goes once a frame, so it may be handed over in the middle of a loop.
/// </summary>
public sealed class MapObjectManager
{
    readonly Dictionary<int, BaseObject> allObjects = [];
    readonly List<BaseObject> destroyedObjects = [];

    public int Count => allObjects.Count;

    public void AddObject(BaseObject obj) => allObjects[obj.id] = obj;

    /// <summary>Forgets it without destroying it.</summary>
    public void RemoveObject(int id) => allObjects.Remove(id);

    public BaseObject? FindObject(int id) =>
        id != 0 && allObjects.GetValueOrDefault(id) is { } found && !found.HasObjectFlag(ObjectFlag.kObjectDestroyed) ? found : null;

    public void DestroyObject(int objectID) => DestroyObject(FindObject(objectID));

    public void DestroyObject(BaseObject? obj)
    {
        if (obj == null || obj.HasObjectFlag(ObjectFlag.kObjectDestroyed)) return;

        obj.AddObjectFlag(ObjectFlag.kObjectDestroyed);
        destroyedObjects.Add(obj);
    }

    public void Update()
    {
        // By index: what goes may take others along.
        for (int i = 0; i < destroyedObjects.Count; i++)
        {
            var gone = destroyedObjects[i];
            gone.OnDestroy();

            // Another may have its id by now.
            if (allObjects.GetValueOrDefault(gone.id) == gone) allObjects.Remove(gone.id);
        }

        destroyedObjects.Clear();
    }

    public void OnDestroy() => Update();
}
