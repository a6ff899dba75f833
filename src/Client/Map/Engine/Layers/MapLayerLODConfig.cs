namespace Skeln.Map;

/// <summary>
/// A layer's levels by the zoom from which each holds. A band above that keeps a trembling camera from switching back and forth.
/// </summary>
public sealed class MapLayerLODConfig
{
    /// <summary>The zoom at the last look at a level with the special buffer.</summary>
    float lastCheckSpecialZoom;

    public MapLayerLODConfig(LOD[]? configs = null) =>
        lodConfigs = configs is { Length: > 0 } ? configs : [new(GetDefaultLODName(0), 0, 0, shaderLOD: 100)];

    /// <summary>By rising zoom.</summary>
    public LOD[] lodConfigs { get; private set; }

    public static MapLayerLODConfig? From(config.MapLayerLODConfig? record) =>
        record == null ? null : new([.. record.lodConfigs.Select(LOD.From)]);

    public static string GetDefaultLODName(int lod) => $"lod height {lod}";

    public MapLayerLODConfig Clone() => new([.. lodConfigs.Select(level => level with { })]);

    public LOD? GetLOD(int idx) => idx >= 0 && idx < lodConfigs.Length ? lodConfigs[idx] : null;

    public LOD? GetLOD(string name) => Array.Find(lodConfigs, level => level.name == name);

    /// <summary>The highest level reached; -1 below all.</summary>
    public int GetLODFromZoom(float zoom)
    {
        // A loop, since it runs while the camera flies.
        int level = lodConfigs.Length - 1;
        while (level >= 0 && lodConfigs[level].changeZoom > zoom) level--;
        return level;
    }

    /// <summary>The level to be at, coming from another one or, with -1, from none.</summary>
    public int GetLODLevel(int currentLOD, float zoom)
    {
        int reached = GetLODFromZoom(zoom);
        if (reached < 0) return currentLOD;
        if (lodConfigs[reached].flag.HasFlag(MapLayerLODConfigFlag.UseSpecialHeightBuffer)) return SpecialLevel(currentLOD, reached, zoom);

        lastCheckSpecialZoom = 0;
        return InBandOf(currentLOD, zoom)
            ? currentLOD
            : LevelBehindBand(currentLOD, reached, zoom, lodConfigs[reached].changeZoomThreshold);
    }

    /// <summary>Where a level begins, or with its band where it is reached from below. 0 for a level that isn't there.</summary>
    public float GetLODChangeZoom(int lodIdx, bool considerThreshold) =>
        GetLOD(lodIdx) is { } level ? level.changeZoom + (considerThreshold ? level.changeZoomThreshold : 0) : 0;

    public void ChangeLODName(string oldName, string newName) => GetLOD(oldName)?.name = newName;

    /// <summary>Whether the map knows the names of all levels above the first.</summary>
    public bool CheckZoom() => lodConfigs.Skip(1).All(level => Map.currentMap!.data.lodManager.ConvertNameToZoom(level.name) >= 0);

    /// <summary>No more than the map has levels. New ones follow at one zoom each.</summary>
    public void SetLODCount(int newCount)
    {
        var mapLevels = Map.currentMap!.data.lodManager;
        newCount = Math.Clamp(newCount, 0, mapLevels.lodCount);

        var levels = lodConfigs.Take(newCount).ToList();
        while (levels.Count < newCount)
        {
            int next = levels.Count;
            float zoom = next > 0 ? levels[^1].changeZoom : 0;
            levels.Add(new(mapLevels.GetLOD(next)?.name ?? GetDefaultLODName(next), zoom + 1, 0, shaderLOD: 100));
        }

        lodConfigs = [.. levels];
    }

    /// <summary>A rising zoom changes at once, a falling one as soon as it is back in the band.</summary>
    int SpecialLevel(int current, int reached, float zoom)
    {
        float band = lastCheckSpecialZoom < zoom ? 0 : lodConfigs[reached].changeZoomThreshold;
        bool falls = zoom <= lastCheckSpecialZoom;
        lastCheckSpecialZoom = zoom;

        int next = LevelBehindBand(current, reached, zoom, band);
        if (next != current) return next;
        return falls && InBandOf(current, zoom) ? Math.Max(0, current - 1) : current;
    }

    int LevelBehindBand(int current, int reached, float zoom, float band)
    {
        bool stillBelow = current != reached && current != -1 && zoom - lodConfigs[reached].changeZoom < band;
        return stillBelow ? Math.Max(0, reached - 1) : reached;
    }

    bool InBandOf(int lod, float zoom) =>
        GetLOD(lod) is { } level && zoom >= level.changeZoom && zoom <= level.changeZoom + level.changeZoomThreshold;

    public sealed record LOD(
        string name, float changeZoom, float changeZoomThreshold, bool hideObject = false, int shaderLOD = 0, bool useRenderTexture = false,
        MapLayerLODConfigFlag flag = MapLayerLODConfigFlag.None, int terrainLODTileCount = 0)
    {
        public string name { get; set; } = name;

        public static LOD From(config.MapLayerLODConfigItem item) => new(
            item.name, item.changeZoom, item.changeZoomThreshold, item.hideObject, item.shaderLOD, item.useRenderTexture, item.flag,
            item.terrainLODTileCount);

        public config.MapLayerLODConfigItem ToRecord() => new()
        {
            name = name,
            changeZoom = changeZoom,
            changeZoomThreshold = changeZoomThreshold,
            hideObject = hideObject,
            shaderLOD = shaderLOD,
            useRenderTexture = useRenderTexture,
            flag = flag,
            terrainLODTileCount = terrainLODTileCount,
        };
    }
}

[Flags]
public enum MapLayerLODConfigFlag
{
    None,

    /// <summary>Rising past the level's zoom switches at once.</summary>
    UseSpecialHeightBuffer,

    UseMeterThreshold,
}
