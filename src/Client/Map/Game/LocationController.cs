/*
 * Interpolates a position, rotation or scale from the value read at construction to a target, one
 * step per Update. LocationMgr passes in the elapsed time and drops a controller once IsFinished
 * is set. Subclasses test for the end before Advance adds the current step, so the update that
 * reaches the target is normally followed by another that finishes.
 */
namespace Skeln;

/// <summary>Moves, rotates or scales one object over time.</summary>
public abstract class LocationController(Transform? transform, float time)
{
    const float TimeTolerance = .001f;

    internal readonly Transform? bindTransform = transform;

    float timeLapsed;

    public bool IsFinished { get; private set; }

    protected bool IsTimeUp => timeLapsed - time >= TimeTolerance;

    public abstract void Update(float deltaTime);

    public void End() => IsFinished = true;

    protected static bool IsNear(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) <= .0001f;

    /// <returns>The progress, from 0 to 1.</returns>
    protected float Advance(float deltaTime)
    {
        timeLapsed += deltaTime;
        // A time of 0 or less skips the division and goes straight to the target.
        return time > 0 ? Math.Clamp(timeLapsed / time, 0, 1) : 1;
    }
}

public class MoveController(Transform? transform, Vector3 to, float time, Action? endHandler) : LocationController(transform, time)
{
    readonly Vector3 from = transform.Alive?.Position ?? default;

    /// <summary>Null if it is relative to an object that doesn't exist.</summary>
    protected virtual Vector3? Target => to;

    public override void Update(float deltaTime)
    {
        // Ends without calling endHandler if the object or the target's parent is gone.
        if (bindTransform.Alive is not { } moved || Target is not { } target)
        {
            End();
            return;
        }

        // With time 1 and steps of 0.5, the second update lands on the target; the third finds it
        // near, ends and calls endHandler.
        if (!IsNear(moved.Position, target) && !IsTimeUp)
        {
            moved.Position = Vector3.Lerp(from, target, Advance(deltaTime));
            return;
        }

        moved.Position = target;
        End();
        endHandler?.Invoke();
    }
}

public sealed class MoveRootPositionController(Transform? transform, Vector3 to, float time, Action? endHandler)
    : MoveController(transform, to, time, endHandler)
{
    /// <summary>
    /// Recomputed on each update to follow a moving parent, while the start stays a fixed world
    /// position.
    /// </summary>
    protected override Vector3? Target => bindTransform.Alive?.SceneObject.Parent.Alive?.Transform.ToWorld(base.Target!.Value);
}

public sealed class RotationController(Transform transform, Quaternion to, float time) : LocationController(transform, time)
{
    readonly Quaternion from = transform.Rotation;

    public override void Update(float deltaTime)
    {
        if (IsTimeUp || bindTransform.Alive == null) End();
        // Once time is up, Advance returns 1, so the last step lands on the target.
        bindTransform.Alive?.Rotation = Quaternion.Slerp(from, to, Advance(deltaTime));
    }
}

public sealed class ScaleController(Transform? transform, Vector3 to, float time) : LocationController(transform, time)
{
    readonly Vector3 from = transform.Alive?.LocalScale ?? Vector3.One;

    public override void Update(float deltaTime)
    {
        if (bindTransform.Alive is not { } scaled)
        {
            End();
            return;
        }

        bool isThere = IsNear(scaled.LocalScale, to) || IsTimeUp;
        scaled.LocalScale = isThere ? to : Vector3.Lerp(from, to, Advance(deltaTime));
        if (isThere) End();
    }
}
