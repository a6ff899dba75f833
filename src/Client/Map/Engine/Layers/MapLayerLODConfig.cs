namespace Skeln.Map;

/// <summary>
/// A layer's levels of detail, each of which starts at a certain zoom. Above that zoom there is a band (the threshold) in which the old
/// level stays, so that small camera movements don't switch back and forth.
/// </summary>
public sealed class MapLayerLODConfig
{
    /// <summary>The last zoom at a level with <see cref="MapLayerLODConfigFlag.UseSpecialHeightBuffer"/>; 0 after others.</summary>
    float lastCheckSpecialZoom;

    public MapLayerLODConfig(LOD[]? configs = null) =>
        lodConfigs = configs is { Length: > 0 } ? configs : [new(GetDefaultLODName(0), 0, 0, shaderLOD: 100)];

    /// <summary>Sorted by ascending zoom.</summary>
    public LOD[] lodConfigs { get; private set; }

    public static MapLayerLODConfig? From(config.MapLayerLODConfig? record) =>
        record == null ? null : new([.. record.lodConfigs.Select(LOD.From)]);

    public static string GetDefaultLODName(int lod) => $"lod height {lod}";

    public MapLayerLODConfig Clone() => new([.. lodConfigs.Select(level => level with { })]);

    public LOD? GetLOD(int idx) => idx >= 0 && idx < lodConfigs.Length ? lodConfigs[idx] : null;

    public LOD? GetLOD(string name) => Array.Find(lodConfigs, level => level.name == name);

    /// <summary>Returns the highest level that the zoom has reached, or -1 if it is below all of them.</summary>
    public int GetLODFromZoom(float zoom)
    {
        // A plain loop, because this runs every frame while the camera moves.
        int level = lodConfigs.Length - 1;
        while (level >= 0 && lodConfigs[level].changeZoom > zoom) level--;
        return level;
    }

    /// <summary>
    /// Returns the level to show at this zoom, taking the bands into account. Some levels also depend on whether the zoom has risen since
    /// the last call.
    /// </summary>
    /// <param name="currentLOD">The level that is currently shown, or -1 for none.</param>
    public int GetLODLevel(int currentLOD, float zoom)
    {
        int reached = GetLODFromZoom(zoom);
        if (reached < 0) return currentLOD;

        bool hasSpecialBuffer = lodConfigs[reached].flag.HasFlag(MapLayerLODConfigFlag.UseSpecialHeightBuffer);
        if (hasSpecialBuffer) return SpecialLevel(currentLOD, reached, zoom);

        lastCheckSpecialZoom = 0;
        if (IsInBand(currentLOD, zoom)) return currentLOD;

        return LevelWithHysteresis(currentLOD, reached, zoom);
    }

    /// <summary>Returns the zoom at which a level starts, or 0 for an unknown level.</summary>
    /// <param name="considerThreshold">Whether to add the width of the band above it.</param>
    public float GetLODChangeZoom(int lodIdx, bool considerThreshold)
    {
        if (GetLOD(lodIdx) is not { } level) return 0;

        return considerThreshold ? level.changeZoom + level.changeZoomThreshold : level.changeZoom;
    }

    public void ChangeLODName(string oldName, string newName) => GetLOD(oldName)?.name = newName;

    /// <summary>Whether the map has levels with the same names. The first level isn't checked.</summary>
    public bool CheckZoom() => lodConfigs.Skip(1).All(level => Map.currentMap!.data.lodManager.ConvertNameToZoom(level.name) >= 0);

    /// <summary>Removes levels from the end, or adds new ones, each one zoom unit higher. There can't be more than the map has.</summary>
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

    /// <summary>When the zoom rises, the level changes at once; when it falls, as soon as the zoom is back in the band.</summary>
    int SpecialLevel(int current, int reached, float zoom)
    {
        bool rises = zoom > lastCheckSpecialZoom;
        lastCheckSpecialZoom = zoom;
        if (rises) return reached;

        int next = LevelWithHysteresis(current, reached, zoom);
        bool isBackInBand = next == current && IsInBand(current, zoom);
        return isBackInBand ? Math.Max(0, current - 1) : next;
    }

    /// <summary>Returns the reached level, or the one below it if the zoom comes from another level and is still in the band.</summary>
    int LevelWithHysteresis(int current, int reached, float zoom)
    {
        var level = lodConfigs[reached];
        bool stillBelow = current != reached && current != -1 && zoom - level.changeZoom < level.changeZoomThreshold;
        return stillBelow ? Math.Max(0, reached - 1) : reached;
    }

    bool IsInBand(int lod, float zoom) =>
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

    /// <summary>Switches at once when the zoom rises past that of the level.</summary>
    UseSpecialHeightBuffer,

    UseMeterThreshold,
}
