namespace Skeln.Map;

/// <summary>
/// The map's levels of detail, each of which holds from a height of the camera on, and the zoom that follows from them: its whole part is
/// the level that the camera has reached, the rest how far it is on its way to the next.
/// </summary>
public sealed class MapLODManager(MapLODManager.LOD[]? lods = null)
{
    LOD[] levels = lods ?? [new(MapLayerLODConfig.GetDefaultLODName(0), cameraHeight: 0, showTerritory: false)];

    public int lodCount => levels.Length;

    /// <summary>Where the last level ends.</summary>
    static float MaximumHeight => Map.currentMap?.GetCameraMoveHeightRange().Y ?? 0;

    public LOD? GetLOD(int lod) => (uint)lod < levels.Length ? levels[lod] : null;
    public LOD? GetLOD(string name) => Array.Find(levels, level => level.name == name);

    public float GetZoom(float cameraHeight)
    {
        // A loop, since it runs while the camera flies.
        int reached = levels.Length - 1;
        while (reached >= 0 && levels[reached].cameraHeight > cameraHeight) reached--;
        if (reached < 0) return 0;

        bool isLast = reached == levels.Length - 1;
        float low = levels[reached].cameraHeight;
        float span = (isLast ? MaximumHeight : levels[reached + 1].cameraHeight) - low;
        if (MathF.Abs(span) > 1e-6f * Math.Max(1, low)) return reached + (cameraHeight - low) / span;

        // There is no way between two levels at the same height.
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

    /// <summary>The level that begins exactly at that zoom; "" between two levels.</summary>
    public string ConvertZoomToName(float zoom)
    {
        float nearest = MathF.Round(zoom);
        bool isExact = MathF.Abs(zoom - nearest) < 1e-5f;
        return isExact ? GetLOD((int)nearest)?.name ?? "" : "";
    }

    public float GetLODHeight(int lod) => GetLOD(lod)?.cameraHeight ?? 0;

    public void SetLODHeight(int lod, float height) => GetLOD(lod)?.cameraHeight = height;

    /// <summary>Sorts the levels by height, for when a new height has changed their order.</summary>
    public void Sort() => Array.Sort(levels, (a, b) => a.cameraHeight.CompareTo(b.cameraHeight));

    /// <summary>Drops the last levels, or adds new ones, each 100 above the one before.</summary>
    public void SetLODCount(int newCount)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(newCount);
        var kept = levels.Take(newCount).ToList();
        while (kept.Count < newCount)
        {
            float last = kept.Count > 0 ? kept[^1].cameraHeight : 0;
            kept.Add(new(MapLayerLODConfig.GetDefaultLODName(kept.Count), last + 100, showTerritory: false));
        }

        levels = [.. kept];
    }

    public sealed class LOD(string name, float cameraHeight, bool showTerritory)
    {
        public string name { get; } = name;
        public float cameraHeight { get; set; } = cameraHeight;
        public bool showTerritory { get; } = showTerritory;

        /// <summary>Which of the map's inhabitants are seen at this level, as far as the map's makers have noted it.</summary>
        public List<MapLODUnit> displayingUnits { get; } = [];

        /// <summary>Writes <see cref="displayingUnits"/> as a list in JSON, for tables and servers.</summary>
        public string GetUnitString() => $"[{string.Join(',', displayingUnits.Select(Write))}]";

        static string Write(MapLODUnit shown) =>
            $$"""{"unit":{{MiniJSON.Serialize(shown.unit)}}, "relation":{{MiniJSON.Serialize(shown.relation)}}}""";
    }

    /// <param name="relation">Whose it is, as the player sees it.</param>
    public readonly record struct MapLODUnit(string unit, string relation);
}
