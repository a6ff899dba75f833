namespace Dizi;

/// <summary>
/// Makes the battle field's backdrop seem far away: wherever the camera goes, the picture just fills the width of its view. A wide view
/// shows more of it.
/// </summary>
public sealed class Horizon : Component
{
    /// <summary>How much of the picture shows in a view of 9 to 16, in units of the world.</summary>
    public float Width = 1;

    protected override void OnLateUpdate()
    {
        if (GameInstance.MainCamera.Alive is not { Enabled: true } camera) return;

        Transform.Position = Transform.Position with { Z = camera.Transform.Position.Z };
        float depth = Vector3.Dot(Transform.Position - camera.Transform.Position, camera.Transform.Forward);
        Transform.LocalScale = new(2 * depth * camera.HalfView.Y * FightFraming.UsualAspect / Width);
    }
}
