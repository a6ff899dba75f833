using System.Runtime.InteropServices;
using LayoutKind = System.Runtime.InteropServices.LayoutKind;

namespace Skeln.Map;

/// <summary>What all objects of one template share on a tile layer. The bounds are measured from an object's place.</summary>
public sealed record TemplateInitInfo(
    string templatePath, float boundsMinX, float boundsMinZ, float boundsWidth, float boundsHeight, Quaternion rotation, Vector3 scale,
    float y)
{
    /// <summary>The highest quality of the picture at which it is shown.</summary>
    public short maxVisibleQuality { get; set; } = short.MaxValue;

    /// <summary>The ground that an object at that place in its tile takes.</summary>
    public Rect FootprintAt(float x, float z) => new(x + boundsMinX, z + boundsMinZ, boundsWidth, boundsHeight);
}

/// <summary>An object on a tile, as the file holds it. Scale, rotation and height are those of its template.</summary>
/// <param name="templateInitInfoIndex">Its place in the layer's list of templates.</param>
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
    /// <summary>Is hidden where somebody settles.</summary>
    NoneScaleDecorationObject,

    /// <summary>Is hidden where somebody settles, and grows with the camera's height.</summary>
    ScaleDecorationObject,

    /// <summary>Stays as it is, whoever settles there.</summary>
    StaticObject,

    /// <summary>Changes its level at once, without waiting for a frame with time to spare.</summary>
    BigObject,

    /// <summary>A big object that waits for such a frame.</summary>
    BigObjectAsync,
    IgnoredObject,

    /// <summary>Is shown even while it is out of sight.</summary>
    AlwaysVisible,
}

/// <summary>An object that may reach over several tiles. All with the same view id are shown once.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct BigTileChildTemplateData(ChildTemplateTransform2 place, int viewID);

/// <summary>The objects on a large tile, for each level.</summary>
public interface ITileData
{
    int lodCount { get; }
    int CountOf(int lod);
    ChildTemplateTransform2 PlaceOf(int lod, int index);
}

/// <summary>A tile of the front layer. Several cells of the map may look like it.</summary>
public sealed class OptimizedTileData(int id) : ITileData
{
    public int id { get; } = id;
    public List<LOD> objectsOfEachLOD { get; } = [];
    public int lodCount => objectsOfEachLOD.Count;

    public int CountOf(int lod) => objectsOfEachLOD[lod].childTemplates.Length;
    public ChildTemplateTransform2 PlaceOf(int lod, int index) => objectsOfEachLOD[lod].childTemplates[index];

    /// <param name="originalTemplatePath">The template from which the level was made, if any.</param>
    public sealed record LOD(string originalTemplatePath, ChildTemplateTransform2[] childTemplates);
}

/// <summary>A tile of the decoration layer.</summary>
public sealed class ComplexGridBigTileData : ITileData
{
    public List<BigTileChildTemplateData[]> objectsOfEachLOD { get; } = [];
    public int lodCount => objectsOfEachLOD.Count;

    public int CountOf(int lod) => objectsOfEachLOD[lod].Length;
    public ChildTemplateTransform2 PlaceOf(int lod, int index) => objectsOfEachLOD[lod][index].place;
}
