namespace Dizi;

/// <summary>
/// Makes the battlefield's backdrop look far away: wherever the camera moves, a 9:16 view shows the same width of the picture, and a wider
/// view shows more of it.
/// </summary>
public sealed class Horizon : Component
{
    /// <summary>Width of the picture that is visible in a 9:16 view, in units of the unscaled picture.</summary>
    public float Width = 1;

    protected override void OnLateUpdate()
    {
        if (GameInstance.MainCamera.Alive is not { Enabled: true } camera) return;

        Transform.Position = Transform.Position with { Z = camera.Transform.Position.Z };
        float depth = Vector3.Dot(Transform.Position - camera.Transform.Position, camera.Transform.Forward);
        Transform.LocalScale = new(2 * depth * camera.HalfView.Y * FightFraming.DefaultAspect / Width);
    }
}
