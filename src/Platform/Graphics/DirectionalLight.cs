namespace Platform;

/// <summary>
/// The sun of a scene. Paper is drawn unlit, so the light only has an effect as a tint that the game computes and passes to shaders.
/// </summary>
public sealed class DirectionalLight : Component
{
    /// <summary>Light that reaches everything equally.</summary>
    public static Color Ambient { get; set; } = Color.Black;

    public Color Color { get; set; } = Color.White;
    public float Intensity { get; set; } = 1;
}
