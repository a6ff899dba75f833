namespace Skeln.Map;

/// <summary>
/// Finds the template for a tile by its type of ground ("group"), its shape ("index") and the picture for that shape ("sub type"). Shapes 1
/// to 14 are the corners that the ground covers, 15 is the whole tile, and 16 to 31 are more whole tiles.
/// </summary>
/// <param name="onlyUse15Template">Whether whole tiles always have shape 15. Their pictures are then chosen like those of other
/// shapes.</param>
public sealed class TerrainTemplateManager(bool onlyUse15Template)
{
    readonly List<TerrainTemplateGroup> groups = [];

    public int groupCount => groups.Count;
    public bool onlyUse15Template { get; } = onlyUse15Template;

    public TerrainTemplateGroup GetGroupByIndex(int i) => groups[i];

    public TerrainTemplateGroup GetOrCreateGroup(int groupID)
    {
        if (groups.Find(group => group.groupID == groupID) is { } existing) return existing;

        groups.Add(new(groupID, onlyUse15Template));
        return groups[^1];
    }

    public void SetGroupTemplateByID(int groupID, int index, int subTypeIndex, string templatePath) =>
        GetOrCreateGroup(groupID).SetTemplatePath(index, subTypeIndex, templatePath);

    public string? GetTemplateByID(int groupID, int index, int subTypeIndex) =>
        GetOrCreateGroup(groupID).GetTemplatePath(index, subTypeIndex);

    /// <summary>The result is never empty.</summary>
    public List<int> GetTemplateValidFullTileIndicesByID(int groupID) => GetOrCreateGroup(groupID).GetTemplateValidFullTileIndices();

    /// <summary>Returns null for a shape without a template.</summary>
    public List<int>? GetTemplateValidSubTypeIndicesByID(int groupID, int tileIndex) =>
        GetOrCreateGroup(groupID).GetTemplateValidSubTypeIndices(tileIndex);

    public void SetTemplateFixedIndexByID(int groupID, int fixedIndex) => GetOrCreateGroup(groupID).fixedTemplateIndex = fixedIndex;

    public void SetTemplateSubGroupTemplateFixedIndexByID(int groupID, int templateIndex, int fixedIndex) =>
        GetOrCreateGroup(groupID).TemplateAt(templateIndex)?.fixedSubGroupTemplateIndex = fixedIndex;

    public void SetSubGroupTemplateCountByID(int groupID, int templateIndex, int count) =>
        GetOrCreateGroup(groupID).TemplateAt(templateIndex)?.SetCount(count);
}

/// <summary>All shapes for one type of ground.</summary>
public sealed class TerrainTemplateGroup(int groupID, bool onlyUse15Template)
{
    /// <summary>The bits of a shape, i.e. the corners that the ground covers. "Far" is the side with the larger z.</summary>
    public const int FarRight = 1, FarLeft = 2, NearRight = 4, NearLeft = 8;

    public const int WholeTile = FarRight | FarLeft | NearRight | NearLeft;

    const int LastWholeTile = 31;
    const int ShapeCount = 500;

    readonly TerrainTemplate?[] templates = new TerrainTemplate?[ShapeCount];

    public int groupID { get; } = groupID;

    /// <summary>The only shape for whole tiles, or -1 for any.</summary>
    public int fixedTemplateIndex { get; set; } = -1;

    public TerrainTemplate? TemplateAt(int index) => (uint)index < ShapeCount ? templates[index] : null;

    public void SetTemplatePath(int index, int subTypeIndex, string path)
    {
        if ((uint)index >= ShapeCount) return;

        var shape = templates[index] ??= new(path);
        shape.SetSubGroupTemplatePath(subTypeIndex, path);
    }

    /// <summary>Returns the path of the picture with the nearest number; null or empty if there is none.</summary>
    public string? GetTemplatePath(int index, int subTypeIndex)
    {
        if (TemplateAt(index) is not { templatePaths: var paths }) return null;

        return paths[Math.Clamp(subTypeIndex, 0, paths.Length - 1)];
    }

    public List<int> GetTemplateValidFullTileIndices()
    {
        IEnumerable<int> shapes = fixedTemplateIndex < 0
            ? Enumerable.Range(WholeTile, LastWholeTile - WholeTile + 1)
            : [fixedTemplateIndex];
        var valid = shapes.Where(index => !string.IsNullOrEmpty(GetTemplatePath(index, 0))).ToList();
        return valid.Count > 0 ? valid : [WholeTile];
    }

    public List<int>? GetTemplateValidSubTypeIndices(int tileIndex)
    {
        if (TemplateAt(tileIndex) is not { } template) return null;
        return onlyUse15Template || tileIndex < WholeTile ? template.GetValidTemplateIndices() : [0];
    }
}

/// <summary>The pictures for one shape. An empty path is an unused entry.</summary>
public sealed class TerrainTemplate(string path)
{
    public string?[] templatePaths { get; private set; } = [path];

    /// <summary>The only picture to use, or -1 for any.</summary>
    public int fixedSubGroupTemplateIndex { get; set; } = -1;

    public void SetSubGroupTemplatePath(int index, string path)
    {
        if (index >= templatePaths.Length) SetCount(index + 1);
        templatePaths[index] = path;
    }

    public void SetCount(int count)
    {
        string?[] paths = templatePaths;
        Array.Resize(ref paths, count);
        templatePaths = paths;
    }

    public List<int> GetValidTemplateIndices() => fixedSubGroupTemplateIndex != -1
        ? [fixedSubGroupTemplateIndex]
        : [.. Enumerable.Range(0, templatePaths.Length).Where(index => !string.IsNullOrEmpty(templatePaths[index]))];
}
