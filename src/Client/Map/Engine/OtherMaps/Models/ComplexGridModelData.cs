namespace Skeln.Map;

/// <summary>An object of the <see cref="ComplexGridModelLayer"/>.</summary>
public sealed class ComplexGridModelData(
    int id, ObjectFlag flag, Vector3 position, Quaternion rotation, Vector3 scale, ModelTemplate? modelTemplate, int lod, string tag)
    : ModelData(id, flag, position, rotation, scale, modelTemplate, calculateBounds: true)
{
    public int lod { get; } = lod;
    public string objectTag { get; } = tag;

    /// <summary>The number of cells that the object covers, including those outside the grid.</summary>
    public int occupiedGridCount { get; internal set; }

    /// <summary>The number of these cells that are in view; 0 for objects of other levels.</summary>
    public int activeGridCount { get; internal set; }
}
