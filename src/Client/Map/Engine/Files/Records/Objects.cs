namespace Skeln.Map.config;

public abstract class MapObjectData : NamedObject
{
    public Vector3 position;
    public Vector3 scale = Vector3.One;
    public Quaternion rotation = Quaternion.Identity;
    public int modelTemplateID;
}

public sealed class GridModelData : MapObjectData
{
    public bool isDefaultPosition;
}

public sealed class ModelData : MapObjectData;

public sealed class ComplexGridModelData : MapObjectData
{
    public string objectTag = "";
}

public sealed class CircleBorderData : MapObjectData
{
    public bool isAlwaysVisibleAtHigherLODs;
}

public sealed class RailObjectData : MapObjectData
{
    public RailObjectType type;
    public int groupID;
    public bool isGroupLeader;
    public int railIndex;
    public int segmentIndex = -1;
}

public enum RailObjectType { Rail, Tunnel }

public sealed class RiverData : MapObjectData
{
    public int hideLOD = -1;
}

public sealed class BlendTerrainTileData : BaseObject
{
    public int templateID;

    /// <summary>The kind of ground.</summary>
    public int type;

    /// <summary>The shape, i.e. which corners of the tile the ground covers. From 15 on, it is the whole tile.</summary>
    public int index;

    /// <summary>Which of the pictures for this shape is shown.</summary>
    public int subTypeIndex;

    public float[] heights = [];
}
