namespace Skeln.Map;

/// <summary>
/// The map's levels of detail, each of which starts at a certain camera height, and the zoom that results from them. The integer part of
/// the zoom is the level that the camera has reached, the fraction is its progress to the next level. Where the last level ends, the zoom
/// is the number of levels.
/// </summary>
public sealed class MapLODManager(MapLODManager.LOD[]? lods = null)
{
    LOD[] levels = lods ?? [new(MapLayerLODConfig.GetDefaultLODName(0), cameraHeight: 0, showTerritory: false)];

    public int lodCount => levels.Length;

    /// <summary>The camera height at which the last level ends.</summary>
    static float MaximumHeight => Map.currentMap?.GetCameraMoveHeightRange().Y ?? 0;

    public LOD? GetLOD(int lod) => (uint)lod < levels.Length ? levels[lod] : null;
    public LOD? GetLOD(string name) => Array.Find(levels, level => level.name == name);

    public float GetZoom(float cameraHeight)
    {
        // A plain loop, because this runs every frame while the camera moves.
        int reached = levels.Length - 1;
        while (reached >= 0 && levels[reached].cameraHeight > cameraHeight) reached--;
        if (reached < 0) return 0;

        bool isLast = reached == levels.Length - 1;
        float low = levels[reached].cameraHeight;
        float span = (isLast ? MaximumHeight : levels[reached + 1].cameraHeight) - low;
        if (MathF.Abs(span) > 1e-6f * Math.Max(1, low)) return reached + (cameraHeight - low) / span;

        // The level ends where it starts, which would cause a division by zero.
        return isLast ? reached : reached + 1;
    }

    public float GetCameraHeight(float zoom)
    {
        if (levels.Length == 0) return 0;

        zoom = Math.Clamp(zoom, 0, levels.Length);
        int level = Math.Min((int)zoom, levels.Length - 1);
        float low = levels[level].cameraHeight;
        float high = low;
        if (level < levels.Length - 1)
            high = levels[level + 1].cameraHeight;
        else if (zoom > level)
            high = MaximumHeight;

        return float.Lerp(low, high, Math.Min(1, zoom - level));
    }

    /// <summary>-1 for an unknown name.</summary>
    public float ConvertNameToZoom(string name) => Array.FindIndex(levels, level => level.name == name);

    /// <summary>Returns the name of the level that starts exactly at this zoom, or "" between two levels.</summary>
    public string ConvertZoomToName(float zoom)
    {
        float nearest = MathF.Round(zoom);
        bool isExact = MathF.Abs(zoom - nearest) < 1e-5f;
        return isExact ? GetLOD((int)nearest)?.name ?? "" : "";
    }

    public float GetLODHeight(int lod) => GetLOD(lod)?.cameraHeight ?? 0;

    public void SetLODHeight(int lod, float height) => GetLOD(lod)?.cameraHeight = height;

    /// <summary>Sorts the levels by height. Needed when a new height has changed their order.</summary>
    public void Sort() => Array.Sort(levels, (a, b) => a.cameraHeight.CompareTo(b.cameraHeight));

    /// <summary>Removes levels from the end, or adds new ones, each 100 above the previous one.</summary>
    public void SetLODCount(int newCount)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(newCount);
        var newLevels = levels.Take(newCount).ToList();
        while (newLevels.Count < newCount)
        {
            float last = newLevels.Count > 0 ? newLevels[^1].cameraHeight : 0;
            newLevels.Add(new(MapLayerLODConfig.GetDefaultLODName(newLevels.Count), last + 100, showTerritory: false));
        }

        levels = [.. newLevels];
    }

    public sealed class LOD(string name, float cameraHeight, bool showTerritory)
    {
        public string name { get; } = name;
        public float cameraHeight { get; set; } = cameraHeight;
        public bool showTerritory { get; } = showTerritory;

        /// <summary>The units that the developer console has seen at this level. Map files don't contain any.</summary>
        public List<MapLODUnit> displayingUnits { get; } = [];

        /// <summary>Returns <see cref="displayingUnits"/> as a JSON array, which the developer console copies.</summary>
        public string GetUnitString() => $"[{string.Join(',', displayingUnits.Select(Write))}]";

        static string Write(MapLODUnit shown) =>
            $$"""{"unit":{{MiniJSON.Serialize(shown.unit)}}, "relation":{{MiniJSON.Serialize(shown.relation)}}}""";
    }

    /// <param name="relation">The relation of the unit's owner to the player.</param>
    public readonly record struct MapLODUnit(string unit, string relation);
}
