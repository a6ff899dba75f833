namespace Skeln;

/// <summary>Calculates which part of the ground a camera shows.</summary>
public static class CameraTools
{
    /// <summary>Positions in the view: bottom left, bottom right, top left, top right, centre.</summary>
    static readonly Vector2[] corners = [new(0, 0), new(1, 0), new(0, 1), new(1, 1), new(.5f, .5f)];

    /// <summary>Whether a position is in front of the camera and within its view.</summary>
    public static bool IsInCameraView(Vector3 worldPos, Camera camera)
    {
        var place = camera.WorldToView(worldPos);
        return place is { Z: > 0, X: >= 0 and <= 1, Y: >= 0 and <= 1 };
    }

    /// <summary>
    /// Returns the points on the ground at the corners of the view (bottom left, bottom right, top left, top right) and at its centre.
    /// Returns false if one of them shows the sky.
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
