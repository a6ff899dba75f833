namespace Ux;

/// <summary>Turns about the world's upright, however it leans. <see cref="Rotator"/> turns about an axis of its own.</summary>
public sealed class Rotate : Component
{
    const float DegreesPerSecond = 100;

    protected override void OnUpdate() =>
        Transform.Rotation = Quaternion.FromEuler(new(0, DegreesPerSecond * Clock.Delta, 0)) * Transform.Rotation;
}
