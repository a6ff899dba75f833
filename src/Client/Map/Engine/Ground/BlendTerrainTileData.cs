namespace Skeln.Map;

/// <summary>A tile of the ground: its kind, and which of its corners that covers.</summary>
public sealed class BlendTerrainTileData(
    int id, Vector3 position, int index, int type, int subTypeIndex, float[]? heights, bool hasHeightData)
    : ModelData(id, ObjectFlag.kAddToObjectList, position, Quaternion.Identity, Vector3.One, modelTemplate: null, calculateBounds: false)
{
    public int type { get; private set; } = type;

    /// <summary>Bits: 1 far right, 2 far left, 4 near right, 8 near left. 15 is the whole tile, and so are the numbers above.</summary>
    public int index { get; private set; } = index;

    /// <summary>Which picture of that shape.</summary>
    public int subTypeIndex { get; private set; } = subTypeIndex;

    /// <summary>The file has heights for it, whether they are kept or not.</summary>
    public bool hasHeightData { get; } = hasHeightData;

    /// <summary>Cells along a side, each with a height at its corners.</summary>
    public int resolution { get; } = heights is { Length: > 0 } ? (int)MathF.Sqrt(heights.Length) - 1 : 0;

    static TerrainTemplateManager Templates => Map.currentMap!.data.terrainTemplateManager;

    /// <summary>Any of the pictures of that shape.</summary>
    public static int CalculateSubTypeIndex(int tileType, int tileIndex) =>
        Templates.GetTemplateValidSubTypeIndicesByID(tileType, tileIndex) is { Count: > 0 } valid ? valid[Dice.Between(0, valid.Count)] : 0;

    public void Set(int newType, int newIndex, int newSubType)
    {
        type = newType;
        index = newIndex;
        subTypeIndex = newSubType;
    }

    /// <summary>Covers more corners; another kind of ground drives this one out.</summary>
    public void PushTile(int tileIndex, int tileType, bool changeRandomTile)
    {
        var (newIndex, newSubType) = GetPushTileResult(tileIndex, tileType, changeRandomTile);
        Set(tileType, newIndex, newSubType);
    }

    /// <summary>What that would make of it. Where there is a choice, the next call may tell another one.</summary>
    /// <param name="excludedTileIndices">Whole tiles that aren't wanted, as long as there are others.</param>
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
    public int PopTile(int tileIndex) => index = Math.Min(index, TerrainTemplateGroup.WholeTile) & ~tileIndex;

    /// <summary>At a place within the tile. Each cell is two triangles that meet between its near left and its far right corner.</summary>
    public float GetHeightAtPos(float x, float z, float gridSize)
    {
        if (heights == null || resolution == 0) return 0;

        // The far edge belongs to the last cell.
        int column = Math.Clamp((int)(x / gridSize), 0, resolution - 1);
        int row = Math.Clamp((int)(z / gridSize), 0, resolution - 1);
        float across = x / gridSize - column, up = z / gridSize - row;
        float near = HeightOf(column, row), far = HeightOf(column + 1, row + 1);
        float side = across > up ? HeightOf(column + 1, row) : HeightOf(column, row + 1);
        return across > up ? near + across * (side - near) + up * (far - side) : near + up * (side - near) + across * (far - side);
    }

    float HeightOf(int column, int row) => heights![column + row * (resolution + 1)];
}
