namespace GameEngine;

/// <summary>Owns all engine objects, by type name and id; loads each in its first frame and updates it from then on.</summary>
public sealed class ObjectManager : Singleton<ObjectManager>
{
    readonly OrderedDictionary<string, OrderedDictionary<ulong, BaseObject>> mObjectMap = [];
    readonly Creator mCreator = new(new SceneObjectFactory(), new ItemFactory(), new PlayerFactory(), new NpcFactory());
    readonly Id mIdGenerator = new(100);
    readonly List<BaseObject> mToUpdate = [], mToLoad = [];

    public BaseObject? createObject(string type, object? data) => createObject(mIdGenerator.generateNewId(), type, data);

    public BaseObject? createObject(ulong id, string type, object? data)
    {
        if (mCreator.getFactory(type) is not { } factory) return null;

        lock (mObjectMap)
        {
            var objects = getObjectCollection(type);
            if (!objects.ContainsKey(id)) return factory.createInstance(id, data) is BaseObject made ? objects[id] = made : null;

            LogManager.writeError($"A object of id {id}[{type}] already exists.", "ObjectManager::createObject");
            return null;
        }
    }

    public void destroyObject(ulong id, string type)
    {
        if (mCreator.getFactory(type) is not { } factory) return;

        lock (mObjectMap)
            if (getObjectCollection(type).Remove(id, out var obj)) factory.destroyInstance(obj);
    }

    public BaseObject? getObject(ulong id, string type)
    {
        lock (mObjectMap) return getObjectCollection(type).GetValueOrDefault(id);
    }

    /// <summary>Of several with this id, the one whose type was used first.</summary>
    public BaseObject? getObject(ulong id)
    {
        lock (mObjectMap) return mObjectMap.Values.Select(objects => objects.GetValueOrDefault(id)).FirstOrDefault(obj => obj != null);
    }

    public OrderedDictionary<ulong, BaseObject> getObjectCollection(string typeName)
    {
        lock (mObjectMap) return mObjectMap.TryGetValue(typeName, out var objects) ? objects : mObjectMap[typeName] = [];
    }

    public OrderedDictionary<string, OrderedDictionary<ulong, BaseObject>> getObjectMap() => mObjectMap;
    public Creator getCreator() => mCreator;
    public Id getIdGenerator() => mIdGenerator;

    /// <summary>Objects may create and destroy others while they are updated or loaded.</summary>
    public void update(float timeElapsed)
    {
        lock (mObjectMap)
        {
            sortByState();
            foreach (var obj in mToUpdate)
                if (!obj.isDestroy()) obj.update(timeElapsed);
            foreach (var obj in mToLoad)
                if (!obj.isDestroy()) obj.load();
        }
    }

    public override void destroy()
    {
        foreach (var obj in mObjectMap.Values.SelectMany(objects => objects.Values).ToArray())
            if (!obj.isDestroy()) obj.destroy();

        mObjectMap.Clear();
        mCreator.destroy();
        base.destroy();
    }

    void sortByState()
    {
        mToUpdate.Clear();
        mToLoad.Clear();
        foreach (var objects in mObjectMap.Values)
            foreach (var obj in objects.Values)
            {
                if (obj.isDestroy() || obj.isNeedUnload()) continue;

                if (obj.isLoaded())
                    mToUpdate.Add(obj);
                else if (!obj.isManual())
                    mToLoad.Add(obj);
            }
    }
}
