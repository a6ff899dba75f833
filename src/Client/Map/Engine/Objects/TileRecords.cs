using System.Runtime.InteropServices;
using LayoutKind = System.Runtime.InteropServices.LayoutKind;

namespace Skeln.Map;

/// <summary>
/// A template with a height, rotation and scale for objects on a tile layer. The bounds are relative to an object's position.
/// </summary>
public sealed record TemplateInitInfo(
    string templatePath, float boundsMinX, float boundsMinZ, float boundsWidth, float boundsHeight, Quaternion rotation, Vector3 scale,
    float y)
{
    /// <summary>The highest quality tier in which the template is shown.</summary>
    public short maxVisibleQuality { get; set; } = short.MaxValue;

    /// <summary>Returns the area that an object at this position covers on the ground.</summary>
    public Rect FootprintAt(float x, float z) => new(x + boundsMinX, z + boundsMinZ, boundsWidth, boundsHeight);
}

/// <summary>An object on a tile. Its scale, rotation and height are those of its <see cref="TemplateInitInfo"/>.</summary>
/// <param name="x">Relative to the corner of the tile, like <paramref name="z"/>.</param>
/// <param name="templateInitInfoIndex">Index in the layer's list of templates.</param>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct ChildTemplateTransform2(float x, float z, short templateInitInfoIndex, TileObjectType objectType)
{
    public readonly Vector3 GetPosition(TemplateInitInfo[] templates) => new(x, templates[templateInitInfoIndex].y, z);
    public readonly Vector3 GetScale(TemplateInitInfo[] templates) => templates[templateInitInfoIndex].scale;
    public readonly Quaternion GetRotation(TemplateInitInfo[] templates) => templates[templateInitInfoIndex].rotation;
    public readonly Rect GetLocalBoundsInTemplate(TemplateInitInfo[] templates) => templates[templateInitInfoIndex].FootprintAt(x, z);
}

/// <summary>The kind of an object on a tile. It decides when the object is shown, and what may hide it.</summary>
public enum TileObjectType : byte
{
    /// <summary>Hidden on occupied ground.</summary>
    NoneScaleDecorationObject,

    /// <summary>Hidden on occupied ground. Grows with the camera height.</summary>
    ScaleDecorationObject,

    /// <summary>Stays visible on occupied ground.</summary>
    StaticObject,

    /// <summary>All objects of this kind on a tile change their level in a single step, so that no gap is visible.</summary>
    BigObject,

    /// <summary>A big object that changes its level in a step of its own, like small ones.</summary>
    BigObjectAsync,
    IgnoredObject,

    /// <summary>Shown while its tile is in view, even if the object itself isn't.</summary>
    AlwaysVisible,
}

/// <summary>An object that may extend over several tiles. Objects with the same view id are only shown once.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct BigTileChildTemplateData(ChildTemplateTransform2 place, int viewID);

/// <summary>The objects on a large tile, for each level.</summary>
public interface ITileData
{
    int lodCount { get; }
    int CountOf(int lod);
    ChildTemplateTransform2 TransformOf(int lod, int index);
}

/// <summary>A tile of the front layer. Several cells of the map may use the same tile.</summary>
public sealed class OptimizedTileData(int id) : ITileData
{
    public int id { get; } = id;
    public List<LOD> objectsOfEachLOD { get; } = [];
    public int lodCount => objectsOfEachLOD.Count;

    public int CountOf(int lod) => objectsOfEachLOD[lod].childTemplates.Length;
    public ChildTemplateTransform2 TransformOf(int lod, int index) => objectsOfEachLOD[lod].childTemplates[index];

    public sealed record LOD(string originalTemplatePath, ChildTemplateTransform2[] childTemplates);
}

/// <summary>A tile of the decoration layer.</summary>
public sealed class ComplexGridBigTileData : ITileData
{
    public List<BigTileChildTemplateData[]> objectsOfEachLOD { get; } = [];
    public int lodCount => objectsOfEachLOD.Count;

    public int CountOf(int lod) => objectsOfEachLOD[lod].Length;
    public ChildTemplateTransform2 TransformOf(int lod, int index) => objectsOfEachLOD[lod][index].place;
}
