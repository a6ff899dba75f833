namespace GameEngine;

public abstract class RedPointListener
{
    public abstract void updateBySecond();
}

/// <summary>The tree of badges defined by the red-dot table. Conditions are only tested when <see cref="touch"/> is called.</summary>
public sealed class RedPointManager : Singleton<RedPointManager>
{
    /// <summary>Returns the object that the badge is attached to; null while there is none.</summary>
    public delegate object? OnFindObjectFun(DataRedPoint data);

    readonly OrderedDictionary<uint, RedPoint> redPointList = [];
    readonly List<RedPointListener> listeners = [];
    OnFindObjectFun? onFindObjectFun;
    object? resource;
    float sinceUpdate;

    internal int ListenerCount => listeners.Count;

    /// <summary>Rebuilds the tree from the engine's red-dot table, and removes all listeners.</summary>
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

    /// <summary>Removes a dot without a parent, including its descendants. Has no effect on other dots.</summary>
    public void removeRedPoint(uint id)
    {
        if (redPointList.Remove(id, out var root)) root.destroy();
    }

    public RedPoint? findRedPoint(uint id) =>
        redPointList.GetValueOrDefault(id)
            ?? redPointList.Values.Select(root => root.find(id)).FirstOrDefault(found => found != null);

    /// <summary>Tests all dots. If a window name is given, dots without a parent are only tested if they belong to that window.</summary>
    public void touch(string? name = null)
    {
        for (int i = 0; i < redPointList.Count; i++) redPointList.GetAt(i).Value.touch(name);
    }

    public void update(float seconds)
    {
        sinceUpdate += seconds;
        if (sinceUpdate < 1) return;

        sinceUpdate = 0;
        for (int i = 0; i < listeners.Count; i++) listeners[i].updateBySecond();
    }

    public void addListener(RedPointListener listener) => listeners.Add(listener);
    public void removeListener(RedPointListener listener) => listeners.Remove(listener);

    /// <summary>Template that all badges are created from.</summary>
    public object? getResource() => resource;
    public void setResource(object? template) => resource = template;

    /// <summary>Sets a function that finds a dot's object. Without one, the whole scene is searched for the dot's path.</summary>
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
