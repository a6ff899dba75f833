namespace Skeln.Map;

/// <summary>One template of a tile layer, as all its objects there share it. The footprint is measured from an object's place.</summary>
public sealed record TemplateInitInfo(
    string templatePath, float boundsMinX, float boundsMinZ, float boundsWidth, float boundsHeight, Quaternion rotation, Vector3 scale, float y)
{
    /// <summary>The highest quality of the picture at which it is shown.</summary>
    public short maxVisibleQuality { get; set; } = short.MaxValue;

    /// <summary>Of an object at that place in its tile.</summary>
    public Rect FootprintAt(float x, float z) => new(x + boundsMinX, z + boundsMinZ, boundsWidth, boundsHeight);
}

/// <summary>One object on a tile. Size, turn and height are those of its template.</summary>
/// <param name="templateInitInfoIndex">Its place in the layer's list of templates.</param>
public record struct ChildTemplateTransform2(float x, float z, short templateInitInfoIndex, TileObjectType objectType)
{
    public readonly Vector3 GetPosition(TemplateInitInfo[] templates) => new(x, templates[templateInitInfoIndex].y, z);
    public readonly Vector3 GetScale(TemplateInitInfo[] templates) => templates[templateInitInfoIndex].scale;
    public readonly Quaternion GetRotation(TemplateInitInfo[] templates) => templates[templateInitInfoIndex].rotation;
    public readonly Rect GetLocalBoundsInTemplate(TemplateInitInfo[] templates) => templates[templateInitInfoIndex].FootprintAt(x, z);
}
