namespace Ux;

/// <summary>
/// Rotates the object around the world's vertical axis, however it is tilted. See <see cref="Rotator"/> for a local axis.
/// </summary>
public sealed class Rotate : Component
{
    const float DegreesPerSecond = 100;

    protected override void OnUpdate() =>
        Transform.Rotation = Quaternion.FromEuler(new(0, DegreesPerSecond * Clock.Delta, 0)) * Transform.Rotation;
}
