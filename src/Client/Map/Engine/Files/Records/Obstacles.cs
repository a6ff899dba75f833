namespace Skeln.Map.config;

public sealed class MapLocalObstacleManager
{
    public float regionWidth = MapModule.defaultFrontTileSize, regionHeight = MapModule.defaultFrontTileSize;
    public int[] tiles = [];
    public MapTemplateObstacle[] obstacles = [];
    public string obstacleMaterialPath = "";
}

public sealed class MapTemplateObstacle
{
    public int id;
    public Vector3[] vertices = [];
    public int[] triangleIndices = [];
}

public sealed class MapGlobalObstacleManager
{
    public Vector3[] obstacleVertices = [];
    public int[] obstacleIndices = [];
    public string obstacleMaterialPath = "";

    /// <summary>One bit per cell, row by row.</summary>
    public byte[] gridObstacles = [];

    public float gridSize = MapModule.obstacleGridSize;
}

public sealed class CameraCollider
{
    public Vector3[] vertices = [];
    public int[] indices = [];
}

public sealed class GridRegionSetting
{
    public float gridWidth, gridHeight;
    public int horizontalGridCount, verticalGridCount;

    /// <summary>The region of each cell.</summary>
    public byte[] gridData = [];

    public GridRegionTemplate[] templates = [];
}

public struct GridRegionTemplate
{
    public Color color;
    public byte type;
}
