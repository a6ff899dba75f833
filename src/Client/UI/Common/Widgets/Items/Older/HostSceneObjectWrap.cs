/*
 * Reads and changes scene objects through static helpers that tolerate a missing target. The
 * transform accessors take a Target, to which scene objects and transforms both convert
 * implicitly, and test it with Alive on each access, so a caller needs no check of its own. The
 * trigger functions work on the object's TriggerHandler: setting a callback adds that component,
 * while the functions for size and enabling only look for it. A caller therefore sets a callback
 * first and a shape second. The remaining functions switch renderers and audio below an object,
 * find the closest point of a collider and connect an item to a scroll view.
 */
namespace UI;

/// <summary>
/// Accesses objects that may be missing or destroyed. In that case, setters do nothing and getters return a default. The game only uses
/// <see cref="SetEventTriggerInScrollRectFilter"/>.
/// </summary>
public static class HostSceneObjectWrap
{
    /// <summary>A scene object or a transform, whichever the caller holds.</summary>
    public readonly record struct Target(Transform? Transform)
    {
        /// <summary>
        /// A missing object becomes a Target without a transform, not an error. The accessors test
        /// Alive again, because a Target can be kept until after its object is destroyed.
        /// </summary>
        public static implicit operator Target(SceneObject? sceneObject) => new(sceneObject.Alive?.Transform);
        public static implicit operator Target(Transform? transform) => new(transform);
    }

    /// <summary>
    /// The fallback is a unit vector, not zero, so that callers still get a usable direction.
    /// </summary>
    public static Vector3 GetForward(Target target) => target.Transform.Alive?.Forward ?? Vector3.UnitZ;
    /// <summary>
    /// Replaces the whole world rotation with one made from the direction alone, so an earlier roll
    /// around that direction is lost.
    /// </summary>
    public static void SetForward(Target target, Vector3 forward) => SetRotation(target, Quaternion.Facing(forward));
    public static void SetForward(Target target, float x, float y, float z) => SetForward(target, new(x, y, z));

    /// <summary>Returns zero if the object is missing.</summary>
    public static Vector3 GetLocalScale(Target target) => target.Transform.Alive?.LocalScale ?? default;
    public static void SetLocalScale(Target target, Vector3 scale) => target.Transform.Alive?.LocalScale = scale;
    public static void SetLocalScale(Target target, float x, float y, float z) => SetLocalScale(target, new(x, y, z));

    public static Vector3 GetPosition(Target target) => target.Transform.Alive?.Position ?? default;
    public static void SetPosition(Target target, Vector3 position) => target.Transform.Alive?.Position = position;
    public static void SetPosition(Target target, float x, float y, float z) => SetPosition(target, new(x, y, z));

    public static Vector3 GetLocalPosition(Target target) => target.Transform.Alive?.LocalPosition ?? default;
    public static void SetLocalPosition(Target target, Vector3 position) => target.Transform.Alive?.LocalPosition = position;
    public static void SetLocalPosition(Target target, float x, float y, float z) => SetLocalPosition(target, new(x, y, z));

    /// <summary>
    /// Identity is given explicitly because a default quaternion is all zeros, which is not a
    /// rotation.
    /// </summary>
    public static Quaternion GetRotation(Target target) => target.Transform.Alive?.Rotation ?? Quaternion.Identity;
    public static void SetRotation(Target target, Quaternion rotation) => target.Transform.Alive?.Rotation = rotation;
    public static void SetRotation(Target target, float x, float y, float z, float w) => SetRotation(target, new(x, y, z, w));

    public static Quaternion GetLocalRotation(Target target) => target.Transform.Alive?.LocalRotation ?? Quaternion.Identity;
    public static void SetLocalRotation(Target target, Quaternion rotation) => target.Transform.Alive?.LocalRotation = rotation;
    public static void SetLocalRotation(Target target, float x, float y, float z, float w) => SetLocalRotation(target, new(x, y, z, w));

    public static Vector3 GetEulerAngles(Target target) => target.Transform.Alive?.Euler ?? default;
    public static void SetEulerAngles(Target target, Vector3 degrees) => target.Transform.Alive?.Euler = degrees;
    public static void SetEulerAngles(Target target, float x, float y, float z) => SetEulerAngles(target, new(x, y, z));

    public static Vector3 GetLocalEulerAngles(Target target) => target.Transform.Alive?.LocalEuler ?? default;
    public static void SetLocalEulerAngles(Target target, Vector3 degrees) => target.Transform.Alive?.LocalEuler = degrees;
    public static void SetLocalEulerAngles(Target target, float x, float y, float z) => SetLocalEulerAngles(target, new(x, y, z));

    /// <summary>
    /// Null has two meanings here: the target is missing, or it is at the top level.
    /// </summary>
    public static SceneObject? GetParent(Target target) => target.Transform.Alive?.SceneObject.Parent;

    /// <summary>Without a parent, the object moves to the top level and always keeps its position in the world.</summary>
    public static void SetParent(Target target, Target parent, bool worldPositionStays = true) =>
        target.Transform.Alive?.SceneObject.SetParent(parent.Transform.Alive?.SceneObject, worldPositionStays || parent.Transform == null);

    /// <summary>Returns a copy at the top level, with the same position and rotation in the world.</summary>
    public static SceneObject? CloneSceneObjectSetTransform(SceneObject? sceneObject)
    {
        // If the source is missing, copy is null, both setters do nothing and the result is null.
        // Position and rotation are read in world space, so the copy stands where the source does
        // even if the source's parents are moved or turned.
        var copy = sceneObject.Alive?.Clone();
        SetPosition(copy, GetPosition(sceneObject));
        SetRotation(copy, GetRotation(sceneObject));
        return copy;
    }

    /// <summary>
    /// There is one callback for each kind of event, so a new one replaces the last. Even a null
    /// callback adds the handler, but no collider: the volume only appears once a size is set or
    /// the trigger is switched.
    /// </summary>
    public static void SetOnTriggerEnter(SceneObject? sceneObject, Action<SceneObject>? callback) =>
        sceneObject.Alive?.GetOrAdd<TriggerHandler>().onTriggerEnter = callback;

    public static void SetOnTriggerStay(SceneObject? sceneObject, Action<SceneObject>? callback) =>
        sceneObject.Alive?.GetOrAdd<TriggerHandler>().onTriggerStay = callback;

    public static void SetOnTriggerExit(SceneObject? sceneObject, Action<SceneObject>? callback) =>
        sceneObject.Alive?.GetOrAdd<TriggerHandler>().onTriggerExit = callback;

    /// <summary>Disabling the trigger also removes the callbacks.</summary>
    public static void SetTriggerEnable(SceneObject? sceneObject, bool enable)
    {
        // Uses Find, not GetOrAdd, so that switching a trigger off never adds a handler to an
        // object without one.
        var handler = sceneObject.Alive?.Find<TriggerHandler>();
        if (handler == null) return;

        // Enabling only has an effect once a shape was chosen by setting a size. Before that the
        // handler's type is 0, and both colliders stay disabled.
        handler.SetColliderEnable(enable);
        if (enable) return;

        // Enabling the trigger again brings back the collider but not these callbacks, so the
        // caller has to set them anew.
        handler.onTriggerEnter = null;
        handler.onTriggerStay = null;
        handler.onTriggerExit = null;
    }

    /// <summary>Does nothing for an object that was never given a trigger callback.</summary>
    public static void SetTriggerBoxColliderSize(SceneObject? sceneObject, float x, float y, float z)
    {
        var handler = sceneObject.Alive?.Find<TriggerHandler>();
        if (handler == null) return;

        // The size comes first because a new collider starts disabled, so it is switched on only
        // with its final size. Choosing the type also enables a trigger that was disabled before.
        handler.SetBoxColliderSize(x, y, z);
        handler.SetUseTriggerType(TriggerHandler.Box);
    }

    /// <inheritdoc cref="SetTriggerBoxColliderSize"/>
    public static void SetTriggerCapsuleColliderRadiusHeight(SceneObject? sceneObject, float radius, float height)
    {
        var handler = sceneObject.Alive?.Find<TriggerHandler>();
        if (handler == null) return;

        // Both calls reach the same capsule, as the first adds it if needed and the second finds
        // it. The box is switched off by the last step.
        handler.SetCapsuleColliderRadius(radius);
        handler.SetCapsuleColliderHeight(height);
        handler.SetUseTriggerType(TriggerHandler.Capsule);
    }

    /// <summary>Ignores everything below an inactive node.</summary>
    public static void SetRenderEnable(SceneObject? sceneObject, bool enable)
    {
        // Sets each renderer to the same state, so enabling also shows renderers that had been
        // disabled one by one.
        foreach (var renderer in sceneObject.Alive?.AllBelow<Renderer>() ?? []) renderer.Enabled = enable;
    }

    /// <inheritdoc cref="SetRenderEnable"/>
    public static void PauseAudio(SceneObject? sceneObject, bool is_pause)
    {
        foreach (var source in sceneObject.Alive?.AllBelow<AudioSource>() ?? [])
        {
            if (is_pause)
                source.Pause();
            else
                source.Resume();
        }
    }

    /// <summary>Exact for spheres and for boxes that aren't rotated. Other colliders are replaced by their bounding box.</summary>
    public static Vector3 GetClosestPoint(Collider? collider, Vector3 pos)
    {
        if (collider == null) return default;

        var bounds = collider.Bounds;
        if (collider.Alive is not SphereCollider) return bounds.Nearest(pos);

        // Goes from the centre towards pos, but no further than the radius, which is half the
        // width of the bounds. With centre 0 and width 4, a point at x = 5 gives min(5, 2) = 2, on
        // the surface. A point at x = 1 lies inside and is returned unchanged.
        var delta = pos - bounds.Center;
        return bounds.Center + delta.Unit * Math.Min(delta.Length(), bounds.Size.X / 2);
    }

    /// <summary>Makes drags on an item move the scroll view.</summary>
    public static void SetEventTriggerInScrollRectFilter(SceneObject? filterObject, SceneObject? scrollRectObject)
    {
        // Without a scroll object the item keeps the filter it has. A scroll object that has no
        // ScrollRectFilter sets the filter to null. Items without an EventTriggerListener are
        // skipped, so the listener must exist before this call.
        if (scrollRectObject != null)
            filterObject.Alive?.Find<EventTriggerListener>()?.SRFilter = scrollRectObject.Find<ScrollRectFilter>();
    }
}
