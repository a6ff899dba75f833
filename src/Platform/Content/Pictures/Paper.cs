namespace Platform;

/// <summary>A colour of the theme: its face, its lower edge, and the colour of text on it.</summary>
readonly record struct Tone(Color Face, Color Edge, Color Text);

/// <summary>
/// The measures and colours of a piece of paper, as described in theme.xml. Rim is the tone of the margin, Shade the colour of the shadow,
/// Off the tone while it is greyed out.
/// </summary>
sealed record Paper(
    Tone Tone, Tone Rim, Color Shade, float Radius, float Edge, float Margin, float Shadow,
    float Thread, Color? ThreadColor, float Tray, bool Shine, Tone? Off = null)
{
    public Paper? WhenOff => Off is { } tone ? this with { Tone = tone, Off = null } : null;

    /// <summary>The background of texts on this paper.</summary>
    public Tone Ground => Tray > 0 ? Rim with { Face = Color.Lerp(Tone.Face, Rim.Face, .6f) } : Tone;
}
