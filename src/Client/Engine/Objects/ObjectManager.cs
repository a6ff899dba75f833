/*
 * Keeps the registry on which World works: a map from type name to a collection by id, filled
 * through the factories in creator. createObject registers what a factory makes, and destroyObject
 * removes it and has the factory destroy it. World calls update each frame, which sorts the
 * objects by state and then updates or loads them. These methods and the lookups lock objectMap;
 * the lock is reentrant, so an object may call back into the manager on the same thread.
 */
namespace GameEngine;

/// <summary>Owns the engine's objects, by type name and id. Updates the loaded ones, and loads the others unless they are manual.</summary>
public sealed class ObjectManager : Singleton<ObjectManager>
{
    readonly OrderedDictionary<string, OrderedDictionary<ulong, BaseObject>> objectMap = [];
    readonly Creator creator = new(new SceneObjectFactory(), new ItemFactory(), new PlayerFactory(), new NpcFactory());
    readonly Id idGenerator = new(100);
    /// <summary>
    /// Refilled by each update. An object must not call the manager's update from its own update or
    /// load, since that would change the list being walked.
    /// </summary>
    readonly List<BaseObject> toUpdate = [], toLoad = [];

    public BaseObject? createObject(string type, object? data) => createObject(idGenerator.generateNewId(), type, data);

    public BaseObject? createObject(ulong id, string type, object? data)
    {
        if (creator.getFactory(type) is not { } factory) return null;

        lock (objectMap)
        {
            var objects = getObjectCollection(type);
            // Check and insertion share one lock, so two threads can't both find the same id free.
            if (objects.ContainsKey(id))
            {
                LogManager.writeError($"A object of id {id}[{type}] already exists.", "ObjectManager::createObject");
                return null;
            }

            var created = factory.createInstance(id, data) as BaseObject;
            if (created != null) objects[id] = created;
            return created;
        }
    }

    public void destroyObject(ulong id, string type)
    {
        if (creator.getFactory(type) is not { } factory) return;

        lock (objectMap)
            if (getObjectCollection(type).Remove(id, out var obj)) factory.destroyInstance(obj);
    }

    public BaseObject? getObject(ulong id, string type)
    {
        lock (objectMap) return getObjectCollection(type).GetValueOrDefault(id);
    }

    /// <summary>Returns the object with this id. If several types have one, returns that of the type that was used first.</summary>
    public BaseObject? getObject(ulong id)
    {
        lock (objectMap) return objectMap.Values.Select(objects => objects.GetValueOrDefault(id)).FirstOrDefault(obj => obj != null);
    }

    public OrderedDictionary<ulong, BaseObject> getObjectCollection(string typeName)
    {
        lock (objectMap)
        {
            // Even a lookup adds an empty collection for a new type, which fixes its place in the
            // order that getObject(id) searches.
            if (objectMap.TryGetValue(typeName, out var existing)) return existing;

            OrderedDictionary<ulong, BaseObject> added = [];
            objectMap.Add(typeName, added);
            return added;
        }
    }

    public OrderedDictionary<string, OrderedDictionary<ulong, BaseObject>> getObjectMap() => objectMap;
    public Creator getCreator() => creator;
    public Id getIdGenerator() => idGenerator;

    /// <summary>Objects may create and destroy others while they are updated or loaded.</summary>
    public void update(float timeElapsed)
    {
        lock (objectMap)
        {
            // The lists are a snapshot: objects created or loaded during this call are first
            // updated in a later one.
            sortByState();
            foreach (var obj in toUpdate)
                if (!obj.isDestroy()) obj.update(timeElapsed);
            foreach (var obj in toLoad)
                if (!obj.isDestroy()) obj.load();
        }
    }

    public override void destroy()
    {
        // Copied first, because an object's destroy() may change the collections. It may also
        // destroy others, hence the check.
        foreach (var obj in objectMap.Values.SelectMany(objects => objects.Values).ToArray())
            if (!obj.isDestroy()) obj.destroy();

        objectMap.Clear();
        creator.destroy();
        base.destroy();
    }

    void sortByState()
    {
        toUpdate.Clear();
        toLoad.Clear();
        foreach (var objects in objectMap.Values)
        {
            foreach (var obj in objects.Values)
            {
                // An object destroyed directly, not through destroyObject, is still in the map and
                // must be skipped.
                if (obj.isDestroy() || obj.isNeedUnload()) continue;

                if (obj.isLoaded())
                    toUpdate.Add(obj);
                else if (!obj.isManual())
                    toLoad.Add(obj);
            }
        }
    }
}
