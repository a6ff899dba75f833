namespace Skeln.Map;

/// <summary>Conversions from the screen to the ground.</summary>
public static partial class Utils
{
    /// <summary>
    /// Returns where the ray through a point of the screen meets this height, even behind the camera. Zero if they never meet, or without a
    /// camera.
    /// </summary>
    public static Vector3 FromScreenToWorldPosition(Camera? camera, Vector2 screenPos, float planeHeight)
    {
        if (camera == null) return default;

        var ray = camera.RayAt(screenPos);
        if (Approximately(ray.Direction.Y, 0)) return default;

        return ray.At((planeHeight - ray.Origin.Y) / ray.Direction.Y) with { Y = planeHeight };
    }

    /// <summary>
    /// Returns the position on the ground at a point of the view. With an orthographic camera, returns the position at the distance z from
    /// the camera instead.
    /// </summary>
    public static Vector3 FromViewportToWorldPosition(Camera camera, Vector3 viewportPos) => camera.Orthographic
        ? camera.ViewToWorld(viewportPos)
        : FromScreenToWorldPosition(camera, viewportPos.XY * camera.PixelSize, 0);

    /// <summary>
    /// Returns the world position of a point of the screen at the camera's own depth, as if the orthographic camera had this half height.
    /// </summary>
    public static Vector3 FromScreenToWorldPosition2D(Camera? camera, Vector2 screenPos, float orthographicSize)
    {
        if (camera == null) return default;

        float size = camera.HalfHeight;
        camera.HalfHeight = orthographicSize;
        var position = camera.ScreenToWorld(new(screenPos, 0));
        camera.HalfHeight = size;
        return position;
    }

    /// <summary>Returns the size of a square that can hold all of the visible ground.</summary>
    public static Vector2 GetViewportSizeFromScreen(Camera camera)
    {
        float width = camera.PixelSize.X;
        float height = camera.PixelSize.Y;
        Vector2[] corners = [default, new(width, height), new(width, 0), new(0, height)];
        var seen = CalculateRect(corners.Select(corner => FromScreenToWorldPosition(camera, corner, 0)));
        return new(MathF.Max(seen.Width, seen.Height));
    }

    /// <summary>Returns the direction in which the camera would see a point of the screen with this field of view.</summary>
    public static Vector3 GetDirectionVectorFromScreenPoint(Camera camera, float fov, Vector2 screenPoint)
    {
        var fromMiddle = 2 * screenPoint / camera.PixelSize - Vector2.One;
        float height = MathF.Tan(float.DegreesToRadians(fov / 2));
        var own = new Vector3(fromMiddle.X * height * camera.Aspect, fromMiddle.Y * height, 1);
        return Vector3.Transform(own.Unit, camera.Transform.Rotation);
    }

    /// <summary>Returns the width of the near plane for this field of view, or 1 without a map or camera.</summary>
    public static float CalculateViewportWidth(float fov)
    {
        if (Map.currentMap == null || MapCameraMgr.MapCamera is not { firstCamera: var camera }) return 1;

        return 2 * MathF.Tan(float.DegreesToRadians(fov / 2)) * camera.Near * camera.Aspect;
    }

    /// <summary>Returns the distance between a camera at this height and the ground that it looks at.</summary>
    public static float HeightToViewDistance(float xRot, float height) => (float)(height / Math.Sin(double.DegreesToRadians(xRot)));

    /// <summary>Returns the area of the map that a part of the screen shows. Empty if one of its corners shows no ground.</summary>
    public static Rect GetXZPlaneRect(Camera camera, Rect screenRect)
    {
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var corner in (ReadOnlySpan<Vector2>)
            [screenRect.Min, new(screenRect.X, screenRect.Max.Y), screenRect.Max, new(screenRect.Max.X, screenRect.Y)])
        {
            var ray = camera.RayAt(corner);
            if (!ray.Intersects(new(Vector3.UnitY, 0), out float distance)) return default;

            var ground = ray.At(distance).XZ;
            min = Vector2.Min(min, ground);
            max = Vector2.Max(max, ground);
        }

        return Rect.Between(min, max);
    }
}
