namespace Game.Map.Path;

/// <summary>The way to the home, in several lanes side by side.</summary>
public sealed class PathWay : Component
{
    public List<MapPathWay> pathList = [];

    /// <summary>The point in any lane; null past the last one.</summary>
    public Transform? GetWayPoint(int id) =>
        id < pathList[0].pointArr.Length ? pathList[Utils.RandomUtils.Range(0, pathList.Count)].pointArr[id] : null;
}

public sealed class MapPathWay
{
    public Transform[] pointArr = [];
}
