namespace Game.Map.Path;

/// <summary>The way to the home, in several lanes side by side.</summary>
public sealed class PathWay : Component
{
    public List<MapPathWay> pathList = [];

    /// <summary>The point in any lane; null past the last one.</summary>
    public Transform? GetWayPoint(int id)
    {
        if (id >= pathList[0].pointArr.Length) return null;

        int lane = Utils.RandomUtils.Range(0, pathList.Count);
        return pathList[lane].pointArr[id];
    }
}

/// <summary>One lane of the way.</summary>
public sealed class MapPathWay
{
    public Transform[] pointArr = [];
}
