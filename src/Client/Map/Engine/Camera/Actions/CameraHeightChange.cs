namespace Skeln.Map;

/// <summary>Raises the camera while the view is dragged away from a city, so that the land opens up. Coming back lowers nothing.</summary>
public sealed class CameraHeightChange : CameraAction
{
    Vector3 mTargetCenter, mCurrentCameraPos;

    /// <summary>From the lowest height to the highest; the other two from the highest to the lowest.</summary>
    Vector2 mCameraHeightRange, mXZDistanceAndHeightRatioRange, mRisingSpeedRange;

    float mStartDistance, mTargetHeight;

    public CameraHeightChange(CameraActionType updateOrder) : base(updateOrder) => ignoreAxis = true;

    static MapCameras Cameras => MapCameraMgr.MapCamera!;

    /// <param name="startDistance">Nearer to the center than this nothing rises.</param>
    /// <param name="xzDistanceAndHeightRatioRange">Height for each unit of distance.</param>
    /// <param name="cameraRisingSpeedRange">In units a second.</param>
    public void StartMoving(
        Vector3 center, float startDistance, Vector2 cameraHeightRange, Vector2 xzDistanceAndHeightRatioRange, Vector2 cameraRisingSpeedRange)
    {
        (mTargetCenter, mStartDistance, mCameraHeightRange) = (center, startDistance, cameraHeightRange);
        (mXZDistanceAndHeightRatioRange, mRisingSpeedRange) = (xzDistanceAndHeightRatioRange, cameraRisingSpeedRange);
        mTargetHeight = mCurrentCameraPos.Y;
        enabled = true;
    }

    public void SetTargetHeight(float height) => mTargetHeight = height;
    public void StopMoving() => isFinished = true;

    public override void Update(Vector3 currentCameraPos)
    {
        mCurrentCameraPos = currentCameraPos;
        if (!enabled || currentCameraPos.Y >= mCameraHeightRange.Y) return;

        // The rig still stands where the last frame left it.
        float now = DistanceToCenter(currentCameraPos), before = DistanceToCenter(MapCameraMgr.MapCameraRoot!.Transform.Position);
        if (now >= mStartDistance && now > before)
            mTargetHeight += (now - before) * AtHeight(mXZDistanceAndHeightRatioRange, currentCameraPos.Y);
    }

    public override Vector3 GetTargetPosition()
    {
        float highest = mCameraHeightRange.Y, height = mCurrentCameraPos.Y;
        if (height >= highest) return mCurrentCameraPos;

        height = Utils.MoveTowards(height, mTargetHeight, AtHeight(mRisingSpeedRange, height) * Clock.Delta);
        if (height >= highest)
        {
            height = highest;
            isFinished = true;
        }

        // Neither the border nor a zoom brings the camera lower again.
        MapCameraMgr.currentMinimumHeight = height;
        return Cameras.PositionFor(Cameras.ViewCenter(mCurrentCameraPos), height);
    }

    float DistanceToCenter(Vector3 cameraPosition) => Vector2.Distance(Cameras.ViewCenter(cameraPosition).XZ, mTargetCenter.XZ);

    float AtHeight(Vector2 range, float height)
    {
        float span = mCameraHeightRange.Y - mCameraHeightRange.X;
        return float.Lerp(range.X, range.Y, Math.Clamp((mCameraHeightRange.Y - height) / span, 0, 1));
    }
}
