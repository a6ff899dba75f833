namespace Skeln.Map;

/// <summary>
/// Pulls the camera back along its line of sight before a mountain cuts into the picture. The game itself doesn't use it.
/// </summary>
public sealed class CameraCollisionCheck : CameraAction
{
    /// <summary>The distance to keep between the near plane and a mountain.</summary>
    const float SkipDistance = 3;

    /// <summary>In seconds.</summary>
    const float SmoothTime = .7f;

    /// <summary>The search for mountains begins this far from the ground in the centre of the view, along the line of sight.</summary>
    const float LookBehind = 500;

    /// <summary>The search continues at least this far beyond the near plane and <see cref="SkipDistance"/>.</summary>
    const float LookAhead = 2;

    /// <summary>
    /// The longest step by which the camera may return in one frame. If it would be longer, the camera stays where it is.
    /// </summary>
    const float MaxReturnStep = .01f;

    readonly int cameraColliderLayer = Layers.Mask("camera_collider");

    Vector3 targetPosition;

    /// <summary>How far the camera has been pulled back, as a value of 0 or less.</summary>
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
        float? needed = DistanceAt(camera, undisturbed: currentCameraPos - forward * totalDistance);
        bool isFreeAgain = needed == null && totalDistance < 0;
        if (isFreeAgain)
        {
            Reset();
            return;
        }

        // The camera is pulled back at once, but returns smoothly.
        float targetDistance = needed ?? 0;
        float last = lastDistance ?? targetDistance;
        bool drawsBack = needed != null && targetDistance <= last;
        float next = drawsBack ? targetDistance : Utils.SmoothDamp(last, targetDistance, ref distanceVel, SmoothTime, Clock.Delta);
        float step = next - last;
        if (step > MaxReturnStep)
        {
            Reset();
            return;
        }

        lastDistance = next;
        targetPosition = currentCameraPos + forward * step;
        totalDistance += step;
    }

    /// <summary>
    /// Checks whether a mountain is between a rectangle at the first position and the near plane of the camera at the second one, which has
    /// the same size. Only checks along the lines between their corners. Also returns the mountain's distance from the rectangle.
    /// </summary>
    public bool CheckCameraClipPlane(Camera camera, Vector3 from, Vector3 to, out float closestDistance)
    {
        closestDistance = float.MaxValue;
        float halfHeight = camera.Near * camera.HalfView.Y;
        float halfWidth = halfHeight * camera.Aspect;
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(-1, 1), new(1, 1), new(-1, -1), new(1, -1)])
        {
            var offset = camera.Transform.Right * (corner.X * halfWidth) + camera.Transform.Up * (corner.Y * halfHeight);
            var delta = to + camera.Transform.Forward * camera.Near - from;
            if (Physics.Cast(new(from + offset, delta), out var hit, delta.Length(), cameraColliderLayer))
                closestDistance = MathF.Min(closestDistance, hit.Distance);
        }

        return closestDistance < float.MaxValue;
    }

    /// <summary>Returns how far the camera must be pulled back, as a value of 0 or less. Null if no mountain is in the way.</summary>
    /// <param name="undisturbed">The camera position if there were no mountains.</param>
    float? DistanceAt(Camera camera, Vector3 undisturbed)
    {
        // Exact for a camera that looks down at 45 degrees.
        var lookedAt = new Vector3(undisturbed.X, 0, undisturbed.Z + undisturbed.Y);

        var forward = camera.Transform.Forward;
        var from = lookedAt - forward * LookBehind;
        var to = undisturbed + forward * (camera.Near + SkipDistance + LookAhead);
        if (!CheckCameraClipPlane(camera, from, to, out float closest)) return null;

        float room = closest - Vector3.Distance(undisturbed, from) - camera.Near - SkipDistance;
        return MathF.Min(room, 0);
    }

    /// <summary>Stops the correction and leaves the camera where it is.</summary>
    void Reset()
    {
        enabled = false;
        totalDistance = 0;
        lastDistance = null;
    }
}
