namespace Skeln.UI;

/// <summary>Makes the input field on the same node grow with its text: in height if it allows several lines, otherwise in width.</summary>
public sealed class SkelnInputFieldScaler : Component, ILayoutSize
{
    public int fontSize = 50;

    /// <summary>If false, the field is a single line that gets wider.</summary>
    public bool fixedWidth = true;

    /// <summary>Whether the field never gets narrower than it was initially.</summary>
    public bool keepInitWidthSize = true;

    public int priority = 1;

    InputField? inputField;
    ScrollArea? scroll;
    Vector2 originalSize;
    float inset;

    /// <summary>Inside a scroll area, the field is at least as high as the area.</summary>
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

            float minWidth = keepInitWidthSize ? originalSize.X : 0;
            float width = fixedWidth ? originalSize.X : Math.Max(needed.X + inset, minWidth);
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
        field.IsMultiline = fixedWidth;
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

        // Keep the last line visible.
        scroll.Alive?.Normalized = Vector2.Zero;
    }
}
