namespace Skeln.Map;

/// <summary>
/// Raises the camera while the view moves away from a city, to show more of the land. Moving back doesn't lower it.
/// </summary>
public sealed class CameraHeightChange : CameraAction
{
    Vector3 targetCenter;
    Vector3 currentCameraPos;

    /// <summary>The minimum and the maximum height.</summary>
    Vector2 cameraHeightRange;

    /// <summary>The values at the minimum and at the maximum height.</summary>
    Vector2 xzDistanceAndHeightRatioRange, risingSpeedRange;

    float startDistance;
    float targetHeight;

    public CameraHeightChange(CameraActionType updateOrder) : base(updateOrder) => ignoreAxis = true;

    static MapCameras Cameras => MapCameraMgr.MapCamera!;

    /// <param name="startDistance">Movements closer to the centre than this don't raise the camera.</param>
    /// <param name="xzDistanceAndHeightRatioRange">Height gained per unit of distance, at the maximum and the minimum height.</param>
    /// <param name="cameraRisingSpeedRange">In units per second, at the maximum and the minimum height.</param>
    public void StartMoving(
        Vector3 center, float startDistance, Vector2 cameraHeightRange, Vector2 xzDistanceAndHeightRatioRange,
        Vector2 cameraRisingSpeedRange)
    {
        targetCenter = center;
        this.startDistance = startDistance;
        this.cameraHeightRange = cameraHeightRange;
        this.xzDistanceAndHeightRatioRange = new(xzDistanceAndHeightRatioRange.Y, xzDistanceAndHeightRatioRange.X);
        risingSpeedRange = new(cameraRisingSpeedRange.Y, cameraRisingSpeedRange.X);
        targetHeight = currentCameraPos.Y;
        enabled = true;
    }

    public void SetTargetHeight(float height) => targetHeight = height;
    public void StopMoving() => isFinished = true;

    public override void Update(Vector3 currentCameraPos)
    {
        this.currentCameraPos = currentCameraPos;
        if (!enabled || currentCameraPos.Y >= cameraHeightRange.Y) return;

        // The rig is still at its position from the last frame.
        float now = DistanceToCenter(currentCameraPos);
        float before = DistanceToCenter(MapCameraMgr.MapCameraRoot!.Transform.Position);
        if (now >= startDistance && now > before)
            targetHeight += (now - before) * AtHeight(xzDistanceAndHeightRatioRange, currentCameraPos.Y);
    }

    public override Vector3 GetTargetPosition()
    {
        float highest = cameraHeightRange.Y;
        float height = currentCameraPos.Y;
        if (height >= highest) return currentCameraPos;

        height = Utils.MoveTowards(height, targetHeight, AtHeight(risingSpeedRange, height) * Clock.Delta);
        if (height >= highest)
        {
            height = highest;
            isFinished = true;
        }

        // Prevents a zoom from lowering the camera again.
        MapCameraMgr.currentMinimumHeight = height;
        return Cameras.PositionFor(Cameras.ViewCenter(currentCameraPos), height);
    }

    float DistanceToCenter(Vector3 cameraPosition) => Vector2.Distance(Cameras.ViewCenter(cameraPosition).XZ, targetCenter.XZ);

    float AtHeight(Vector2 range, float height)
    {
        float span = cameraHeightRange.Y - cameraHeightRange.X;
        return float.Lerp(range.X, range.Y, Math.Clamp((height - cameraHeightRange.X) / span, 0, 1));
    }
}
