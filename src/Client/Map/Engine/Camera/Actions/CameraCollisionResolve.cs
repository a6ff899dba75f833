namespace Skeln.Map;

/// <summary>Lifts the camera over the mountains that it runs into.</summary>
public sealed class CameraCollisionResolve : CameraAction
{
    /// <summary>In units a second.</summary>
    const float SteepestClimb = 300;

    readonly float colliderRadius;
    readonly float maxCollisionCheckHeight;
    readonly int layerMask = Layers.Mask("camera_collider");
    readonly Trigger[] triggers;

    Vector3 targetPosition;
    float touchingSlope;
    bool isTouching;
    bool checkCollision = true;

    /// <param name="triggerLength">How far it feels for the slope, to all sides.</param>
    /// <param name="maxCheckHeight">Above this height there is nothing to run into.</param>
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

        // While it touches a mountain it doesn't sink.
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
        FeelSlope(currentCameraPos);
        if (touchingSlope > 0)
        {
            float climb = touchingSlope * move.XZ.Length();
            targetPosition.Y = start.Y + MathF.Min(climb, SteepestClimb * Clock.Delta);
        }
        else if (touchingSlope < 0)
        {
            // Up the wall.
            targetPosition = start with { Y = start.Y + move.Length() };
        }
    }

    public override Vector3 GetTargetPosition() => targetPosition;

    void FeelSlope(Vector3 position)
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

    /// <summary>A feeler to one side.</summary>
    public readonly record struct Trigger(float mLength, Vector3 mDirection)
    {
        /// <summary>How steep it is there: 1 is 45 degrees, 0 nothing, -1 a wall.</summary>
        public float GetColliderSlope(Vector3 position, int layerMask)
        {
            if (!Physics.Cast(new(position, mDirection), out var hit, mLength, layerMask)) return 0;

            return Utils.Approximately(hit.Normal.Y, 0) ? -1 : hit.Normal.XZ.Length() / MathF.Abs(hit.Normal.Y);
        }
    }
}
