namespace Skeln.UI;

/// <summary>Lets the input field beside it grow with its text: downward in more lines, or sideways in one.</summary>
public sealed class SkelnInputFieldScaler : Component, ILayoutSize
{
    public int fontSize = 50;

    /// <summary>When off, the field is one line that grows wider.</summary>
    public bool fixedWidth = true;

    /// <summary>Keeps the field from getting narrower than it was at first.</summary>
    public bool keepInitWidthSize = true;

    public int priority = 1;

    InputField? inputField;
    ScrollArea? scroll;
    Vector2 originalSize;
    float inset;

    /// <summary>In a scroll area it is at least as high as that.</summary>
    public Vector2 MinSize => new(-1, scroll.Alive?.RectTransform.Size.Y ?? 0);

    /// <summary>One line higher than its text.</summary>
    public Vector2 PreferredSize
    {
        get
        {
            if (inputField == null) return -Vector2.One;

            var text = inputField.TextPart;
            float room = fixedWidth ? originalSize.X - inset : 0;
            var needed = text.Measure(inputField.Value, new(room, 0)).Size;
            float lineHeight = text.Measure(" ", default).Size.Y;

            float leastWidth = keepInitWidthSize ? originalSize.X : 0;
            float width = fixedWidth ? originalSize.X : Math.Max(needed.X + inset, leastWidth);
            return new(width, needed.Y + lineHeight);
        }
    }

    public Vector2 Flexible => -Vector2.One;

    public int Priority => priority;

    protected override void OnStart()
    {
        RectTransform.LayoutNow();
        var field = SceneObject.Get<InputField>();
        field.TextPart.FontSize = fontSize;
        field.Placeholder.Alive?.FontSize = fontSize;
        field.ManyLines = fixedWidth;
        field.Changed += _ => Fit();
        scroll = SceneObject.FindAbove<ScrollArea>();
        originalSize = RectTransform.Size;
        inset = originalSize.X - field.TextPart.RectTransform.Size.X;
        inputField = field;
        Fit();
    }

    void Fit()
    {
        RectTransform.Size = Vector2.Max(PreferredSize, MinSize);
        RectTransform.MarkLayoutDirty();

        // The newest line stays in view.
        scroll.Alive?.Normalized = Vector2.Zero;
    }
}
