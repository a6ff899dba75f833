using System.Text.RegularExpressions;

namespace Skeln.Map;

/// <summary>
/// One kind of object: the template that shows it, or one for each of its levels, and the children of a tile. Files of levels end in
/// "_lod0", "_lod1" and so on.
/// </summary>
public sealed partial class ModelTemplate : BaseObject
{
    const int MostLevels = 10;

    static readonly List<ModelTemplate> mEmptyList = [];
    static readonly List<ChildTemplateTransform> mEmptyTemplateList = [];

    readonly List<List<ModelTemplate>> mChildrenModelTemplates;
    readonly List<List<ChildTemplateTransform>> mChildrenTemplateInfo;
    List<int>? mExistedLODs;
    List<string>? mLODTemplatePaths;
    string mTemplatePath;
    bool mTileModelTemplate;

    public ModelTemplate(
        int id, string templatePath, Rect bounds, bool tileModelTemplate = false, List<List<ModelTemplate>>? childrenModelTemplates = null,
        List<List<ChildTemplateTransform>>? childTemplateTransforms = null, ModelTemplateLODInfo? lodInfo = null, bool preload = false)
        : base(id, ObjectFlag.kAddToObjectList)
    {
        mTemplatePath = templatePath;
        this.bounds = bounds;
        mTileModelTemplate = tileModelTemplate;
        mChildrenModelTemplates = childrenModelTemplates ?? [];
        mChildrenTemplateInfo = childTemplateTransforms ?? [];
        this.preload = preload;

        if (lodInfo == null)
        {
            CheckExistedLODs();
        }
        else if (lodInfo.existedLODs.Count > 0)
        {
            mExistedLODs = lodInfo.existedLODs;
            mLODTemplatePaths = lodInfo.lODTemplatePaths;
        }
    }

    /// <summary>On the ground.</summary>
    public Rect bounds { get; set; }

    /// <summary>Loaded with the map, not when it is first shown.</summary>
    public bool preload { get; set; }

    public bool isTileModelTemplate
    {
        get => mTileModelTemplate;
        set
        {
            mTileModelTemplate = value;
            Recreate();
        }
    }

    public int lodCount => mExistedLODs?.Count ?? 0;
    public IReadOnlyList<int>? existedLODs => mExistedLODs;
    public IReadOnlyList<string>? lodTemplatePaths => mLODTemplatePaths;

    public override void OnDestroy() { }

    /// <summary>The last level stands for all beyond it.</summary>
    public string GetLODTemplatePath(int lodLevel) =>
        lodLevel < 0 || mLODTemplatePaths == null ? mTemplatePath : mLODTemplatePaths[Math.Min(lodLevel, mLODTemplatePaths.Count - 1)];

    public bool ExistLOD(int lodLevel) => mExistedLODs?.Contains(lodLevel) ?? false;

    /// <summary>-1 when there is none.</summary>
    public int GetNearestLODSmallerThan(int lod)
    {
        int index = mExistedLODs?.FindLastIndex(level => level < lod) ?? -1;
        return index < 0 ? -1 : mExistedLODs![index];
    }

    public IReadOnlyList<ModelTemplate> GetChildrenModelTemplates(int lod) =>
        (uint)lod < mChildrenModelTemplates.Count ? mChildrenModelTemplates[lod] : mEmptyList;

    public IReadOnlyList<ChildTemplateTransform> GetChildTemplateTransform(int lod) =>
        (uint)lod < mChildrenTemplateInfo.Count ? mChildrenTemplateInfo[lod] : mEmptyTemplateList;

    /// <summary>Where a level's children begin among those of all levels.</summary>
    public int GetChildModelTemplateStartIndex(int lod) => mChildrenModelTemplates.Take(lod).Sum(children => children.Count);

    public int GetChildModelTemplateCount() => GetChildModelTemplateStartIndex(mChildrenModelTemplates.Count);

    public void ReplaceTemplate(string newTemplatePath)
    {
        mTemplatePath = newTemplatePath;
        CheckExistedLODs();
    }

    public void Recreate()
    {
        mChildrenTemplateInfo.Clear();
        ReplaceTemplate(GetLODTemplatePath(0));
    }

    /// <summary>Looks which levels there are. A path without "_lod" and a number at its end stays as it is.</summary>
    void CheckExistedLODs()
    {
        int start = mTemplatePath.IndexOf(MapCoreDef.MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        if (start < 0 || !LevelEnding().IsMatch(Utils.GetPathName(mTemplatePath[start..], includeExtension: false))) return;

        string extension = Utils.GetExtension(mTemplatePath), stem = mTemplatePath[..(start + MapCoreDef.MAP_TEMPLATE_LOD_PREFIX.Length)];
        List<int> found = [.. Enumerable.Range(0, MostLevels).Where(level => MapModuleResourceMgr.Exists($"{stem}{level}.{extension}"))];
        mExistedLODs = found.Count > 0 ? found : null;
        mLODTemplatePaths = null;
        if (found.Count == 0) return;

        // A number that is left out is stood in for by the one before it.
        mTemplatePath = stem;
        mLODTemplatePaths = [.. found.Select((_, place) => $"{stem}{found.FindLast(level => level <= place)}.{extension}")];
    }

    [GeneratedRegex(@"^_lod\d+$")]
    private static partial Regex LevelEnding();
}

/// <summary>The levels that have a template of their own, each with its path.</summary>
public sealed record ModelTemplateLODInfo(List<int> existedLODs, List<string> lODTemplatePaths);

/// <summary>Where a child stands on its tile.</summary>
public readonly record struct ChildTemplateTransform(
    Vector3 position, Rect localBoundsInTemplate, short scaleIndex, short rotationIndex, TileObjectType objectType)
{
    public Vector3 GetScaling(TransformTable table) => table.scalings[scaleIndex];
    public Quaternion GetRotation(TransformTable table) => table.rotations[rotationIndex];
}

/// <summary>The sizes and turns that the children of all tiles share.</summary>
public sealed record TransformTable(Vector3[] scalings, Quaternion[] rotations);

/// <summary>At that level only the leader of the group shows a model, if they are combined.</summary>
public sealed class ModelLODGroup(int id, int lod, bool combineModels, int leaderObjectID) : BaseObject(id, ObjectFlag.kAddToObjectList)
{
    public int lod { get; set; } = lod;
    public bool combineModels { get; set; } = combineModels;
    public int leaderObjectID { get; set; } = leaderObjectID;

    public override void OnDestroy() { }
}
