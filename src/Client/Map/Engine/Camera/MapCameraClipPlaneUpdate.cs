namespace Skeln.Map;

public static class MapCameraClipPlaneUpdate
{
    /// <summary>
    /// Sets the far clip plane so that the cameras reach the ground at the upper edge of the picture. If there is no ground, leaves it
    /// unchanged.
    /// </summary>
    public static void UpdateClipPlane(float farClipOffset)
    {
        if (MapCameraMgr.MapCamera is not { } cameras) return;

        float half = cameras.fieldOfView / 2;
        var upperEdge = Quaternion.FromEuler(new(cameras.transform.Euler.X - half, 0, 0));
        Ray ray = new(cameras.transform.Position, Vector3.Transform(Vector3.UnitZ, upperEdge));
        if (ray.Intersects(new(Vector3.UnitY, 0), out float distance))
            cameras.farClipPlane = MathF.Cos(float.DegreesToRadians(half)) * (distance + farClipOffset);
    }
}
