namespace Skeln.Map.config;

public sealed class ModelTemplates
{
    /// <summary>The paths of the templates' levels and children, which refer to them by their index.</summary>
    public string[] stringTables = [];

    /// <summary>The scales and rotations that the children of tiles share.</summary>
    public TransformTable? transformTable;

    public ModelTemplate[] modelTemplates = [];
}

public sealed class TransformTable
{
    public Vector3[] scalings = [];
    public Quaternion[] rotations = [];
}

public sealed class ModelTemplate : NamedObject
{
    public string templatePath = "";
    public Bounds bounds;
    public bool isTileModelTemplate;

    /// <summary>One for each level of a tile.</summary>
    public ModelTemplateChildrenTemplateInfo[] childrenTemplates = [];

    public ModelTemplateLODInfo lodInfo = new();
    public bool preload;
}

/// <summary>The objects on a tile at one level. Each array has one entry per object.</summary>
public sealed class ModelTemplateChildrenTemplateInfo
{
    public short[] childrenTemplatePathIndices = [];
    public byte[] childrenTemplateTileObjectType = [];
    public Rect[] childrenTemplateBounds = [];
    public Vector3[] childrenTemplatePosition = [];
    public short[] childrenTemplateScalingIndex = [];
    public short[] childrenTemplateRotationIndex = [];
}

public sealed class ModelTemplateLODInfo
{
    public int[] existedLODs = [];
    public int[] lodTemplatePathIndices = [];
}

public sealed class TemplateManager
{
    public TemplateGroup[] groups = [];
}

/// <summary>The tiles for one type of ground, by their shape.</summary>
public sealed class TemplateGroup
{
    public int id = -1;
    public TemplateSubGroup[] templatePaths = [];
}

public sealed class TemplateSubGroup
{
    public string templatePath = "";

    /// <summary>Other pictures for the same shape. The first entry is ignored, because it stands for the path above.</summary>
    public string[] subGroupTemplatePaths = [];
}
