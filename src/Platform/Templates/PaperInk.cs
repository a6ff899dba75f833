namespace Platform;

/// <summary>Keeps a text in the colour that suits the paper under it, even when the paper gets another colour.</summary>
sealed class PaperInk : Component
{
    const float SoftAlpha = .82f;

    public Image Paper { get; set; } = null!;
    public bool Soft { get; set; }

    public static Tone? ToneOf(Image? paper) => (paper?.Shown?.Drawing as PaperDrawing)?.Paper.Ground;

    /// <summary>Light letters get an edge below them: that of their paper if it is made for light letters, else one of ink.</summary>
    public static void Write(Text text, Color color, Tone? paper, bool soft)
    {
        text.Color = soft ? color with { A = color.A * SoftAlpha } : color;
        if (soft || !Theme.IsLight(color))
        {
            text.SceneObject.Find<Shadow>()?.Enabled = false;
            return;
        }

        var edge = text.SceneObject.GetOrAdd<Shadow>();
        edge.Enabled = true;
        edge.Color = paper is { } tone && Theme.IsLight(tone.Text)
            ? tone.Edge
            : Theme.Current.Ink.Face with { A = .6f };
        edge.Distance = new Vector2(0, -Math.Max(1.5f, text.FontSize * .07f));
    }

    public void Follow()
    {
        if (ToneOf(Paper) is not { } tone) return;

        Write(SceneObject.Get<Text>(), tone.Text, tone, Soft);
        SceneObject.Find<IColorsText>()?.OnPaperChanged();
    }
}

/// <summary>A component that gives the text of its object a colour of its own, which must suit the paper under it.</summary>
public interface IColorsText
{
    /// <summary>Called when the text has got the plain colour for its new paper.</summary>
    void OnPaperChanged();
}
