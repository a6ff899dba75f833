namespace Platform;

/// <summary>A colour of the theme: its face, its lower edge, and the colour of text that stands on it.</summary>
readonly record struct Tone(Color Face, Color Edge, Color Text);

/// <summary>
/// The numbers of a piece of paper; theme.xml explains them. Rim is the tone of the margin, Shade the colour of the shadow, Off the tone
/// while it is grey.
/// </summary>
sealed record Paper(
    Tone Tone, Tone Rim, Color Shade, float Radius, float Edge, float Margin, float Shadow,
    float Thread, Color? ThreadColor, float Tray, bool Shine, Tone? Off = null)
{
    public Paper? WhenOff => Off is { } tone ? this with { Tone = tone, Off = null } : null;

    /// <summary>What a text on it stands on.</summary>
    public Tone Ground => Tray > 0 ? Rim with { Face = Color.Lerp(Tone.Face, Rim.Face, .6f) } : Tone;
}
