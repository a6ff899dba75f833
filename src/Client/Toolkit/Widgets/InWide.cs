namespace UI;

/// <summary>
/// Another place or size for this node in a wide screen, another way to line up its children, or none at all. What isn't written stays as
/// it is; code must leave the rest alone.
/// </summary>
public sealed class InWide : Component
{
    /// <summary>The point of the parent's rim, as in a template's <c>at</c>.</summary>
    public TextAlign? At;

    /// <summary>Inwards from the edges that <see cref="At"/> names.</summary>
    public Vector2 Offset;

    /// <summary>Fills the parent but for left, top, right and bottom.</summary>
    public Vector4? Fill;

    public float? Width, Height;

    /// <summary>Instead of 1. Nothing else may scale the node.</summary>
    public float? Scale;

    public LayoutKind? Layout;
    public TextAlign? Align;
    public Vector2? Gap;

    /// <summary>A red dot turns slate, so that the few that stay red are seen among all that a wide screen shows at once.</summary>
    public bool Calm;

    /// <summary>Can't be seen in a wide screen, or only there.</summary>
    public bool Hidden, Only;

    /// <summary>Those of a dot with a star; one with a number is itself the paper.</summary>
    static readonly string[] dotParts = ["", "BG", "BG1"];

    [Cloned] Place? narrowPlace;
    [Cloned] Order? narrowOrder;
    [Cloned] bool isWide;

    bool Moves => At != null || Fill != null || Width != null || Height != null;
    bool LinesUp => Layout != null || Align != null || Gap != null;

    protected override void OnEnable() => Fit();

    protected override void OnReshape() => Fit();

    void Fit()
    {
        if (Hidden || Only) Transform.LocalScale = Screen.IsWide == Only ? Vector3.One : Vector3.Zero;
        if (Scale is { } scale) Transform.LocalScale = Screen.IsWide ? new(scale) : Vector3.One;
        if (isWide == Screen.IsWide) return;

        isWide = Screen.IsWide;
        if (Moves) Move();
        if (LinesUp) LineUp(SceneObject.Get<LayoutGroup>());
        if (Calm) Recolor(isWide ? "slate" : "red");
    }

    void Move()
    {
        var rect = RectTransform;
        if (!isWide)
        {
            narrowPlace!.Value.Take(rect);
            return;
        }

        narrowPlace = Place.Of(rect);
        if (At == null && Fill == null)
        {
            rect.SizeDelta = new(Width ?? rect.SizeDelta.X, Height ?? rect.SizeDelta.Y);
            return;
        }

        var width = Width ?? (rect.WidthRule.Rule == Sizing.Fixed ? rect.Size.X : rect.WidthRule);
        var height = Height ?? (rect.HeightRule.Rule == Sizing.Fixed ? rect.Size.Y : rect.HeightRule);
        rect.Place(new() { At = At, Offset = Offset, Insets = Fill, Width = width, Height = height });
    }

    void LineUp(LayoutGroup group)
    {
        if (isWide) narrowOrder = new(group.Kind, group.Align, group.Gap);
        var (kind, align, gap) = narrowOrder!.Value;
        (group.Kind, group.Align, group.Gap) = isWide ? (Layout ?? kind, Align ?? align, Gap ?? gap) : (kind, align, gap);
    }

    void Recolor(string color)
    {
        foreach (string part in dotParts)
            if (SceneObject.FindChild(part)?.Find<Image>() is { } image) Theme.Recolor(image, color);
    }

    readonly record struct Order(LayoutKind Kind, TextAlign? Align, Vector2 Gap);

    readonly record struct Place(
        Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Size, Vector2 Position, Extent Width, Extent Height, bool IsPinned)
    {
        public static Place Of(RectTransform rect) => new(
            rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition,
            rect.WidthRule, rect.HeightRule, rect.Pinned);

        public void Take(RectTransform rect)
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (AnchorMin, AnchorMax, Pivot);
            (rect.SizeDelta, rect.AnchoredPosition) = (Size, Position);

            // A size that is set ends the rules.
            (rect.WidthRule, rect.HeightRule, rect.Pinned) = (Width, Height, IsPinned);
        }
    }
}
