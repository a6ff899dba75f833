namespace Skeln;

/// <summary>Moves, rotates and scales objects over time. <see cref="Update"/> must be called once per frame.</summary>
public static class LocationMgr
{
    static readonly List<LocationController> controllers = [];

    /// <summary>Moves an object to a place in the world.</summary>
    public static LocationController Move(Transform? transform, Vector3 to, float time, Action? endHandler = null) =>
        AddController(new MoveController(transform, to, time, endHandler));

    /// <summary>Moves an object to a position relative to its parent, which can move in the meantime.</summary>
    public static LocationController MoveTargetPosition(Transform? transform, Vector3 to, float time, Action? endHandler = null) =>
        AddController(new MoveRootPositionController(transform, to, time, endHandler));

    /// <summary>Scales an object. Unlike the other methods, this doesn't replace an earlier call for the same object.</summary>
    public static LocationController ScaleTo(Transform? transform, Vector3 to, float time)
    {
        var controller = new ScaleController(transform, to, time);
        controllers.Add(controller);
        return controller;
    }

    /// <returns>Null if there is no object or the direction is zero.</returns>
    public static LocationController? LookRotation(Transform? transform, Vector3 direction, float time)
    {
        if (transform.Alive is not { } turned || direction == default) return null;

        return AddController(new RotationController(turned, Quaternion.Facing(direction), time));
    }

    public static LocationController? LookAt(Transform? transform, Vector3 point, float time) =>
        transform.Alive is { } target ? LookRotation(target, point - target.Position, time) : null;

    /// <summary>Updates all objects. Movements started during this call are updated from the next one on.</summary>
    public static void Update(float deltaTime)
    {
        foreach (var controller in controllers.ToArray())
            if (controllers.Contains(controller)) controller.Update(deltaTime);

        controllers.RemoveAll(controller => controller.IsFinished);
    }

    /// <summary>Adds a controller. Replaces one of the same type for the same object, without calling its callback.</summary>
    static LocationController AddController(LocationController controller)
    {
        int before = controllers.FindIndex(other =>
            other.bindTransform == controller.bindTransform && other.GetType() == controller.GetType());
        if (before >= 0) controllers.RemoveAt(before);

        controllers.Add(controller);
        return controller;
    }
}
