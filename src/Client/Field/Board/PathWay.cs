namespace Game.Map.Path;

/// <summary>The monsters' path to the home, with parallel lanes.</summary>
public sealed class PathWay : Component
{
    public List<MapPathWay> pathList = [];

    /// <summary>Returns the waypoint in a random lane; null after the last one.</summary>
    public Transform? GetWayPoint(int id)
    {
        if (id >= pathList[0].pointArr.Length) return null;

        int lane = Utils.RandomUtils.Range(0, pathList.Count);
        return pathList[lane].pointArr[id];
    }
}

public sealed class MapPathWay
{
    public Transform[] pointArr = [];
}
