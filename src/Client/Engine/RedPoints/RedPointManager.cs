namespace GameEngine;

public abstract class RedPointListener
{
    public abstract void updateBySecond();
}

/// <summary>The tree of badges that the red-dot table describes. Nothing is tested until somebody touches it.</summary>
public sealed class RedPointManager : Singleton<RedPointManager>
{
    /// <summary>The object that carries the dot's badge; null while its window is closed.</summary>
    public delegate object? OnFindObjectFun(DataRedPoint data);

    readonly OrderedDictionary<uint, RedPoint> redPointList = [];
    readonly List<RedPointListener> listeners = [];
    OnFindObjectFun? onFindObjectFun;
    object? resource;
    float updateTime;

    internal int ListenerCount => listeners.Count;

    /// <summary>Builds the tree anew from the engine's red-dot table, and forgets the listeners.</summary>
    public void init()
    {
        clear();
        foreach (var data in DataManager.getSingletonPtr().getDataList(DataManager.ID_RedPoint).Values.OfType<DataRedPoint>())
            addRedPoint(data);
    }

    public void addRedPoint(DataRedPoint data)
    {
        string name = $"{data.getId()}";
        bool isRoot = data.getPreId() == 0 && !redPointList.ContainsKey(0);
        var parent = isRoot ? null : findRedPoint((uint)data.getPreId());
        var dot = (RedPoint?)parent?.createChild(name) ?? new RedPoint(name);
        if (parent == null) redPointList.Add(data.getId(), dot);
        dot.setData(data);
    }

    /// <summary>Removes a dot that has no parent. All others stay.</summary>
    public void removeRedPoint(uint id)
    {
        if (redPointList.Remove(id, out var root)) root.destroy();
    }

    public RedPoint? findRedPoint(uint id) =>
        redPointList.GetValueOrDefault(id)
            ?? redPointList.Values.Select(root => root.find(id)).FirstOrDefault(found => found != null);

    /// <summary>Tests the dots of the named window and all dots that have a parent; without a name, all.</summary>
    public void touch(string? name = null)
    {
        for (int i = 0; i < redPointList.Count; i++) redPointList.GetAt(i).Value.touch(name);
    }

    public void update(float seconds)
    {
        updateTime += seconds;
        if (updateTime < 1) return;

        updateTime = 0;
        for (int i = 0; i < listeners.Count; i++) listeners[i].updateBySecond();
    }

    public void addListener(RedPointListener listener) => listeners.Add(listener);
    public void removeListener(RedPointListener listener) => listeners.Remove(listener);

    /// <summary>The template of all badges.</summary>
    public object? getResource() => resource;
    public void setResource(object? template) => resource = template;

    /// <summary>Without a finder, a dot's path is looked for in the whole scene.</summary>
    public void setFindObjectFun(OnFindObjectFun? finder) => onFindObjectFun = finder;

    public object? findObject(DataRedPoint data) =>
        onFindObjectFun != null ? onFindObjectFun(data) : Engine.platform.findObject(data.getPath() ?? "", null);

    public void clear()
    {
        foreach (var root in redPointList.Values) root.destroy();
        redPointList.Clear();
        listeners.Clear();
    }

    public override void destroy()
    {
        clear();
        base.destroy();
    }
}
