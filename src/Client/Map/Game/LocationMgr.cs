namespace Skeln;

/// <summary>Moves, turns and scales objects over a time. Whoever uses it calls <see cref="Update"/> once a frame.</summary>
public static class LocationMgr
{
    static readonly List<LocationController> controllers = [];

    /// <summary>Moves an object to a place in the world.</summary>
    public static LocationController Move(Transform? transform, Vector3 to, float time, Action? endHandler = null) =>
        AddController(new MoveController(transform, to, time, endHandler));

    /// <summary>Moves an object to a place within its parent, which may move meanwhile.</summary>
    public static LocationController MoveTargetPosition(Transform? transform, Vector3 to, float time, Action? endHandler = null) =>
        AddController(new MoveRootPositionController(transform, to, time, endHandler));

    /// <summary>Unlike the others, several of these may run on one object.</summary>
    public static LocationController ScaleTo(Transform? transform, Vector3 to, float time)
    {
        var controller = new ScaleController(transform, to, time);
        controllers.Add(controller);
        return controller;
    }

    /// <returns>Null without an object or a direction.</returns>
    public static LocationController? LookRotation(Transform? transform, Vector3 direction, float time)
    {
        if (transform.Alive is not { } turned || direction == default) return null;

        return AddController(new RotationController(turned, Quaternion.Facing(direction), time));
    }

    public static LocationController? LookAt(Transform? transform, Vector3 point, float time) =>
        transform.Alive is { } target ? LookRotation(target, point - target.Position, time) : null;

    /// <summary>Moves all objects on. What begins during a step takes its first step in the next.</summary>
    public static void Update(float deltaTime)
    {
        foreach (var controller in controllers.ToArray())
            if (controllers.Contains(controller)) controller.Update(deltaTime);

        controllers.RemoveAll(controller => controller.IsFinished);
    }

    /// <summary>Takes the place of one of its kind on the same object, whose end is then never told.</summary>
    static LocationController AddController(LocationController controller)
    {
        int before = controllers.FindIndex(other =>
            other.bindTransform == controller.bindTransform && other.GetType() == controller.GetType());
        if (before >= 0) controllers.RemoveAt(before);

        controllers.Add(controller);
        return controller;
    }
}

/// <summary>One object on its way.</summary>
public abstract class LocationController(Transform? transform, float time)
{
    const float SmallestTime = .001f;

    internal readonly Transform? bindTransform = transform;

    float timeLapsed;

    public bool IsFinished { get; private set; }

    protected bool IsTimeOver => timeLapsed - time >= SmallestTime;
    protected bool IsTimeNearlyOver => time - timeLapsed < SmallestTime;

    public abstract void Update(float deltaTime);

    public void End() => IsFinished = true;

    protected static bool IsNear(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) <= .0001f;

    /// <returns>How much of the way is done now, up to 1.</returns>
    protected float Advance(float deltaTime)
    {
        timeLapsed += deltaTime;
        return time > 0 ? Math.Clamp(timeLapsed / time, 0, 1) : 1;
    }
}

public class MoveController(Transform? transform, Vector3 to, float time, Action? endHandler) : LocationController(transform, time)
{
    readonly Vector3 from = transform.Alive?.Position ?? default;

    /// <summary>Null when there is no way to go any more.</summary>
    protected virtual Vector3? Target => to;

    public override void Update(float deltaTime)
    {
        if (bindTransform.Alive is not { } moved || Target is not { } target)
        {
            End();
            return;
        }

        if (!IsNear(moved.Position, target) && !IsTimeOver)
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
    protected override Vector3? Target => bindTransform.Alive?.SceneObject.Parent.Alive?.Transform.ToWorld(base.Target!.Value);
}

public sealed class RotationController(Transform transform, Quaternion to, float time) : LocationController(transform, time)
{
    readonly Quaternion from = transform.Rotation;

    public override void Update(float deltaTime)
    {
        if (IsTimeNearlyOver || bindTransform.Alive == null) End();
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

        bool isThere = IsNear(scaled.LocalScale, to) || IsTimeOver;
        scaled.LocalScale = isThere ? to : Vector3.Lerp(from, to, Advance(deltaTime));
        if (isThere) End();
    }
}
