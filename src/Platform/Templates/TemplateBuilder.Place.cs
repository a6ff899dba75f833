namespace Platform;

// Position, layout and touch of rectangles.
sealed partial class TemplateBuilder
{
    static readonly (string, TextAlign)[] Alignments =
    [
        ("top-left", TextAlign.TopLeft), ("top", TextAlign.Top), ("top-right", TextAlign.TopRight),
        ("left", TextAlign.Left), ("center", TextAlign.Center), ("right", TextAlign.Right),
        ("bottom-left", TextAlign.BottomLeft), ("bottom", TextAlign.Bottom), ("bottom-right", TextAlign.BottomRight),
    ];

    readonly HashSet<RectTransform> filling = [];

    /// <summary>Whether the node fills its parent, so that later siblings are on top of it.</summary>
    bool Fills(RectTransform rect) => filling.Contains(rect);

    void ReadRectangle(Draft node)
    {
        var target = node.Object;
        var attributes = node.Attributes;
        ReadPlace(node);
        ReadLayout(node);
        attributes.Use("touch", kind => MakeTouchable(target, kind));
        attributes.Use("alpha", text => target.GetOrAdd<CanvasGroup>().Alpha = Values.Number(text));
        attributes.Use("mask", kind => target.Add(Values.Choice(kind, ("box", typeof(BoxMask)), ("shape", typeof(ShapeMask)))));
    }

    void ReadPlace(Draft node)
    {
        var target = node.Object;
        var attributes = node.Attributes;
        var place = new Placement();
        attributes.Use("at", text => place = At(text));
        attributes.Use("size", text => place = WithSize(place, text));
        attributes.Use("pivot", text => place = place with { Pivot = Pivot(text) });

        // Particles, sprites, cameras and nodes with "pos" are centred by default, and aren't part of a layout.
        bool isCentredByDefault = node.Element.Tag is "particles" or "sprite" or "camera" || attributes.Take("pos") != null;
        if (isCentredByDefault && place is { At: null, Insets: null }) place = place with { At = TextAlign.Center };

        bool isInFlow = target.Parent?.Find<LayoutGroup>() is { Kind: not LayoutKind.Stack };
        bool isUnplaced = place is { At: null, Width: null };
        if (place.Insets != null || (isUnplaced && !isInFlow)) filling.Add(target.RectTransform);
        target.RectTransform.Place(place);
    }

    static Placement At(string text)
    {
        string[] words = Values.Words(text);
        string numbers = words.Length > 1 ? string.Join(' ', words[1..]) : "0";
        if (words is ["fill", ..]) return new() { Insets = Values.Sides(numbers) };

        var spot = ParseAlignment(words.FirstOrDefault(""));
        var offset = Values.Pair(numbers);
        if (words.Length == 2 && spot is TextAlign.Top or TextAlign.Bottom) offset.X = 0;
        if (words.Length == 2 && spot is TextAlign.Left or TextAlign.Right) offset.Y = 0;
        return new() { At = spot, Offset = offset };
    }

    static Placement WithSize(Placement place, string text)
    {
        if (Values.Words(text) is not { Length: 1 or 2 } sides)
            throw new TemplateException($"\"{text}\" should be a width and a height, or one value for both");
        return place with { Width = Values.Extent(sides[0]), Height = Values.Extent(sides[^1]) };
    }

    static TextAlign ParseAlignment(string word) => Values.Choice(word, Alignments);

    static Vector2 Pivot(string text) => text is [>= 'a' and <= 'z', ..] ? ParseAlignment(text).Point : Values.Pair(text);

    static void ReadLayout(Draft node)
    {
        var target = node.Object;
        var attributes = node.Attributes;
        if (target.Find<Text>() is { } label)
        {
            attributes.Use("pad", text => label.Pad = Values.Sides(text));
            attributes.Use("align", word => label.Align = ParseAlignment(word));
            return;
        }

        var layout = attributes.Take("layout");
        var pad = attributes.Take("pad");
        var gap = attributes.Take("gap");
        var align = attributes.Take("align");
        if ((layout ?? pad ?? gap ?? align) == null) return;

        var group = target.Add<LayoutGroup>();
        group.Kind = LayoutKind.Stack;
        attributes.Use("layout", text => SetKind(group, text));
        attributes.Use("pad", text => group.Pad = Values.Sides(text));
        attributes.Use("align", word => group.Align = ParseAlignment(word));
        attributes.Use("gap", text =>
        {
            if (text == "*")
                group.Spread = true;
            else
                group.Gap = Values.Pair(text);
        });
    }

    static void SetKind(LayoutGroup group, string text)
    {
        switch (Values.Words(text))
        {
            case ["rows"]:
                group.Kind = LayoutKind.Rows;
                break;
            case ["columns"]:
                group.Kind = LayoutKind.Columns;
                break;
            case ["grid", var count] when Values.Whole(count) is > 0 and var columns:
                group.Kind = LayoutKind.Grid;
                group.Columns = columns;
                break;
            default:
                throw new TemplateException($"\"{text}\" should be rows, columns, or grid with a number of columns");
        }
    }

    void MakeTouchable(SceneObject node, string kind)
    {
        string[]? claims = Values.Choice<string[]?>(
            kind, ("press", ["touch", "press"]), ("plain", ["touch"]), ("block", []), ("no", null));
        if (claims == null)
        {
            node.Find<Control>()?.Touchable = false;
            node.Find<ScrollArea>()?.Touchable = false;
            node.Find<Graphic>()?.Touchable = false;
            return;
        }

        (node.Find<Graphic>() ?? node.Add<HitArea>()).Touchable = true;
        foreach (string word in claims) AddTaggedComponents(node, word);
    }
}
