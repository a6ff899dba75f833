namespace UI;

/// <summary>
/// While there is room, gives its node another place or size, lines up the children in another way, or hides it. What isn't written stays
/// as it is; code must leave the rest alone.
/// </summary>
public abstract class RoomFitter : Component
{
    /// <summary>The point of the parent's rim, as in a template's <c>at</c>.</summary>
    public TextAlign? At;

    /// <summary>The way inwards from the edges that <see cref="At"/> names.</summary>
    public Vector2 Offset;

    /// <summary>Fills the parent but for left, top, right and bottom.</summary>
    public Vector4? Fill;

    /// <summary>Stands in the row of its parent, out of which <c>at</c> has taken it.</summary>
    public bool Flows;

    /// <summary>Written as in a template's <c>size</c>.</summary>
    public Extent? Width, Height;

    /// <summary>Takes the place of the template's scale. Nothing else may scale the node.</summary>
    public float? Scale;

    public LayoutKind? Layout;
    public TextAlign? Align;
    public Vector2? Gap;
    public Vector4? Pad;

    /// <summary>
    /// A scaled text reaches so near to its parent's right rim, from an <see cref="Offset"/> at its left one: <see cref="Width"/> wouldn't
    /// know of the scale.
    /// </summary>
    public float? Leaves;

    /// <summary>How many columns a grid has there.</summary>
    public int? Columns;

    /// <summary>A red dot turns slate, so that the few that stay red are seen among all that a wide screen shows at once.</summary>
    public bool Calm;

    /// <summary>Can't be seen while there is room.</summary>
    public bool Hidden;

    /// <summary>Can be seen only while there is room.</summary>
    public bool Only;

    /// <summary>Where a red dot has its paper: one with a number is itself the paper, one with a star has it in these parts.</summary>
    static readonly string[] dotParts = ["", "BG", "BG1"];

    [Cloned] bool isApplied;

    /// <summary>What the node is like without room, to be given back.</summary>
    [Cloned] Vector3 usualScale;
    [Cloned] Place? usualPlace;
    [Cloned] Order? usualOrder;

    protected abstract bool HasRoom { get; }

    bool Moves => Flows || At != null || Fill != null || Width != null || Height != null;
    bool LinesUp => Layout != null || Align != null || Gap != null || Pad != null || Columns != null;

    /// <summary>Changes the node, or gives it back, as there is room now.</summary>
    public void Fit()
    {
        bool hasRoom = HasRoom;
        if (Hidden || Only)
        {
            bool isSeen = hasRoom ? Only : !Only;
            Transform.LocalScale = isSeen ? Vector3.One : Vector3.Zero;
        }

        if (hasRoom && !isApplied) Apply();
        if (!hasRoom && isApplied) TakeBack();
        if (!hasRoom) return;

        if (Scale is { } scale) Transform.LocalScale = new(scale);
        if (Leaves is { } free) Reach(free);
    }

    protected override void OnEnable() => Fit();

    /// <summary>Code may have hung the template into its page since it was enabled.</summary>
    protected override void OnStart() => Fit();

    protected override void OnReshape() => Fit();

    protected virtual void TakeBack()
    {
        isApplied = false;
        if (Scale != null) Transform.LocalScale = usualScale;
        if (Moves) usualPlace!.Value.ApplyTo(RectTransform);
        if (LinesUp) usualOrder!.Value.ApplyTo(SceneObject.Get<LayoutGroup>());
        if (Calm) Recolor("red");
    }

    void Apply()
    {
        isApplied = true;
        usualScale = Transform.LocalScale;
        if (Moves) Move();
        if (LinesUp) LineUp(SceneObject.Get<LayoutGroup>());
        if (Calm) Recolor("slate");
    }

    void Reach(float free)
    {
        var parent = SceneObject.Parent!.RectTransform;
        parent.LayoutNow();
        RectTransform.Size = RectTransform.Size with { X = (parent.Size.X - Offset.X - free) / (Scale ?? 1) };
    }

    void Move()
    {
        usualPlace = Place.Of(RectTransform);
        if (At == null && Fill == null && !Flows)
            Resize(RectTransform);
        else
            PlaceAnew(RectTransform);
    }

    void Resize(RectTransform rect)
    {
        rect.SizeDelta = new(LengthOr(Width, rect.SizeDelta.X), LengthOr(Height, rect.SizeDelta.Y));
        if (Width is { Rule: not Sizing.Fixed } wide) rect.WidthRule = wide;
        if (Height is { Rule: not Sizing.Fixed } high) rect.HeightRule = high;
    }

    void PlaceAnew(RectTransform rect)
    {
        var width = Width ?? (rect.WidthRule.Rule == Sizing.Fixed ? rect.Size.X : rect.WidthRule);
        var height = Height ?? (rect.HeightRule.Rule == Sizing.Fixed ? rect.Size.Y : rect.HeightRule);

        // A pivot that doesn't follow from the template's "at" is there for a clip or for code.
        bool hasOwnPivot = rect.Pinned && rect.AnchorMin == rect.AnchorMax && rect.Pivot != rect.AnchorMin;
        rect.Place(new()
        {
            At = At, Offset = Offset, Insets = Fill, Width = width, Height = height, Pivot = hasOwnPivot ? rect.Pivot : null,
        });
    }

    static float LengthOr(Extent? written, float usual) => written is { Rule: Sizing.Fixed } length ? length.Value : usual;

    void LineUp(LayoutGroup group)
    {
        usualOrder = Order.Of(group);
        group.Kind = Layout ?? group.Kind;
        group.Align = Align ?? group.Align;
        group.Gap = Gap ?? group.Gap;
        group.Pad = Pad ?? group.Pad;
        group.Columns = Columns ?? group.Columns;
    }

    void Recolor(string color)
    {
        foreach (string part in dotParts)
            if (SceneObject.FindChild(part)?.Find<Image>() is { } image) Theme.Recolor(image, color);
    }

    readonly record struct Order(LayoutKind Kind, TextAlign? Align, Vector2 Gap, Vector4 Pad, int Columns)
    {
        public static Order Of(LayoutGroup group) => new(group.Kind, group.Align, group.Gap, group.Pad, group.Columns);

        public void ApplyTo(LayoutGroup group)
        {
            group.Kind = Kind;
            group.Align = Align;
            group.Gap = Gap;
            group.Pad = Pad;
            group.Columns = Columns;
        }
    }

    readonly record struct Place(
        Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Size, Vector2 Position, Extent Width, Extent Height, bool IsPinned)
    {
        public static Place Of(RectTransform rect) => new(
            rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition,
            rect.WidthRule, rect.HeightRule, rect.Pinned);

        public void ApplyTo(RectTransform rect)
        {
            rect.AnchorMin = AnchorMin;
            rect.AnchorMax = AnchorMax;
            rect.Pivot = Pivot;
            rect.SizeDelta = Size;
            rect.AnchoredPosition = Position;

            // A size that is set ends the rules.
            rect.WidthRule = Width;
            rect.HeightRule = Height;
            rect.Pinned = IsPinned;
        }
    }
}
