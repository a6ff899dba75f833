namespace Skeln.Map;

/// <summary>
/// Draws the camera back along its line of sight before its picture cuts into a mountain. The game itself doesn't use it.
/// </summary>
public sealed class CameraCollisionCheck : CameraAction
{
    /// <summary>The distance that it keeps from a mountain, beyond its near plane.</summary>
    const float SkipDistance = 3;

    /// <summary>In seconds.</summary>
    const float SmoothTime = .7f;

    /// <summary>How far back along the line of sight it begins to look for mountains.</summary>
    const float RunUp = 500;

    /// <summary>The longest step with which it returns in a frame.</summary>
    const float LongestReturn = .01f;

    readonly int cameraColliderLayer = Layers.Mask("camera_collider");

    Vector3 targetPosition;

    /// <summary>How far the camera has been drawn back: 0 or less.</summary>
    float totalDistance;

    float? lastDistance;
    float distanceVel;

    public CameraCollisionCheck(CameraActionType updateOrder) : base(updateOrder) => ignoreAxis = true;

    public override void Update(Vector3 currentCameraPos)
    {
        if (!enabled) lastDistance = null;
        enabled = true;
        UpdateDesiredPosition(MapCameraMgr.MapCamera!.firstCamera, currentCameraPos);
    }

    public override Vector3 GetTargetPosition() => targetPosition;

    public void UpdateDesiredPosition(Camera camera, Vector3 currentCameraPos)
    {
        targetPosition = currentCameraPos;
        var forward = camera.Transform.Forward;
        var undisturbed = currentCameraPos - forward * totalDistance;
        var from = new Vector3(undisturbed.X, 0, undisturbed.Z + undisturbed.Y) - forward * RunUp;
        var to = undisturbed + forward * (camera.Near + 2 + SkipDistance);

        bool isHit = CheckCameraClipPlane(camera, from, to, out float closest);
        float room = closest - Vector3.Distance(undisturbed, from) - camera.Near - SkipDistance;
        float wanted = isHit ? MathF.Min(room, 0) : 0;
        float last = lastDistance ?? wanted;
        if (!isHit || last < wanted)
            wanted = Utils.SmoothDamp(last, wanted, ref distanceVel, SmoothTime, Clock.Delta);

        float step = wanted - last;

        // Once the view is free again the camera stays where it is.
        bool isFreeAgain = !isHit && totalDistance < 0 || step > LongestReturn;
        if (isFreeAgain)
        {
            Reset();
            return;
        }

        lastDistance = wanted;
        targetPosition = currentCameraPos + forward * step;
        totalDistance += step;
    }

    /// <summary>Whether a mountain lies between two planes as large as the camera's near plane, and how far from the first.</summary>
    public bool CheckCameraClipPlane(Camera camera, Vector3 from, Vector3 to, out float closestDistance)
    {
        closestDistance = float.MaxValue;
        float height = camera.Near * camera.HalfView.Y;
        float width = height * camera.Aspect;
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(-1, 1), new(1, 1), new(-1, -1), new(1, -1)])
        {
            var offset = camera.Transform.Right * (corner.X * width) + camera.Transform.Up * (corner.Y * height);
            var way = to + camera.Transform.Forward * camera.Near - from;
            if (Physics.Cast(new(from + offset, way), out var hit, way.Length(), cameraColliderLayer))
                closestDistance = MathF.Min(closestDistance, hit.Distance);
        }

        return closestDistance < float.MaxValue;
    }

    void Reset()
    {
        enabled = false;
        totalDistance = 0;
        lastDistance = null;
    }
}
