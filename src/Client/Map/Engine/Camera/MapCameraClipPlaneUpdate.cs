namespace Skeln.Map;

public static class MapCameraClipPlaneUpdate
{
    /// <summary>
    /// Lets the cameras see as far as the ground at the upper edge of the picture. Without ground there, they keep their reach.
    /// </summary>
    public static void UpdateClipPlane(float farClipOffset)
    {
        if (MapCameraMgr.MapCamera is not { } cameras) return;

        float half = cameras.fieldOfView / 2;
        var upperEdge = Quaternion.FromEuler(new(cameras.transform.Euler.X - half, 0, 0));
        Ray ray = new(cameras.transform.Position, Vector3.Transform(Vector3.UnitZ, upperEdge));
        if (ray.Meets(new(Vector3.UnitY, 0), out float distance))
            cameras.farClipPlane = MathF.Cos(float.DegreesToRadians(half)) * (distance + farClipOffset);
    }
}
