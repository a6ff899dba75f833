namespace Skeln.Map.config;

public sealed class ModelTemplates
{
    /// <summary>All paths; the templates name them by their place here.</summary>
    public string[] stringTables = [];

    /// <summary>The sizes and turns that the children of tiles share.</summary>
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

/// <summary>What stands on a tile at one level; all lists have an entry for each.</summary>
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
    public int[] existedLODs = [], lodTemplatePathIndices = [];
}

public sealed class TemplateManager
{
    public TemplateGroup[] groups = [];
}

/// <summary>The tiles of one kind of ground, by their shape.</summary>
public sealed class TemplateGroup
{
    public int id = -1;
    public TemplateSubGroup[] templatePaths = [];
}

public sealed class TemplateSubGroup
{
    public string templatePath = "";

    /// <summary>Other pictures of the same shape. The first stands for the path above and isn't read.</summary>
    public string[] subGroupTemplatePaths = [];
}
