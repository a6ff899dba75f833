namespace Skeln.Map;

/// <summary>
/// Keeps the camera rig between its minimum and maximum height, and the centre of its view within a range. Attached to the root of the rig.
/// </summary>
public sealed class MapCameraBorderClampByCurve : Component
{
    const float Tolerance = 1e-4f;

    public BorderClampConfig? xClampConfig, zClampConfig;

    Rect? lookAtRange;
    float bounceRange;

    (float Lowest, float Highest) HeightRange
    {
        get
        {
            var setting = MapCameraMgr.cameraSetting;
            float lowest = MapCameraMgr.currentMinimumHeight;
            if (lookAtRange != null) lowest = MathF.Max(lowest, setting.cameraMinHeight);
            return (lowest, setting.cameraMaxHeight);
        }
    }

    /// <summary>Restricts the view to a range, instead of the whole map.</summary>
    public void SetLookAtRange(float minX, float minZ, float maxX, float maxZ) =>
        lookAtRange = Rect.Between(new(minX, minZ), new(maxX, maxZ));

    public Rect GetLookAtRange() => lookAtRange.GetValueOrDefault();

    public void ClearLookAtRange() => lookAtRange = null;

    /// <summary>Lets the view go this far beyond its range.</summary>
    public void SetBounceRange(float range) => bounceRange = range;

    /// <param name="clampBorder">Whether to add the margin that the camera setting defines.</param>
    public Vector3 ClampPosition(Vector3 newCameraPos, bool clampBorder)
    {
        if (MapCameraMgr.MapCamera is not { } cameras) return newCameraPos;

        float height = ClampHeight(newCameraPos.Y);
        var position = MathF.Abs(height - newCameraPos.Y) < Tolerance
            ? newCameraPos
            : cameras.PositionFor(cameras.ViewCenter(newCameraPos), height);
        if (Map.currentMap?.data.lookAtAreaClamp is { } area) return ClampToArea(area, cameras, position);

        Vector2 min, max;
        if (MapCameraMgr.cameraSetting.enableCalculateEdgeSize)
            CalculateCameraMoveRange(position, clampBorder, out min, out max);
        else
            GetCameraMoveRangeByConfig(position, clampBorder, out min, out max);

        var place = Vector2.Max(min, Vector2.Min(position.XZ, max));
        return new(place.X, position.Y, place.Y);
    }

    /// <summary>
    /// Returns where the camera may be. With <paramref name="clampBorder"/>, the margin is half the visible area, less the setting's
    /// offsets.
    /// </summary>
    public void CalculateCameraMoveRange(Vector3 newCameraPos, bool clampBorder, out Vector2 min, out Vector2 max)
    {
        float height = ClampHeight(newCameraPos.Y);
        GetRange(height, out var range, out min, out max);
        if (!clampBorder) return;

        var setting = MapCameraMgr.cameraSetting;
        var cameras = MapCameraMgr.MapCamera!;
        var seen = cameras.Footprint(setting.GetFOVAtHeight(height), newCameraPos with { Y = height }).Size;
        var margin = Vector2.Min(seen, range.Size) / 2 - new Vector2(setting.edgeXOffset, setting.edgeZOffset);
        min += margin;
        max -= margin;
    }

    /// <summary>Returns where the camera may be. With <paramref name="clampBorder"/>, the curves define the margin.</summary>
    public void GetCameraMoveRangeByConfig(Vector3 newCameraPos, bool clampBorder, out Vector2 min, out Vector2 max)
    {
        float height = ClampHeight(newCameraPos.Y);
        GetRange(height, out var range, out min, out max);
        if (!clampBorder) return;

        var (lowest, highest) = HeightRange;
        float share = highest > lowest ? (height - lowest) / (highest - lowest) : 0;
        AddMargin(xClampConfig, range.Width, ref min.X, ref max.X);
        AddMargin(zClampConfig, range.Height, ref min.Y, ref max.Y);

        void AddMargin(BorderClampConfig? config, float size, ref float from, ref float to)
        {
            if (config == null) return;

            float margin = Math.Clamp(config.GetValue(height), 0, size / 2);
            from += margin + float.Lerp(config.bottomMinOffset, config.bottomMaxOffset, share);
            to -= margin - float.Lerp(config.topMinOffset, config.topMaxOffset, share);
        }
    }

    static Vector3 ClampToArea(CameraClampInRegion area, MapCameras cameras, Vector3 position)
    {
        var from = cameras.ViewCenter(MapCameraMgr.MapCameraRoot!.Transform.Position);
        return area.ClampAndSlide(from, cameras.ViewCenter(position), out var clamped)
            ? cameras.PositionFor(clamped with { Y = 0 }, position.Y)
            : position;
    }

    float ClampHeight(float height) => MathF.Min(MathF.Max(height, HeightRange.Lowest), HeightRange.Highest);

    /// <summary>
    /// Returns the range of the view, and the camera positions that look at its corners, moved outwards by the bounce range.
    /// </summary>
    void GetRange(float height, out Rect range, out Vector2 min, out Vector2 max)
    {
        var map = Map.currentMap;
        range = lookAtRange ?? (map == null ? default : new(map.origin.X, map.origin.Z, map.mapWidth, map.mapHeight));

        var bounce = new Vector2(bounceRange);
        var cameras = MapCameraMgr.MapCamera!;
        min = cameras.PositionFor((range.Min - bounce).OnGround, height).XZ;
        max = cameras.PositionFor((range.Max + bounce).OnGround, height).XZ;
    }
}
