using Skeln.Map;

namespace MapBuilder;

/// <summary>Tufts and flowers on the meadows and in the woods, but none in the snow.</summary>
static class Grass
{
    /// <summary>Number of random sequences, shared by all cells. The plants' positions depend on the sequence and on the cell.</summary>
    const int SequenceCount = 12;

    /// <summary>The offset of a cell without plants.</summary>
    const int Nothing = -1;

    public static DetailSpriteFile Sprites(int tiles, float tileSize) => new()
    {
        groups = [["Assets/Res/map/land/tuft.template", "Assets/Res/map/land/flowers.template"]],
        rows = tiles,
        cols = tiles,
        tileSize = tileSize,
        gridSize = LandSource.Cell,
        groupIndices = new byte[LandSource.Side * LandSource.Side],
    };

    public static DetailSpawnPoints SpawnPoints(WorldPlan plan, LandSource land)
    {
        float[] toRim = land.Distances(ground => ground.AllowsCity || ground.Name == "wood");
        float[]? snow = plan.Regions.Find(region => region.Name == "snow") is { } region ? land.Distances(region) : null;

        List<byte> keys = [];
        int[] starts = new int[SequenceCount];
        for (int run = 0; run < SequenceCount; run++)
        {
            int plants = run + 2;
            starts[run] = keys.Count;
            keys.Add((byte)plants);
            for (int i = 0; i < plants; i++) keys.Add((byte)(256 * PositionRandom.Chance(run, i, 7)));
        }

        return new()
        {
            keys = [.. keys],
            offsets = [.. toRim.Select((units, cell) => units > LandSource.Cell && !IsSnow(cell) ? OffsetOf(cell) : Nothing)],
        };

        bool IsSnow(int cell) => snow?[cell] > 0;

        int OffsetOf(int cell) => starts[(int)(PositionRandom.Chance(cell, 0, 8) * SequenceCount)];
    }
}
