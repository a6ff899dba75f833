namespace Platform;

/// <summary>
/// A scene's sun. Paper is drawn unlit: the light reaches the picture only as a tint that the game works out and hands to shaders.
/// </summary>
public sealed class DirectionalLight : Component
{
    /// <summary>The light that falls everywhere.</summary>
    public static Color Ambient { get; set; } = Color.Black;

    public Color Color { get; set; } = Color.White;
    public float Intensity { get; set; } = 1;
}
