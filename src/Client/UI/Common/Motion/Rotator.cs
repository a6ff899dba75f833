namespace Ux;

/// <summary>Turns its object evenly about an axis of its own.</summary>
public sealed class Rotator : Component
{
    public Vector3 direction = Vector3.UnitZ;

    /// <summary>Degrees a second.</summary>
    public float speed = 1;

    protected override void OnUpdate() => Transform.LocalRotation *= Quaternion.FromEuler(direction * speed * Clock.Delta);
}
