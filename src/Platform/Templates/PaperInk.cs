namespace Platform;

/// <summary>Adapts a text's colour when <see cref="Theme.Recolor"/> or <see cref="Graphic.Grey"/> changes the paper below it.</summary>
sealed class PaperInk : Component
{
    const float SoftAlpha = .82f;

    public Image Paper { get; set; } = null!;
    public bool Soft { get; set; }

    public static Tone? ToneOf(Image? paper) => (paper?.Shown?.Drawing as PaperDrawing)?.Paper.Ground;

    /// <summary>
    /// Sets a text's colour. Light text that isn't soft gets a shadow: in the edge colour of its paper if that is made for light text,
    /// otherwise in ink.
    /// </summary>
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

/// <summary>A component that gives the text on its object its own colour, which must suit the paper below it.</summary>
public interface IColorsText
{
    /// <summary>Called after the text was set to the standard colour for its new paper.</summary>
    void OnPaperChanged();
}
