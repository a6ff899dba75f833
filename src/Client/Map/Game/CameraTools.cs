namespace Skeln;

/// <summary>Where a camera's picture meets the ground.</summary>
public static class CameraTools
{
    /// <summary>Across the view: bottom left, bottom right, top left, top right, middle.</summary>
    static readonly Vector2[] corners = [new(0, 0), new(1, 0), new(0, 1), new(1, 1), new(.5f, .5f)];

    /// <summary>Whether a place is in front of the camera and within its picture.</summary>
    public static bool IsInCameraView(Vector3 worldPos, Camera camera)
    {
        var place = camera.WorldToView(worldPos);
        return place is { Z: > 0, X: >= 0 and <= 1, Y: >= 0 and <= 1 };
    }

    /// <summary>
    /// The points of the ground under the corners of the picture (bottom left and right, top left and right) and under its middle. False
    /// when one of them is sky.
    /// </summary>
    public static bool GetPlaneCorners(Camera camera, Span<Vector3> found)
    {
        for (int i = 0; i < corners.Length; i++)
        {
            var ray = camera.RayAt(corners[i] * camera.PixelSize);
            if (ray.Direction.Y >= 0) return false;

            found[i] = ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y);
        }

        return true;
    }
}
