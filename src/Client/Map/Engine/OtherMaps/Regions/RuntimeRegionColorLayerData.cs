/*
 * Keeps a grid of region ids for each sub-layer, with the regions behind those ids, and blends the
 * regions' properties near borders. A blended query has two steps that share queryRegions:
 * BeginQueryInterpolatedProperty collects the regions of up to nine tiles with their weights, then
 * Mix sums a property over them. Mix can run repeatedly for different properties, until the next
 * Begin call replaces the list. Describe fills the properties in place, so loaded values are found
 * only after it has run.
 */
namespace Skeln.Map;

public sealed class RuntimeRegionColorLayerData(MapLayerDataHeader header, config.RuntimeRegionColorSubLayerData[] layers)
    : MapLayerData(header, null)
{
    /// <summary>
    /// Four corners, four sides and the middle add up to about 1 (.311388 + .493268 + .195346), so
    /// a place amid a single region gets that region's value, up to rounding.
    /// </summary>
    const float Corner = .077847f;
    const float Side = .123317f;
    const float Middle = .195346f;

    /// <summary>The weights of the three by three tiles around a place.</summary>
    static readonly float[] weightTable = [Corner, Side, Corner, Side, Middle, Side, Corner, Side, Corner];

    /// <summary>
    /// Indexed like layers. Two regions with the same id in one sub-layer make ToDictionary throw.
    /// </summary>
    readonly Dictionary<int, Region>[] regions = Array.ConvertAll(
        layers, layer => layer.regions.ToDictionary(region => region.id, region => new Region(region.color)));
    readonly List<(Region Region, float Weight)> queryRegions = [];

    public int layerCount => layers.Length;

    /// <summary>Returns null where there is no region.</summary>
    public Region? RegionAt(int layerIdx, Vector3 position)
    {
        if ((uint)layerIdx >= layers.Length) return null;

        var (x, y) = TileAt(layerIdx, position);
        return RegionAt(layerIdx, x, y);
    }

    /// <inheritdoc cref="RegionAt(int, Vector3)"/>
    public Region? RegionAt(int layerIdx, int x, int y)
    {
        if ((uint)layerIdx >= layers.Length) return null;

        var layer = layers[layerIdx];
        // The cast turns a negative coordinate into a huge number, so one comparison covers both
        // ends.
        bool isInside = (uint)x < layer.horizontalTileCount && (uint)y < layer.verticalTileCount;
        return isInside ? regions[layerIdx].GetValueOrDefault(layer.regionIDs[x + y * layer.horizontalTileCount]) : null;
    }

    /// <summary>Finds the regions around a position, for use by <see cref="Mix"/>.</summary>
    public void BeginQueryInterpolatedProperty(int layerIdx, Vector3 position)
    {
        queryRegions.Clear();
        if ((uint)layerIdx >= layers.Length) return;

        var (x, y) = TileAt(layerIdx, position);
        for (int i = 0; i < 9; i++)
        {
            // For i = 5 this is the tile at x + 1, y, with weight Side. Tiles without a region add
            // nothing, and the other weights aren't scaled up.
            if (RegionAt(layerIdx, x - 1 + i % 3, y - 1 + i / 3) is { } region)
                queryRegions.Add((region, weightTable[i]));
        }
    }

    public Vector4 Mix(Func<Region, Vector4> property)
    {
        var sum = Vector4.Zero;
        foreach (var (region, weight) in queryRegions) sum += weight * property(region);
        return sum;
    }

    public override void RefreshObjectsInViewport() { }
    public override bool UpdateViewport(Rect newViewport, float newZoom) => false;
    public override bool Contains(int objectID) => false;
    public override void OnDestroy() { }

    /// <summary>Reads or writes the properties of the regions, layer by layer. Those of unknown regions are skipped.</summary>
    internal void Describe(MapStream s)
    {
        int version = 1;
        s.Value(ref version);
        int storedLayers = s.Count(layers.Length, sizeof(int));
        for (int layer = 0; layer < storedLayers; layer++)
        {
            var layerRegions = layer < layers.Length ? regions[layer] : [];
            int[] ids = [.. layerRegions.Keys];
            int storedRegions = s.Count(ids.Length, 2 * sizeof(int));
            for (int i = 0; i < storedRegions; i++)
            {
                int id = s.IsReading ? 0 : ids[i];
                s.Value(ref id);
                // An unknown region gets a temporary object, because its properties must still be
                // read to reach the next entry.
                var region = layerRegions.GetValueOrDefault(id) ?? new Region(default);
                region.Properties.Describe(s);
            }
        }
    }

    (int X, int Y) TileAt(int layerIdx, Vector3 position)
    {
        var layer = layers[layerIdx];
        // Floor sends -0.5 to tile -1, outside the grid, where a plain cast would give tile 0.
        return ((int)MathF.Floor(position.X / layer.tileWidth), (int)MathF.Floor(position.Z / layer.tileHeight));
    }

    public sealed record Region(Color Color)
    {
        public PropertyDatas Properties { get; } = new();
    }
}
