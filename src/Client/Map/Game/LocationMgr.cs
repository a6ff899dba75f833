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
