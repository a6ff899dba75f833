using System.Text.Json;

namespace Skeln.Map;

/// <summary>A named height of the camera over the ground.</summary>
/// <param name="viewDistance">The distance from the camera to the ground along the line of sight.</param>
public sealed record CameraHeightSetting(string name, float cameraHeight, float fov, float viewDistance)
{
    /// <summary>View distance times field of view, as used by zoom actions. Not the map's zoom, which counts levels of detail.</summary>
    public float dxf => viewDistance * fov;
}

/// <summary>A way of looking at the map: the camera's angle, and named heights with their fields of view. Loaded from a file.</summary>
public sealed class MapCameraSetting
{
    static readonly CameraHeightSetting none = new("", 0, 0, 0);

    /// <summary>The levels from the file, sorted from the lowest to the highest.</summary>
    CameraHeightSetting[] fileLevels = [];

    /// <summary>The active levels. They are those of the file, except for the ends of a custom range.</summary>
    CameraHeightSetting[] levels = [];

    public string name { get; private set; } = "";

    /// <summary>The angle at which the camera looks down, in degrees.</summary>
    public float rotationXAngle { get; private set; } = 45;

    public float rotationYAngle { get; private set; }

    /// <summary>The width of the ring around a city in which the minimum height rises to that of the open world.</summary>
    public float cameraRisingTransitionSize { get; private set; } = 4;

    /// <summary>Whether the margin at the border is calculated from the visible area instead of a curve.</summary>
    public bool enableCalculateEdgeSize { get; private set; }

    public float edgeXOffset { get; private set; }
    public float edgeZOffset { get; private set; }
    public string xBorderClampConfigPath { get; private set; } = "";
    public string zBorderClampConfigPath { get; private set; } = "";

    /// <summary>How buildings keep their size while the camera rises.</summary>
    public KeepScaleConfig? buildingScaleConfig { get; private set; }

    public CameraHeightSetting minHeightSetting { get; private set; } = none;
    public CameraHeightSetting maxHeightSetting { get; private set; } = none;
    public float cameraMinHeight => minHeightSetting.cameraHeight;
    public float cameraMaxHeight => maxHeightSetting.cameraHeight;

    /// <summary>The minimum height outside cities.</summary>
    public float cameraWorldMapMinHeight { get; private set; }

    public float GetOutofCityCameraHeight() => cameraWorldMapMinHeight;

    /// <summary>If the file is missing, the defaults are kept. The setting then has no levels and can't be used.</summary>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public void Load(string filePath)
    {
        name = Path.GetFileName(filePath).Split('.')[0];
        byte[]? bytes = MapModuleResourceMgr.LoadTextBytes(filePath);
        try
        {
            if (bytes is { Length: > 0 }) Take(MapCameraSettingFile.Read(bytes));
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

    public CameraHeightSetting? GetCameraHeightSetting(string name) => Array.Find(levels, level => level.name == name);

    public float GetCameraDXF(string name) => GetCameraHeightSetting(name)?.dxf ?? 0;

    /// <summary>Interpolates linearly between the named heights. There must be at least one.</summary>
    public float GetFOVAtHeight(float cameraHeight)
    {
        // This runs every frame during a flight, so it avoids the allocations of a search with a lambda.
        int lower = levels.Length - 1;
        while (lower >= 0 && levels[lower].cameraHeight > cameraHeight) lower--;
        if (lower < 0) return levels[0].fov;
        if (lower == levels.Length - 1) return levels[lower].fov;

        var from = levels[lower];
        var to = levels[lower + 1];
        return float.Lerp(from.fov, to.fov, (cameraHeight - from.cameraHeight) / (to.cameraHeight - from.cameraHeight));
    }

    public void SetCameraFOV(float currentCameraHeight) => MapCameraMgr.MapCamera!.fieldOfView = GetFOVAtHeight(currentCameraHeight);

    public CameraHeightSetting? GetCameraSettingFromHeight(float height) =>
        Array.Find(levels, level => Utils.Approximately(level.viewDistance, DistanceAt(height)));

    public float GetCameraDXFFromHeight(float height) =>
        GetCameraSettingFromHeight(height)?.dxf ?? DistanceAt(height) * GetFOVAtHeight(height);

    /// <summary>
    /// Finds the point between the levels "min" and "max" where distance times field of view equals <paramref name="dxf"/>, or comes
    /// closest to it.
    /// </summary>
    public bool GetDistFovByVDF(float dxf, out float dist, out float fov)
    {
        dxf = MathF.Max(minHeightSetting.dxf, MathF.Min(dxf, maxHeightSetting.dxf));
        for (int i = 0; i < levels.Length; i++)
        {
            var level = levels[i];

            // Returns the exact values of the level. Calculated ones might be off by the last digit.
            if (level.dxf == dxf)
            {
                (dist, fov) = (level.viewDistance, level.fov);
                return true;
            }

            if (i > 0 && levels[i - 1].dxf < dxf && dxf < level.dxf)
            {
                (dist, fov) = Interpolate(levels[i - 1], level, dxf);
                return true;
            }
        }

        (dist, fov) = (0, 0);
        return false;
    }

    /// <summary>
    /// Finds the point between two levels where distance times field of view equals <paramref name="dxf"/>, if both change linearly.
    /// Returns false if <paramref name="dxf"/> is lower than at the first level or higher than at the second.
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

    /// <summary>Overrides the levels "min" and "max" until <see cref="ClearCustomCameraHeightRange"/> is called.</summary>
    public void SetCustomCameraHeightRange(float minHeight, float maxHeight) =>
        SetHeightRange(LevelAt("min", minHeight, GetFOVAtHeight(minHeight)), LevelAt("max", maxHeight, GetFOVAtHeight(maxHeight)));

    public void ClearCustomCameraHeightRange() => SetHeightRange(FileLevel("min"), FileLevel("max"));

    static (float Distance, float Fov) Interpolate(CameraHeightSetting from, CameraHeightSetting to, float dxf)
    {
        GetDistFovWithTwoCameraInfo(from.viewDistance, from.fov, to.viewDistance, to.fov, dxf, out double distance, out double fov);
        return ((float)distance, (float)fov);
    }

    void Take(MapCameraSettingFile file)
    {
        // The angle comes first, since all distances depend on it.
        rotationXAngle = file.RotationXAngle;
        rotationYAngle = file.RotationYAngle;
        cameraRisingTransitionSize = file.CameraRisingTransitionSize;

        fileLevels =
        [
            .. file.CameraHeights.Select(level => LevelAt(level.Name, level.Height, level.Fov)).OrderBy(level => level.cameraHeight),
        ];
        ClearCustomCameraHeightRange();
        cameraWorldMapMinHeight = FileLevel("world_min").cameraHeight;

        if (file.BuildingLodScale is { } scale)
        {
            var replaced = buildingScaleConfig;
            buildingScaleConfig = ScaleOf(scale);
            replaced.Alive?.Destroy();
        }

        if (file.CalculateEdgeSize is { } edge)
        {
            enableCalculateEdgeSize = edge.Enable;
            edgeXOffset = edge.XOffset;
            edgeZOffset = edge.ZOffset;
        }

        xBorderClampConfigPath = file.BorderClamp?.X ?? "";
        zBorderClampConfigPath = file.BorderClamp?.Z ?? "";
    }

    KeepScaleConfig ScaleOf(MapCameraSettingFile.BuildingScale scale)
    {
        var lowest = GetCameraHeightSetting(scale.Min) ?? throw new KeyNotFoundException($"there is no height \"{scale.Min}\"");
        var highest = GetCameraHeightSetting(scale.Max) ?? throw new KeyNotFoundException($"there is no height \"{scale.Max}\"");
        _ = float.TryParse(scale.CameraHeightWhenCityIsAtCenter, out float overCity);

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

    CameraHeightSetting FileLevel(string name) => Array.Find(fileLevels, level => level.name == name) ?? none;

    void SetHeightRange(CameraHeightSetting lowest, CameraHeightSetting highest)
    {
        minHeightSetting = lowest;
        maxHeightSetting = highest;
        levels = Array.ConvertAll(fileLevels, level => level.name switch
        {
            "min" => lowest,
            "max" => highest,
            _ => level,
        });
    }
}
