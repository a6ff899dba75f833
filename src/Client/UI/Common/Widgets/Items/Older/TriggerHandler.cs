/*
 * Keeps a capsule and a box collider on one object, lets useTriggerType pick the active one, and
 * turns trigger events into callbacks. Enter and exit events are passed on at once and also
 * maintain the list of colliders inside, from which OnUpdate makes the stay reports at its own
 * interval. The type starts at 0, so SetColliderEnable(true) enables nothing until
 * SetUseTriggerType has chosen a shape.
 */
namespace UI;

/// <summary>Adds a trigger volume, a capsule or a box, to its object, and reports what enters it, stays in it and leaves it.</summary>
public sealed class TriggerHandler : Component
{
    public const int Capsule = 1;
    public const int Box = 2;

    const float PhysicsStep = .1f;

    public Action<SceneObject>? onTriggerEnter, onTriggerStay, onTriggerExit;

    readonly List<Collider> inside = [];
    float nextStay;

    public int useTriggerType { get; private set; }

    public void SetBoxColliderSize(float x, float y, float z) => GetOrAddCollider<BoxCollider>().Size = new(x, y, z);

    public void SetCapsuleColliderRadius(float radius) => GetOrAddCollider<CapsuleCollider>().Radius = radius;

    public void SetCapsuleColliderHeight(float height) => GetOrAddCollider<CapsuleCollider>().Height = height;

    /// <summary>Enables the given shape and disables the other.</summary>
    public void SetUseTriggerType(int triggerType)
    {
        useTriggerType = triggerType;
        SetColliderEnable(true);
    }

    public void SetColliderEnable(bool enable)
    {
        // The type is tested bit by bit: for Box, 2 & 1 is 0 and 2 & 2 is 2, so the capsule goes
        // off and the box on. Both colliders are created here if missing.
        GetOrAddCollider<CapsuleCollider>().Enabled = enable && (useTriggerType & Capsule) != 0;
        GetOrAddCollider<BoxCollider>().Enabled = enable && (useTriggerType & Box) != 0;
        if (!enable) inside.Clear();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!inside.Contains(other)) inside.Add(other);
        onTriggerEnter?.Invoke(other.SceneObject);
    }

    protected override void OnTriggerExit(Collider other)
    {
        inside.Remove(other);
        onTriggerExit?.Invoke(other.SceneObject);
    }

    protected override void OnDisable() => inside.Clear();

    protected override void OnUpdate()
    {
        if (inside.Count == 0 || Clock.Time < nextStay) return;

        nextStay = Clock.Time + PhysicsStep;
        // Colliders that were destroyed or stopped while inside are dropped without an exit
        // callback.
        inside.RemoveAll(other => other == null || !other.IsRunning);
        // Loops over a copy, because a callback may disable the trigger, which clears the list
        // during the loop.
        foreach (var other in inside.ToArray()) onTriggerStay?.Invoke(other.SceneObject);
    }

    T GetOrAddCollider<T>() where T : Collider, new()
    {
        var shape = SceneObject.Find<T>();
        if (shape != null) return shape;

        shape = SceneObject.Add<T>();
        shape.Enabled = false;
        shape.Trigger = true;
        return shape;
    }
}
