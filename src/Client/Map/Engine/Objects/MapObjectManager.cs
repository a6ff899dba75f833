namespace Skeln.Map;

/// <summary>Everything on the map by its id. What is to be destroyed goes once a frame, so it may be handed over in the middle of a loop.</summary>
public sealed class MapObjectManager
{
    readonly Dictionary<int, BaseObject> mAllObjects = [];
    readonly List<BaseObject> mDestroyedObjects = [];

    public int Count => mAllObjects.Count;

    public void AddObject(BaseObject obj) => mAllObjects[obj.id] = obj;

    /// <summary>Forgets it without destroying it.</summary>
    public void RemoveObject(int id) => mAllObjects.Remove(id);

    public BaseObject? FindObject(int id) =>
        id != 0 && mAllObjects.GetValueOrDefault(id) is { } found && !found.HasObjectFlag(ObjectFlag.kObjectDestroyed) ? found : null;

    public void DestroyObject(int objectID) => DestroyObject(FindObject(objectID));

    public void DestroyObject(BaseObject? obj)
    {
        if (obj == null || obj.HasObjectFlag(ObjectFlag.kObjectDestroyed)) return;

        obj.AddObjectFlag(ObjectFlag.kObjectDestroyed);
        mDestroyedObjects.Add(obj);
    }

    public void Update()
    {
        // By index: what goes may take others along.
        for (int i = 0; i < mDestroyedObjects.Count; i++)
        {
            var gone = mDestroyedObjects[i];
            gone.OnDestroy();

            // Another may have its id by now.
            if (mAllObjects.GetValueOrDefault(gone.id) == gone) mAllObjects.Remove(gone.id);
        }

        mDestroyedObjects.Clear();
    }

    public void OnDestroy() => Update();
}
