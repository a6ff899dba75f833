namespace Platform;

/// <summary>
/// A distant light, such as the sun. It lights nothing by itself: the game derives tints, shadows and shading from it and passes them to
/// shaders.
/// </summary>
public sealed class DirectionalLight : Component
{
    /// <summary>Light that reaches everything equally.</summary>
    public static Color Ambient { get; set; } = Color.Black;

    public Color Color { get; set; } = Color.White;
    public float Intensity { get; set; } = 1;
}
