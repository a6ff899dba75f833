using System.Text.RegularExpressions;

namespace Skeln.Map;

/// <summary>
/// A type of object: either a single template, or one for each level, with files that end in "_lod0", "_lod1" and so on. For a tile, it
/// also contains the objects on it, the children.
/// </summary>
public sealed partial class ModelTemplate : BaseObject
{
    const int MaxLevels = 10;

    readonly List<List<ModelTemplate>> childrenModelTemplates;
    readonly List<List<ChildTemplateTransform>> childrenTemplateInfo;
    string templatePath;
    bool tileModelTemplate;

    /// <summary>Null if a single template is used for all levels.</summary>
    ModelTemplateLODInfo? levels;

    public ModelTemplate(
        int id, string templatePath, Rect bounds, bool tileModelTemplate = false, List<List<ModelTemplate>>? childrenModelTemplates = null,
        List<List<ChildTemplateTransform>>? childTemplateTransforms = null, ModelTemplateLODInfo? lodInfo = null, bool preload = false)
        : base(id, ObjectFlag.kAddToObjectList)
    {
        this.templatePath = templatePath;
        this.bounds = bounds;
        this.tileModelTemplate = tileModelTemplate;
        this.childrenModelTemplates = childrenModelTemplates ?? [];
        childrenTemplateInfo = childTemplateTransforms ?? [];
        this.preload = preload;

        if (lodInfo == null || Map.currentMap is { isEditorMap: true })
            CheckExistedLODs();
        else if (lodInfo.existedLODs.Count > 0)
            levels = lodInfo;
    }

    /// <summary>The area that the template covers on the ground.</summary>
    public Rect bounds { get; set; }

    /// <summary>Whether to load the template with the map instead of when it is first shown.</summary>
    public bool preload { get; set; }

    public bool isTileModelTemplate
    {
        get => tileModelTemplate;
        set
        {
            tileModelTemplate = value;
            Recreate();
        }
    }

    public int lodCount => levels?.existedLODs.Count ?? 0;
    public IReadOnlyList<int>? existedLODs => levels?.existedLODs;
    public IReadOnlyList<string>? lodTemplatePaths => levels?.lODTemplatePaths;

    public override void OnDestroy() { }

    /// <summary>Returns the path for a level. Beyond the last level, its path is used.</summary>
    public string GetLODTemplatePath(int lodLevel)
    {
        if (lodLevel < 0 || levels is not { lODTemplatePaths: var paths }) return templatePath;

        return paths[Math.Min(lodLevel, paths.Count - 1)];
    }

    public bool ExistLOD(int lodLevel) => levels?.existedLODs.Contains(lodLevel) ?? false;

    /// <summary>Returns -1 if there is none.</summary>
    public int GetNearestLODSmallerThan(int lod)
    {
        int index = levels?.existedLODs.FindLastIndex(level => level < lod) ?? -1;
        return index < 0 ? -1 : levels!.existedLODs[index];
    }

    public IReadOnlyList<ModelTemplate> GetChildrenModelTemplates(int lod)
    {
        if ((uint)lod >= childrenModelTemplates.Count) return [];
        return childrenModelTemplates[lod];
    }

    public IReadOnlyList<ChildTemplateTransform> GetChildTemplateTransform(int lod)
    {
        if ((uint)lod >= childrenTemplateInfo.Count) return [];
        return childrenTemplateInfo[lod];
    }

    /// <summary>Returns the index of a level's first child among the children of all levels.</summary>
    public int GetChildModelTemplateStartIndex(int lod) => childrenModelTemplates.Take(lod).Sum(children => children.Count);

    public int GetChildModelTemplateCount() => GetChildModelTemplateStartIndex(childrenModelTemplates.Count);

    /// <summary>Uses another template. A template with levels only changes if the new path ends in a level, too.</summary>
    public void ReplaceTemplate(string newTemplatePath)
    {
        templatePath = newTemplatePath;
        CheckExistedLODs();
    }

    public void Recreate()
    {
        childrenTemplateInfo.Clear();
        ReplaceTemplate(GetLODTemplatePath(0));
    }

    /// <summary>Uses the levels for which files exist. Does nothing if the path doesn't end in "_lod" and a number.</summary>
    void CheckExistedLODs()
    {
        int start = templatePath.IndexOf(MapCoreDef.MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        if (start < 0 || !LevelSuffix().IsMatch(Utils.GetPathName(templatePath[start..], includeExtension: false)))
            return;

        string extension = Utils.GetExtension(templatePath);
        string stem = templatePath[..(start + MapCoreDef.MAP_TEMPLATE_LOD_PREFIX.Length)];
        levels = FindLevels(stem, extension);
        if (levels != null) templatePath = stem;
    }

    /// <summary>Returns null if there are no files for any level.</summary>
    static ModelTemplateLODInfo? FindLevels(string stem, string extension)
    {
        List<int> found = [.. Enumerable.Range(0, MaxLevels).Where(level => MapModuleResourceMgr.Exists(PathOf(level)))];
        if (found.Count == 0) return null;

        return new(found, [.. Enumerable.Range(0, found.Count).Select(NearestLevel).Select(PathOf)]);

        string PathOf(int level) => $"{stem}{level}.{extension}";

        // If a number is missing, the previous one is used, or the first if there is none. The list has as many paths as there are files,
        // so the files after a gap may never be shown.
        int NearestLevel(int number) => found[Math.Max(0, found.FindLastIndex(level => level <= number))];
    }

    [GeneratedRegex(@"^_lod\d+$")]
    private static partial Regex LevelSuffix();
}

/// <summary>The levels that have their own template, and the paths to show at the levels from 0 on.</summary>
public sealed record ModelTemplateLODInfo(List<int> existedLODs, List<string> lODTemplatePaths);

/// <summary>How a child is placed on its tile.</summary>
public readonly record struct ChildTemplateTransform(
    Vector3 position, Rect localBoundsInTemplate, short scaleIndex, short rotationIndex, TileObjectType objectType)
{
    public Vector3 GetScaling(TransformTable table) => table.scalings[scaleIndex];
    public Quaternion GetRotation(TransformTable table) => table.rotations[rotationIndex];
}

/// <summary>The scales and rotations shared by the children of all tiles.</summary>
public sealed record TransformTable(Vector3[] scalings, Quaternion[] rotations);
