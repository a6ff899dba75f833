using System.Text.Json;
using System.Text.Json.Serialization;

namespace Skeln.Map;

/// <summary>A named height of the camera over the ground.</summary>
/// <param name="viewDistance">The distance from the camera to the ground along the line of sight.</param>
public sealed record CameraHeightSetting(string name, float cameraHeight, float fov, float viewDistance)
{
    /// <summary>View distance times field of view. The camera measures a zoom by this.</summary>
    public float dxf => viewDistance * fov;
}

/// <summary>One way of looking at the map: the angle, and named heights with their fields of view. Read from a file.</summary>
public sealed class MapCameraSetting
{
    static readonly JsonSerializerOptions asWritten = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
    };

    static readonly CameraHeightSetting none = new("", 0, 0, 0);

    /// <summary>Sorted from the lowest to the highest.</summary>
    List<CameraHeightSetting> cameraHeightSettings = [];

    CameraHeightSetting cameraMinHeightSetting = none;
    CameraHeightSetting cameraMaxHeightSetting = none;
    CameraHeightSetting cameraWorldMapMinHeightSetting = none;
    CameraHeightSetting? customCameraMinHeightSetting;
    CameraHeightSetting? customCameraMaxHeightSetting;

    public string name { get; private set; } = "";

    /// <summary>How far the camera looks down, in degrees.</summary>
    public float rotationXAngle { get; private set; } = 45;

    public float rotationYAngle { get; private set; }

    /// <summary>The width of the ring around a city in which the lowest height rises to that of the open world.</summary>
    public float cameraRisingTransitionSize { get; private set; } = 4;

    /// <summary>Takes the margin at the border from what the camera sees, not from a curve.</summary>
    public bool enableCalculateEdgeSize { get; private set; }

    public float edgeXOffset { get; private set; }
    public float edgeZOffset { get; private set; }
    public string xBorderClampConfigPath { get; private set; } = "";
    public string zBorderClampConfigPath { get; private set; } = "";

    /// <summary>How buildings keep their size while the camera rises.</summary>
    public KeepScaleConfig? buildingScaleConfig { get; private set; }

    public CameraHeightSetting minHeightSetting => customCameraMinHeightSetting ?? cameraMinHeightSetting;
    public CameraHeightSetting maxHeightSetting => customCameraMaxHeightSetting ?? cameraMaxHeightSetting;
    public float cameraMinHeight => minHeightSetting.cameraHeight;
    public float cameraMaxHeight => maxHeightSetting.cameraHeight;

    /// <summary>The lowest height outside of cities.</summary>
    public float cameraWorldMapMinHeight => cameraWorldMapMinHeightSetting.cameraHeight;

    public float GetOutofCityCameraHeight() => cameraWorldMapMinHeight;

    /// <summary>A missing file leaves the defaults.</summary>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public void Load(string filePath)
    {
        name = Path.GetFileName(filePath).Split('.')[0];
        byte[]? bytes = MapModuleResourceMgr.LoadTextBytes(filePath);
        try
        {
            if (bytes is { Length: > 0 }) Take(JsonSerializer.Deserialize<SettingFile>(bytes, asWritten)!);
        }
        catch (Exception damage) when (damage is JsonException or FormatException or KeyNotFoundException)
        {
            throw new InvalidDataException($"{filePath}: {damage.Message}", damage);
        }
        finally
        {
            MapModuleResourceMgr.UnloadText(filePath);
        }
    }

    public CameraHeightSetting? GetCameraHeightSetting(string name) => cameraHeightSettings.Find(level => level.name == name);

    public float GetCameraDXF(string name) => GetCameraHeightSetting(name)?.dxf ?? 0;

    /// <summary>Between two named heights the field of view changes evenly.</summary>
    public float GetFOVAtHeight(float cameraHeight)
    {
        // This runs in every frame of a flight, where a search with a lambda would leave garbage.
        int lower = cameraHeightSettings.Count - 1;
        while (lower >= 0 && cameraHeightSettings[lower].cameraHeight > cameraHeight) lower--;
        if (lower < 0) return cameraHeightSettings[0].fov;
        if (lower == cameraHeightSettings.Count - 1) return cameraHeightSettings[lower].fov;

        var from = cameraHeightSettings[lower];
        var to = cameraHeightSettings[lower + 1];
        return float.Lerp(from.fov, to.fov, (cameraHeight - from.cameraHeight) / (to.cameraHeight - from.cameraHeight));
    }

    public void SetCameraFOV(float currentCameraHeight) => MapCameraMgr.MapCamera!.fieldOfView = GetFOVAtHeight(currentCameraHeight);

    public CameraHeightSetting? GetCameraSettingFromHeight(float height) =>
        cameraHeightSettings.Find(level => Utils.Approximately(level.viewDistance, DistanceAt(height)));

    public float GetCameraDXFFromHeight(float height) =>
        GetCameraSettingFromHeight(height)?.dxf ?? DistanceAt(height) * GetFOVAtHeight(height);

    /// <summary>Finds where between the lowest and the highest level distance times field of view is <paramref name="dxf"/>.</summary>
    public bool GetDistFovByVDF(float dxf, out float dist, out float fov)
    {
        dxf = MathF.Max(minHeightSetting.dxf, MathF.Min(dxf, maxHeightSetting.dxf));
        if (dxf == minHeightSetting.dxf) return Give(minHeightSetting, out dist, out fov);
        if (dxf == maxHeightSetting.dxf) return Give(maxHeightSetting, out dist, out fov);

        for (int i = 1; i < cameraHeightSettings.Count; i++)
        {
            var from = cameraHeightSettings[i - 1];
            var to = cameraHeightSettings[i];
            if (dxf == to.dxf) return Give(to, out dist, out fov);
            if (dxf <= from.dxf || dxf > to.dxf) continue;
            if (!GetDistFovWithTwoCameraInfo(from.viewDistance, from.fov, to.viewDistance, to.fov, dxf, out double d, out double f))
                continue;

            dist = (float)d;
            fov = (float)f;
            return true;
        }

        dist = 0;
        fov = 0;
        return false;

        static bool Give(CameraHeightSetting level, out float dist, out float fov)
        {
            dist = level.viewDistance;
            fov = level.fov;
            return true;
        }
    }

    /// <summary>
    /// Finds the place between two levels where distance times field of view is <paramref name="dxf"/>, while both change evenly; false if
    /// there is none.
    /// </summary>
    public static bool GetDistFovWithTwoCameraInfo(
        double minDist, double minFOV, double maxDist, double maxFOV, double dxf, out double dist, out double fov)
    {
        dist = 0;
        fov = 0;
        double start = minDist * minFOV;
        double end = maxDist * maxFOV;
        if (dxf < start || dxf > end) return false;

        // Solves (minDist + share · far) · (minFOV + share · wide) = dxf.
        double far = maxDist - minDist;
        double wide = maxFOV - minFOV;
        double slope = minDist * wide + minFOV * far;
        double missing = dxf - start;
        double share = missing == 0 ? 0 : 2 * missing / (slope + Math.Sqrt(slope * slope + 4 * far * wide * missing));

        dist = minDist + share * far;
        fov = minFOV + share * wide;
        return true;
    }

    /// <summary>Replaces the levels "min" and "max" until it is cleared.</summary>
    public void SetCustomCameraHeightRange(float minHeight, float maxHeight)
    {
        var lowest = LevelAt("min", minHeight, GetFOVAtHeight(minHeight));
        var highest = LevelAt("max", maxHeight, GetFOVAtHeight(maxHeight));
        customCameraMinHeightSetting = lowest;
        customCameraMaxHeightSetting = highest;
        PutEnds(lowest, highest);
    }

    public void ClearCustomCameraHeightRange()
    {
        customCameraMinHeightSetting = null;
        customCameraMaxHeightSetting = null;
        PutEnds(cameraMinHeightSetting, cameraMaxHeightSetting);
    }

    void Take(SettingFile file)
    {
        // The angle comes first, since all distances depend on it.
        rotationXAngle = file.RotationXAngle;
        rotationYAngle = file.RotationYAngle;
        cameraRisingTransitionSize = file.CameraRisingTransitionSize;

        cameraHeightSettings =
        [
            .. file.CameraHeights.Select(level => LevelAt(level.Name, level.Height, level.Fov)).OrderBy(level => level.cameraHeight),
        ];
        cameraMinHeightSetting = GetCameraHeightSetting("min") ?? none;
        cameraMaxHeightSetting = GetCameraHeightSetting("max") ?? none;
        cameraWorldMapMinHeightSetting = GetCameraHeightSetting("world_min") ?? none;

        if (file.BuildingLodScale is { } scale) buildingScaleConfig = ScaleOf(scale);
        if (file.CalculateEdgeSize is { } edge)
        {
            enableCalculateEdgeSize = edge.Enable;
            edgeXOffset = edge.XOffset;
            edgeZOffset = edge.ZOffset;
        }

        xBorderClampConfigPath = file.BorderClamp?.X ?? "";
        zBorderClampConfigPath = file.BorderClamp?.Z ?? "";
    }

    KeepScaleConfig ScaleOf(BuildingScale scale)
    {
        var lowest = GetCameraHeightSetting(scale.Min) ?? throw new KeyNotFoundException($"no height is called \"{scale.Min}\"");
        var highest = GetCameraHeightSetting(scale.Max) ?? throw new KeyNotFoundException($"no height is called \"{scale.Max}\"");
        _ = float.TryParse(scale.CameraHeightWhenCityIsAtCenter, out float overCity);

        buildingScaleConfig.Alive?.Destroy();
        return new()
        {
            cameraFovWhenScaleIsOne = lowest.fov,
            cameraHeightWhenScaleIsBaseScale = lowest.cameraHeight,
            cameraBaseScale = 1,
            minimumCameraHeight = lowest.cameraHeight,
            maximumCameraHeight = highest.cameraHeight,
            maximumCameraHeightWhenCityIsInCenter = overCity,
        };
    }

    float DistanceAt(float height) => Utils.HeightToViewDistance(rotationXAngle, height);

    CameraHeightSetting LevelAt(string name, float height, float fov) => new(name, height, fov, DistanceAt(height));

    void PutEnds(CameraHeightSetting lowest, CameraHeightSetting highest)
    {
        for (int i = 0; i < cameraHeightSettings.Count; i++)
        {
            cameraHeightSettings[i] = cameraHeightSettings[i].name switch
            {
                "min" => lowest,
                "max" => highest,
                _ => cameraHeightSettings[i],
            };
        }
    }

    sealed record SettingFile
    {
        public List<Level> CameraHeights { get; init; } = [];
        public float RotationXAngle { get; init; } = 45;
        public float RotationYAngle { get; init; }
        public float CameraRisingTransitionSize { get; init; } = 4;
        public BuildingScale? BuildingLodScale { get; init; }
        public EdgeSize? CalculateEdgeSize { get; init; }
        public ClampPaths? BorderClamp { get; init; }
    }

    sealed record Level
    {
        public required string Name { get; init; }
        public required float Height { get; init; }
        public required float Fov { get; init; }
    }

    sealed record BuildingScale
    {
        public required string Min { get; init; }
        public required string Max { get; init; }
        public required string CameraHeightWhenCityIsAtCenter { get; init; }
    }

    sealed record EdgeSize
    {
        public bool Enable { get; init; }
        public float XOffset { get; init; }
        public float ZOffset { get; init; }
    }

    sealed record ClampPaths
    {
        public string? X { get; init; }
        public string? Z { get; init; }
    }
}
