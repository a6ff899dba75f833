namespace Skeln.Map;

/// <summary>Camera collisions with the ring of mountains around a circular map.</summary>
public static class MapCameraBorderCollisionCheck
{
    /// <summary>
    /// Lets the camera pass above the ring. Below that height, the camera stops in the upper half of the map, where it faces the mountains.
    /// In the lower half, it slides along them, or stays above them if it was sinking.
    /// </summary>
    public static Vector3 CheckCollision(
        Vector3 lastCameraPos, Vector3 newCameraPos, float cameraColliderRadius, float borderRadius, float borderHeight)
    {
        var center = new Vector2(Map.currentMap!.mapWidth, Map.currentMap.mapHeight) / 2;
        var fromCenter = newCameraPos.XZ - center;
        float top = cameraColliderRadius + borderHeight;
        float maxDistance = borderRadius - cameraColliderRadius;
        if (newCameraPos.Y >= top || fromCenter.Length() < maxDistance) return newCameraPos;

        bool facesRing = newCameraPos.Z > center.Y;
        if (facesRing) return lastCameraPos;

        bool sinks = lastCameraPos.Y - newCameraPos.Y >= 1e-4f;
        if (sinks) return newCameraPos with { Y = top };

        var place = center + fromCenter.Unit * maxDistance;
        return new(place.X, newCameraPos.Y, place.Y);
    }
}
