/*
 * Parses the JSON of a camera setting into plain records, which MapCameraSetting.Take then copies
 * into the live setting. A missing optional property keeps its initial value, while a missing
 * required one raises a JsonException.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Skeln.Map;

/// <summary>The contents of a file with a camera setting.</summary>
sealed record MapCameraSettingFile
{
    /// <summary>
    /// Maps RotationXAngle to "rotation_x_angle", and accepts "45" as well as 45 for a number.
    /// </summary>
    static readonly JsonSerializerOptions jsonOptions = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
    };

    public List<Level> CameraHeights { get; init; } = [];
    public float RotationXAngle { get; init; } = 45;
    public float RotationYAngle { get; init; }
    public float CameraRisingTransitionSize { get; init; } = 4;
    public BuildingScale? BuildingLodScale { get; init; }
    public EdgeSize? CalculateEdgeSize { get; init; }
    public ClampPaths? BorderClamp { get; init; }

    /// <exception cref="JsonException">The file is damaged.</exception>
    public static MapCameraSettingFile Read(byte[] file) => JsonSerializer.Deserialize<MapCameraSettingFile>(file, jsonOptions)!;

    public sealed record Level
    {
        /// <summary>
        /// Lookups expect "min", "max" and "world_min"; the height of an absent one counts as 0.
        /// </summary>
        public required string Name { get; init; }
        public required float Height { get; init; }
        public required float Fov { get; init; }
    }

    /// <summary>The heights between which buildings keep their size on screen, by name.</summary>
    public sealed record BuildingScale
    {
        /// <summary>
        /// Must match the name of a level in CameraHeights, as must Max, or loading fails.
        /// </summary>
        public required string Min { get; init; }
        public required string Max { get; init; }
        /// <summary>
        /// Parsed only in ScaleOf, where text that is not a number gives 0.
        /// </summary>
        public required string CameraHeightWhenCityIsAtCenter { get; init; }
    }

    public sealed record EdgeSize
    {
        public bool Enable { get; init; }
        public float XOffset { get; init; }
        public float ZOffset { get; init; }
    }

    public sealed record ClampPaths
    {
        /// <summary>
        /// Null becomes an empty path, for which no clamp config is loaded.
        /// </summary>
        public string? X { get; init; }
        public string? Z { get; init; }
    }
}
