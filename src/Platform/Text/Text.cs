namespace Platform;

/// <summary>Shows a string. Measuring doesn't require drawing, so sizes are correct immediately.</summary>
public class Text : Graphic
{
    /// <summary>From this font size on, Chinese characters are as easy to read as letters.</summary>
    const int ReadableCjkSize = 32;

    TextLayout? layout;
    (Typesetter Typesetter, Rect Room) layoutKey;

    /// <summary>Used for both layout and drawing. A subclass that overrides it must call MarkDirty when the value changes.</summary>
    public virtual string Value { get; set => Restyle(ref field, value ?? ""); } = "";

    public Font Font { get => field ?? Font.Default; set => Restyle(ref field!, value); }
    public int FontSize { get; set => Restyle(ref field, value); } = 28;
    public TextAlign Align { get; set => Restyle(ref field, value); } = TextAlign.Center;

    /// <summary>A factor; 1 for the font's own line spacing.</summary>
    public float LineSpacing { get; set => Restyle(ref field, value); } = 1;

    /// <summary>Padding around the text: left, top, right, bottom.</summary>
    public Vector4 Pad { get; set => Restyle(ref field, value); }

    public bool Wrap { get; set => Restyle(ref field, value); }

    /// <summary>Whether to omit lines that don't fit in the rectangle.</summary>
    public bool Truncate { get; set => Restyle(ref field, value); }

    /// <summary>Whether to reduce the font size until the text fits, but no further than <see cref="MinFit"/>.</summary>
    public bool BestFit { get; set => Restyle(ref field, value); }

    /// <summary>The smallest font size for BestFit, as a fraction of the full one.</summary>
    public float MinFit { get; set => Restyle(ref field, value); } = .6f;

    /// <summary>
    /// Whether to interpret &lt;color&gt;, &lt;size&gt;, &lt;b&gt;, &lt;i&gt;, and &lt;quad size=40 width=1/&gt; for an empty box.
    /// </summary>
    public bool Tags { get; set => Restyle(ref field, value); } = true;

    /// <summary>
    /// Whether to use the font size for texts with Chinese characters even without any. Set for a line of a longer text that contains some.
    /// </summary>
    public bool UsesCjkSize { get; set => Restyle(ref field, value); }

    /// <summary>The width of the text without any limit, including the padding.</summary>
    public float PreferredWidth => MathF.Ceiling(TypesetterFor(Value).Measure(0).X) + Pad.Total.X;

    /// <summary>The height of the text at its current width, including the padding.</summary>
    public float PreferredHeight => ContentHeight(RectTransform.Size.X);

    /// <summary>The current layout, in the space of its own rectangle.</summary>
    public TextLayout Layout
    {
        get
        {
            var setter = TypesetterFor(Value);
            var room = RectTransform.Rect.Shrink(Pad);
            if (layout == null || layoutKey != (setter, room))
            {
                layout = Typeset(setter, room);
                layoutKey = (setter, room);
            }

            return layout;
        }
    }

    /// <summary>The input field whose value is shown here.</summary>
    internal InputField? Editor { get; set; }

    internal override bool NeedsExactPixels => true;

    /// <summary>Prevents parts of a text from being interpreted as tags. For names and anything else written by players.</summary>
    public static string Plain(string text) => Markup.Plain(text);

    /// <summary>Whether a line may end between these two characters.</summary>
    public static bool CanBreak(char before, char after) => Typesetter.CanBreak(before, after);

    /// <summary>Whether the given string contains Chinese characters, apart from its tags.</summary>
    public bool HasCjk(string value) => ShapedText.Of(value, Font, Tags).HasCjk;

    /// <summary>
    /// Returns the layout of another string in the style of this text. The room is placed around the pivot; 0 for no limit.
    /// </summary>
    public TextLayout Measure(string value, Vector2 room)
    {
        var min = -RectTransform.Pivot * room;
        return Typeset(TypesetterFor(value), new Rect(min.X, min.Y, room.X, room.Y));
    }

    internal override float ContentWidth() => PreferredWidth;

    internal override float ContentHeight(float width) =>
        MathF.Ceiling(TypesetterFor(Value).Measure(width - Pad.Total.X).Y) + Pad.Total.Y;

    protected override void Build(QuadMesh mesh)
    {
        if (Editor != null)
            Editor.Draw(mesh);
        else
            Layout.Draw(mesh, this, RectTransform.Rect.Min);
    }

    /// <summary>Returns a picture to draw instead of a character, or null to use the font, as for most characters.</summary>
    protected internal virtual Picture? PictureOf(char sign) => null;

    Typesetter TypesetterFor(string value)
    {
        var text = ShapedText.Of(value ?? "", Font, Tags);
        int size = (UsesCjkSize || text.HasCjk) && Editor == null ? CjkFontSize : FontSize;
        return new(text, Math.Max(1, size), LineSpacing, Wrap);
    }

    /// <summary>
    /// Font size for texts with Chinese characters. A character has as many strokes as an English word, so it is hard to read at small
    /// sizes. It also takes up less space than the word, so there is room to enlarge it.
    /// </summary>
    int CjkFontSize => FontSize < ReadableCjkSize ? (FontSize + ReadableCjkSize + 1) / 2 : FontSize;

    TextLayout Typeset(Typesetter setter, Rect room) =>
        new(BestFit ? setter.FitInto(room.Size, MinFit) : setter, room, RectTransform.Pivot, Align, Truncate);

    void Restyle<T>(ref T property, T value)
    {
        if (Change(ref property, value, layout: true)) layout = null;
    }
}

public enum TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }
