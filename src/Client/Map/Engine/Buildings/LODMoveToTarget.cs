/*
 * Each Update places the transform by camera height alone, on the line between the two stored
 * ends, so SetMoveInfo should come first.
 */
namespace Skeln.Map;

/// <summary>Moves an object from a position in the world to one relative to a city while the camera rises.</summary>
public sealed class LODMoveToTarget(Transform transform, Transform cityRootTransform)
{
    Vector3 worldStartPosition, localEndPosition;
    Vector2 cameraHeights = new(20, 70);

    /// <summary>
    /// Worked out on each read, so the end follows the city root when that moves.
    /// </summary>
    public Vector3 worldEndPosition => cityRootTransform.ToWorld(localEndPosition);

    public void SetStartPosition(Vector3 worldStartPos) => worldStartPosition = worldStartPos;

    public void SetMoveInfo(Vector3 worldStartPos, Vector3 localEndPos, Vector2 cameraHeightRange)
    {
        worldStartPosition = worldStartPos;
        localEndPosition = localEndPos;
        cameraHeights = cameraHeightRange;
    }

    public void Update()
    {
        if (MapCameraMgr.MapCamera is not { } cameras) return;

        // With heights 20 and 70, a camera at 45 gives .5, the midpoint. The two heights must
        // differ.
        float share = (cameras.transform.Position.Y - cameraHeights.X) / (cameraHeights.Y - cameraHeights.X);
        transform.Position = Vector3.Lerp(worldStartPosition, worldEndPosition, Math.Clamp(share, 0, 1));
    }
}
