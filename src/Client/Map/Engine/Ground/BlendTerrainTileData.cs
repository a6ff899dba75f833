namespace Skeln.Map;

/// <summary>A tile of the terrain: its type of ground, and which corners of the tile are covered by it.</summary>
public sealed class BlendTerrainTileData(
    int id, Vector3 position, int index, int type, int subTypeIndex, float[]? heights, bool hasHeightData)
    : ModelData(id, ObjectFlag.kAddToObjectList, position, Quaternion.Identity, Vector3.One, modelTemplate: null, calculateBounds: false)
{
    public int type { get; private set; } = type;

    /// <summary>
    /// The shape. Its bits are the covered corners (<see cref="TerrainTemplateGroup.FarRight"/> and so on). 15 and all higher numbers mean
    /// the whole tile.
    /// </summary>
    public int index { get; private set; } = index;

    /// <summary>Which of the pictures for the shape is shown.</summary>
    public int subTypeIndex { get; private set; } = subTypeIndex;

    /// <summary>Whether the file contains heights for the tile, even if they weren't loaded.</summary>
    public bool hasHeightData { get; } = hasHeightData;

    /// <summary>The number of cells along each side. Heights are stored for the corners of the cells.</summary>
    public int resolution { get; } = heights is { Length: > 0 } ? (int)MathF.Sqrt(heights.Length) - 1 : 0;

    static TerrainTemplateManager Templates => Map.currentMap!.data.terrainTemplateManager;

    /// <summary>Chooses a random picture for the shape.</summary>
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

    /// <summary>Covers more corners. If the type of ground is different, it replaces the current one.</summary>
    public void PushTile(int tileIndex, int tileType, bool changeRandomTile)
    {
        var (newIndex, newSubType) = GetPushTileResult(tileIndex, tileType, changeRandomTile);
        Set(tileType, newIndex, newSubType);
    }

    /// <summary>
    /// Returns the shape and picture that <see cref="PushTile"/> would produce. Random results may differ in the next call.
    /// </summary>
    /// <param name="excludedTileIndices">Whole-tile shapes to avoid as long as there are others.</param>
    public (int Index, int SubType) GetPushTileResult(
        int tileIndex, int tileType, bool changeRandomTile, IReadOnlyCollection<int>? excludedTileIndices = null)
    {
        if (tileType != type) return (tileIndex, 0);

        int covered = index < TerrainTemplateGroup.WholeTile ? index | tileIndex : index;
        if (!changeRandomTile) return (covered, subTypeIndex);
        if (Templates.onlyUse15Template || covered < TerrainTemplateGroup.WholeTile)
            return (covered, CalculateSubTypeIndex(type, covered));

        var fullTiles = Templates.GetTemplateValidFullTileIndicesByID(type);
        var allowed = fullTiles.FindAll(shape => excludedTileIndices?.Contains(shape) != true);
        if (allowed.Count == 0) allowed = fullTiles;
        return (allowed[Dice.Between(0, allowed.Count)], subTypeIndex);
    }

    /// <returns>The remaining corners.</returns>
    public int PopTile(int tileIndex)
    {
        int covered = Math.Min(index, TerrainTemplateGroup.WholeTile);
        index = covered & ~tileIndex;
        return index;
    }

    /// <summary>
    /// Returns the height at a position within the tile. Each cell consists of two triangles, divided by the line from its near left to its
    /// far right corner.
    /// </summary>
    public float GetHeightAtPos(float x, float z, float gridSize)
    {
        if (heights == null || resolution == 0) return 0;

        // Positions on the far edge belong to the last cell.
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
