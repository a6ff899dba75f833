namespace Skeln.Map;

/// <summary>A tile of the ground: its kind, and which corners of the tile that covers.</summary>
public sealed class BlendTerrainTileData(
    int id, Vector3 position, int index, int type, int subTypeIndex, float[]? heights, bool hasHeightData)
    : ModelData(id, ObjectFlag.kAddToObjectList, position, Quaternion.Identity, Vector3.One, modelTemplate: null, calculateBounds: false)
{
    public int type { get; private set; } = type;

    /// <summary>
    /// The shape. Its bits are the corners that are covered (<see cref="TerrainTemplateGroup.FarRight"/> and so on). 15 is the whole tile,
    /// and so are all numbers above.
    /// </summary>
    public int index { get; private set; } = index;

    /// <summary>Which picture of the shape is shown.</summary>
    public int subTypeIndex { get; private set; } = subTypeIndex;

    /// <summary>Whether the file has heights for it, even if they aren't kept.</summary>
    public bool hasHeightData { get; } = hasHeightData;

    /// <summary>How many cells there are along a side. Each has a height at its corners.</summary>
    public int resolution { get; } = heights is { Length: > 0 } ? (int)MathF.Sqrt(heights.Length) - 1 : 0;

    static TerrainTemplateManager Templates => Map.currentMap!.data.terrainTemplateManager;

    /// <summary>Chooses one of the shape's pictures at random.</summary>
    public static int CalculateSubTypeIndex(int tileType, int tileIndex)
    {
        var valid = Templates.GetTemplateValidSubTypeIndicesByID(tileType, tileIndex);
        return valid is { Count: > 0 } ? valid[Dice.Between(0, valid.Count)] : 0;
    }

    public void Set(int newType, int newIndex, int newSubType)
    {
        type = newType;
        index = newIndex;
        subTypeIndex = newSubType;
    }

    /// <summary>Covers more corners. Another kind of ground replaces this one.</summary>
    public void PushTile(int tileIndex, int tileType, bool changeRandomTile)
    {
        var (newIndex, newSubType) = GetPushTileResult(tileIndex, tileType, changeRandomTile);
        Set(tileType, newIndex, newSubType);
    }

    /// <summary>The shape and picture that <see cref="PushTile"/> would give it. Where chance decides, the next call may differ.</summary>
    /// <param name="excludedTileIndices">Shapes of whole tiles to avoid as long as there are others.</param>
    public (int Index, int SubType) GetPushTileResult(
        int tileIndex, int tileType, bool changeRandomTile, IReadOnlyCollection<int>? excludedTileIndices = null)
    {
        if (tileType != type) return (tileIndex, 0);

        int covered = index < TerrainTemplateGroup.WholeTile ? index | tileIndex : index;
        if (!changeRandomTile) return (covered, subTypeIndex);
        if (Templates.onlyUse15Template || covered < TerrainTemplateGroup.WholeTile)
            return (covered, CalculateSubTypeIndex(type, covered));

        var whole = Templates.GetTemplateValidFullTileIndicesByID(type);
        var wanted = whole.FindAll(shape => excludedTileIndices?.Contains(shape) != true);
        if (wanted.Count == 0) wanted = whole;
        return (wanted[Dice.Between(0, wanted.Count)], subTypeIndex);
    }

    /// <returns>The corners that are left.</returns>
    public int PopTile(int tileIndex)
    {
        int covered = Math.Min(index, TerrainTemplateGroup.WholeTile);
        index = covered & ~tileIndex;
        return index;
    }

    /// <summary>
    /// The height at a place within the tile. Each cell is two triangles that share the line from its near left to its far right corner.
    /// </summary>
    public float GetHeightAtPos(float x, float z, float gridSize)
    {
        if (heights == null || resolution == 0) return 0;

        // The far edge belongs to the last cell.
        int column = Math.Clamp((int)(x / gridSize), 0, resolution - 1);
        int row = Math.Clamp((int)(z / gridSize), 0, resolution - 1);
        float across = x / gridSize - column;
        float up = z / gridSize - row;
        float near = HeightOf(column, row);
        float far = HeightOf(column + 1, row + 1);
        if (across > up)
        {
            float right = HeightOf(column + 1, row);
            return near + across * (right - near) + up * (far - right);
        }

        float left = HeightOf(column, row + 1);
        return near + up * (left - near) + across * (far - left);
    }

    float HeightOf(int column, int row) => heights![column + row * (resolution + 1)];
}
