namespace Platform;

// Drawing the field, and finding the letter at a point.
public partial class InputField
{
    /// <summary>Width of a picture within the text, as a multiple of the font size.</summary>
    internal const float PictureWidth = 1.3f;

    /// <summary>How long the caret is visible, and then hidden, in seconds.</summary>
    const float BlinkInterval = .53f;

    const float CaretWidth = 3;

    /// <summary>A distance beyond the end of any line.</summary>
    const float FarAway = 1e5f;

    const char Dot = '•';

    /// <summary>Offset of the text that keeps the caret visible.</summary>
    Vector2 scroll;

    /// <summary>In the space of the text part.</summary>
    Rect caretRect;

    /// <summary>When the caret was last set. It is visible at first and blinks from then on.</summary>
    float blinkStart;

    bool caretShown;

    /// <summary>In screen pixels.</summary>
    internal Rect CaretOnScreen
    {
        get
        {
            if (TextPart == null) return default;

            var place = TextPart.RectTransform;
            var camera = SceneObject.FindAbove<Canvas>()?.EventCamera;
            var low = place.ToWorld(new(caretRect.Min, 0));
            var high = place.ToWorld(new(caretRect.Max, 0));
            if (camera != null)
            {
                low = camera.WorldToScreen(low);
                high = camera.WorldToScreen(high);
            }

            return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        }
    }

    /// <summary>The text including what is being composed.</summary>
    string Shown => composed == "" ? text : text.Insert(caret, composed);

    /// <summary>Whether the character stands for a picture, which is the case in the private use area.</summary>
    internal static bool IsPicture(char letter) => letter is >= '\uE000' and < '\uF900';

    /// <summary>Builds the text part: selection, letters and caret, cut to its rectangle.</summary>
    internal void Draw(QuadMesh mesh)
    {
        var layout = TextPart.Layout;
        var frame = TextPart.RectTransform.Rect;
        float pixel = 1 / TextPart.PixelScale;
        float caretWidth = Math.Max(1, MathF.Round(CaretWidth / pixel)) * pixel;
        var line = layout.CaretAt(IsFocused ? caret + composed.Length : 0) with { Width = caretWidth };
        scroll = Vector2.Round(ScrollToShow(line, frame.Shrink(TextPart.Pad), layout.Size) / pixel) * pixel;
        caretRect = line with { X = line.X + scroll.X, Y = line.Y + scroll.Y };

        DrawMarked(mesh, layout);
        layout.Draw(mesh, TextPart, frame.Min);
        DrawPictures(mesh, layout);
        if (caretShown) DrawCaret(mesh, line, frame.X, pixel);
        foreach (ref var vertex in mesh.Vertices) vertex.Position += scroll;

        // Don't crop a caret at the edge, or a single line that is taller than its frame.
        float above = IsMultiline ? 0 : line.Height;
        mesh.Crop(frame.Shrink(new(-caretWidth, -above, -caretWidth, -above)));
    }

    /// <summary>Draws the caret a whole number of pixels from the frame's left side.</summary>
    void DrawCaret(QuadMesh mesh, Rect place, float left, float pixel)
    {
        var (page, _, solid) = GlyphAtlas.Solid;
        float x = left + MathF.Round((place.X - left) / pixel) * pixel;
        mesh.Add(place with { X = x }, solid, TextPart.Color, page);
    }

    /// <summary>Shades the background of the selection, or of the text being composed.</summary>
    void DrawMarked(QuadMesh mesh, TextLayout layout)
    {
        int start = composed != "" ? caret : Selection.Start.Value;
        int end = composed != "" ? caret + composed.Length : Selection.End.Value;
        var (page, _, solid) = GlyphAtlas.Solid;
        foreach (var character in layout.Characters)
        {
            if (character.Index >= start && character.Index < end)
                mesh.Add(character.Box, solid, TextPart.Color with { A = .25f }, page);
        }
    }

    void DrawPictures(QuadMesh mesh, TextLayout layout)
    {
        if (PictureOf == null) return;

        foreach (var character in layout.Characters)
        {
            char letter = Shown[character.Index];
            if (IsPicture(letter) && PictureOf(letter) is { } picture)
                mesh.Add(character.Square, picture, Color.White, TextPart.PixelScale);
        }
    }

    internal override void OnAnimate()
    {
        bool shown = IsFocused && (Clock.RealTime - blinkStart) % (2 * BlinkInterval) < BlinkInterval;
        if (Changes.Apply(ref caretShown, shown)) TextPart.Alive?.MarkDirty();
    }

    void Show()
    {
        Placeholder.Alive?.Enabled = Shown == "";
        if (TextPart == null) return;

        TextPart.Editor = this;
        TextPart.Tags = false;
        TextPart.BestFit = false;
        TextPart.Truncate = false;
        TextPart.Wrap = IsMultiline;
        TextPart.Value = IsPassword ? new string(Dot, Shown.Length) : Shown;
        TextPart.MarkDirty();
    }

    Vector2 ScrollToShow(Rect line, Rect room, Vector2 size)
    {
        var beyond = Vector2.Max(Vector2.Zero, size + new Vector2(line.Width, 0) - room.Size);
        if (!IsMultiline) beyond.Y = 0;

        var point = TextPart.Align.Point;
        var showing = Vector2.Min(Vector2.Max(scroll, room.Min - line.Min), room.Max - line.Max);
        return Vector2.Clamp(showing, -beyond * (Vector2.One - point), beyond * point);
    }

    int IndexAt(PointerData data) => TextPart != null && TextPart.RectTransform.ScreenToLocal(data.Position, data.Camera, out var point)
        ? TextPart.Layout.CaretIndexAt(point - scroll)
        : caret;

    int IndexFromCaret(int lines, float across)
    {
        if (TextPart == null) return caret;

        var line = TextPart.Layout.CaretAt(caret);
        return TextPart.Layout.CaretIndexAt(line.Center + new Vector2(across, lines * line.Height * TextPart.LineSpacing));
    }
}
