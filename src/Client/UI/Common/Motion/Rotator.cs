namespace Ux;

/// <summary>Rotates the object around a local axis at constant speed.</summary>
public sealed class Rotator : Component
{
    public Vector3 direction = Vector3.UnitZ;

    /// <summary>In degrees per second.</summary>
    public float speed = 1;

    protected override void OnUpdate() => Transform.LocalRotation *= Quaternion.FromEuler(direction * speed * Clock.Delta);
}
