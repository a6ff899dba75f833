namespace Platform;

/// <summary>Shows a string. Measuring never draws, so sizes are right at once.</summary>
public class Text : Graphic
{
    /// <summary>The font size from which on Chinese signs can be read as easily as letters.</summary>
    const int EasyToRead = 32;

    TextLayout? layout;
    (Typesetter Setter, Rect Room) layoutKey;

    /// <summary>Layout and drawing read it through this property; a class that overrides it calls MarkDirty when it changes.</summary>
    public virtual string Value { get; set => Restyle(ref field, value ?? ""); } = "";

    public Font Font { get => field ?? Font.Default; set => Restyle(ref field!, value); }
    public int FontSize { get; set => Restyle(ref field, value); } = 28;
    public TextAlign Align { get; set => Restyle(ref field, value); } = TextAlign.Center;

    /// <summary>1 = as the font has it.</summary>
    public float LineSpacing { get; set => Restyle(ref field, value); } = 1;

    /// <summary>Room between the rim and the letters: left, top, right, bottom.</summary>
    public Vector4 Pad { get; set => Restyle(ref field, value); }

    public bool Wrap { get; set => Restyle(ref field, value); }

    /// <summary>Lines below the rectangle aren't drawn.</summary>
    public bool Truncate { get; set => Restyle(ref field, value); }

    /// <summary>Whether the letters shrink until the text fits, down to MinFit.</summary>
    public bool BestFit { get; set => Restyle(ref field, value); }

    /// <summary>The smallest share of FontSize that BestFit goes to.</summary>
    public float MinFit { get; set => Restyle(ref field, value); } = .6f;

    /// <summary>Reads &lt;color&gt;, &lt;size&gt;, &lt;b&gt;, &lt;i&gt;, and &lt;quad size=40 width=1/&gt; for an empty box.</summary>
    public bool Tags { get; set => Restyle(ref field, value); } = true;

    /// <summary>Whether the letters are as large as beside Chinese signs, as in a line of a longer text that has some elsewhere.</summary>
    public bool AmongSigns { get; set => Restyle(ref field, value); }

    /// <summary>The width that the text takes when nothing limits it.</summary>
    public float PreferredWidth => MathF.Ceiling(SetterFor(Value).Measure(0).X) + Pad.Total.X;

    /// <summary>The height that the text takes at its present width.</summary>
    public float PreferredHeight => ContentHeight(RectTransform.Size.X);

    /// <summary>The text as it is shown now, in the space of its own rectangle.</summary>
    public TextLayout Layout
    {
        get
        {
            var setter = SetterFor(Value);
            var room = RectTransform.Rect.Inside(Pad);
            if (layout == null || layoutKey != (setter, room))
            {
                layout = Typeset(setter, room);
                layoutKey = (setter, room);
            }

            return layout;
        }
    }

    /// <summary>The input field that shows its value here.</summary>
    internal InputField? Editor { get; set; }

    internal override bool NeedsExactPixels => true;

    /// <summary>Keeps what looks like a tag from being one, in names and all else that players write.</summary>
    public static string Plain(string words) => Markup.Plain(words);

    /// <summary>Whether a line may end between these two characters.</summary>
    public static bool MayBreak(char before, char after) => Typesetter.MayBreak(before, after);

    /// <summary>Whether another string in the style of this text would have Chinese signs.</summary>
    public bool HasSigns(string value) => ShapedText.Of(value, Font, Tags).HasSigns;

    /// <summary>Another string in the style of this text, in a room around its own pivot; 0 = no limit.</summary>
    public TextLayout Measure(string value, Vector2 room)
    {
        var min = -RectTransform.Pivot * room;
        return Typeset(SetterFor(value), new Rect(min.X, min.Y, room.X, room.Y));
    }

    internal override float ContentWidth() => PreferredWidth;

    internal override float ContentHeight(float width) =>
        MathF.Ceiling(SetterFor(Value).Measure(width - Pad.Total.X).Y) + Pad.Total.Y;

    protected override void Build(QuadMesh mesh)
    {
        if (Editor != null)
            Editor.Draw(mesh);
        else
            Layout.Draw(mesh, this, RectTransform.Rect.Min);
    }

    /// <summary>What is drawn in place of a sign. Null leaves it to the font, as most are.</summary>
    protected internal virtual Picture? PictureOf(char sign) => null;

    Typesetter SetterFor(string value)
    {
        var text = ShapedText.Of(value ?? "", Font, Tags);
        int size = (AmongSigns || text.HasSigns) && Editor == null ? SizeOfSigns : FontSize;
        return new(text, Math.Max(1, size), LineSpacing, Wrap);
    }

    /// <summary>
    /// A Chinese sign has as many strokes as an English word, and is too small where letters are small. It also takes less room than the
    /// word, so it may be larger.
    /// </summary>
    int SizeOfSigns => FontSize < EasyToRead ? (FontSize + EasyToRead + 1) / 2 : FontSize;

    TextLayout Typeset(Typesetter setter, Rect room) =>
        new(BestFit ? setter.FittedInto(room.Size, MinFit) : setter, room, RectTransform.Pivot, Align, Truncate);

    void Restyle<T>(ref T property, T value)
    {
        if (Change(ref property, value, layout: true)) layout = null;
    }
}

public enum TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }
