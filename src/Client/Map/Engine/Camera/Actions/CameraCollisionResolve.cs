namespace Skeln.Map;

/// <summary>Lifts the camera over mountains that it collides with.</summary>
public sealed class CameraCollisionResolve : CameraAction
{
    /// <summary>In units per second.</summary>
    const float MaxClimbSpeed = 300;

    readonly float colliderRadius;
    readonly float maxCollisionCheckHeight;
    readonly int layerMask = Layers.Mask("camera_collider");
    readonly Trigger[] triggers;

    Vector3 targetPosition;
    float touchingSlope;
    bool isTouching;
    bool checkCollision = true;

    /// <param name="triggerLength">How far to check for a slope in each direction.</param>
    /// <param name="maxCheckHeight">Above this height, collisions aren't checked.</param>
    public CameraCollisionResolve(CameraActionType updateOrder, float colliderRadius, float triggerLength, float maxCheckHeight)
        : base(updateOrder)
    {
        this.colliderRadius = colliderRadius;
        maxCollisionCheckHeight = maxCheckHeight;

        Vector2[] directions =
        [
            new(0, 1), new(0, -1), new(-1, 0), new(1, 0),
            new(-1, 1), new(1, 1), new(-1, -1), new(1, -1),
        ];
        triggers = [.. directions.Select(direction => new Trigger(triggerLength, direction.Unit.OnGround))];
    }

    public void EnableCollisionCheck(bool enable) => checkCollision = enable;

    public override void Update(Vector3 currentCameraPos)
    {
        var start = MapCameraMgr.MapCameraRoot!.Transform.Position;
        var move = currentCameraPos - start;
        targetPosition = currentCameraPos;

        bool isFree = !checkCollision || MapCameraMgr.isMovingToTarget || currentCameraPos.Y > maxCollisionCheckHeight;
        if (isFree) isTouching = false;
        if (isFree || move == default)
        {
            enabled = false;
            return;
        }

        // While the camera touches a mountain, it ignores movements that would lower it.
        if (move.Y < 0 && isTouching)
        {
            targetPosition = start;
            enabled = true;
            return;
        }

        isTouching = Physics.Touches(currentCameraPos, colliderRadius, layerMask);
        if (!isTouching)
        {
            touchingSlope = 0;
            return;
        }

        enabled = true;
        UpdateSlope(currentCameraPos);
        if (touchingSlope > 0)
        {
            float climb = touchingSlope * move.XZ.Length();
            targetPosition.Y = start.Y + MathF.Min(climb, MaxClimbSpeed * Clock.Delta);
        }
        else if (touchingSlope < 0)
        {
            // Straight up the wall.
            targetPosition = start with { Y = start.Y + move.Length() };
        }
    }

    public override Vector3 GetTargetPosition() => targetPosition;

    void UpdateSlope(Vector3 position)
    {
        float height = MathF.Max(position.Y - colliderRadius / 2, MapCameraMgr.cameraSetting.cameraMinHeight);
        foreach (var trigger in triggers)
        {
            float slope = trigger.GetColliderSlope(position with { Y = height }, layerMask);
            if (slope == 0) continue;

            touchingSlope = slope;
            return;
        }
    }

    /// <summary>Checks for a slope in one direction.</summary>
    public readonly record struct Trigger(float mLength, Vector3 mDirection)
    {
        /// <summary>Returns the steepness: 1 for 45 degrees, 0 if there is nothing, -1 for a vertical wall.</summary>
        public float GetColliderSlope(Vector3 position, int layerMask)
        {
            if (!Physics.Cast(new(position, mDirection), out var hit, mLength, layerMask)) return 0;

            return Utils.Approximately(hit.Normal.Y, 0) ? -1 : hit.Normal.XZ.Length() / MathF.Abs(hit.Normal.Y);
        }
    }
}
