namespace UI;

/// <summary>
/// While there is room, changes the place, look or visibility of its node, or the layout of the children. Only the given properties change,
/// and code must not change these itself.
/// </summary>
public abstract class RoomFitter : Component
{
    /// <summary>The point of the parent to which the node is attached, as in a template's <c>at</c>.</summary>
    public TextAlign? At;

    /// <summary>Distance from that point: inwards at an edge, otherwise to the right or up.</summary>
    public Vector2 Offset;

    /// <summary>Fills the parent except for these margins: left, top, right and bottom.</summary>
    public Vector4? Fill;

    /// <summary>Whether the node returns to the layout of its parent, from which the template's <c>at</c> has removed it.</summary>
    public bool Flows;

    /// <summary>Written as in a template's <c>size</c>.</summary>
    public Extent? Width, Height;

    /// <summary>Replaces the scale from the template. Nothing else may scale the node.</summary>
    public float? Scale;

    public LayoutKind? Layout;
    public TextAlign? Align;
    public Vector2? Gap;
    public Vector4? Pad;

    /// <summary>
    /// For a scaled text with an <see cref="Offset"/> from the parent's left edge: the distance to leave at the right edge.
    /// <see cref="Width"/> would ignore the scale.
    /// </summary>
    public float? Leaves;

    /// <summary>Number of columns of a grid.</summary>
    public int? Columns;

    /// <summary>
    /// Whether a red dot turns slate, so that the few that stay red stand out among everything that a wide screen shows at once.
    /// </summary>
    public bool Calm;

    /// <summary>Whether the node is invisible while there is room.</summary>
    public bool Hidden;

    /// <summary>Whether the node is only visible while there is room.</summary>
    public bool Only;

    /// <summary>Nodes that can be a red dot's background: the root of a <c>count-dot</c>, or these parts of a <c>red-dot</c>.</summary>
    static readonly string[] dotParts = ["", "BG", "BG1"];

    [Cloned] bool isApplied;

    /// <summary>The node's original state, which is restored when there is no room.</summary>
    [Cloned] Vector3 originalScale;
    [Cloned] Place? originalPlace;
    [Cloned] Order? originalOrder;

    protected abstract bool HasRoom { get; }

    bool Moves => Flows || At != null || Fill != null || Width != null || Height != null;
    bool ArrangesChildren => Layout != null || Align != null || Gap != null || Pad != null || Columns != null;

    /// <summary>Changes the node or restores it, depending on whether there is room.</summary>
    public void Fit()
    {
        bool hasRoom = HasRoom;
        if (Hidden || Only)
        {
            bool isSeen = hasRoom ? Only : !Only;
            Transform.LocalScale = isSeen ? Vector3.One : Vector3.Zero;
        }

        if (hasRoom && !isApplied) Apply();
        if (!hasRoom && isApplied) Revert();
        if (!hasRoom) return;

        if (Scale is { } scale) Transform.LocalScale = new(scale);
        if (Leaves is { } free) Reach(free);
    }

    protected override void OnEnable() => Fit();

    /// <summary>Code may have moved the node to another page since it was enabled.</summary>
    protected override void OnStart() => Fit();

    protected override void OnReshape() => Fit();

    protected virtual void Revert()
    {
        isApplied = false;
        if (Scale != null) Transform.LocalScale = originalScale;
        if (Moves) originalPlace!.Value.ApplyTo(RectTransform);
        if (ArrangesChildren) originalOrder!.Value.ApplyTo(SceneObject.Get<LayoutGroup>());
        if (Calm) Recolor("red");
    }

    void Apply()
    {
        isApplied = true;
        originalScale = Transform.LocalScale;
        if (Moves) Move();
        if (ArrangesChildren) LineUp(SceneObject.Get<LayoutGroup>());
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
        originalPlace = Place.Of(RectTransform);
        if (At == null && Fill == null && !Flows)
            Resize(RectTransform);
        else
            ApplyPlacement(RectTransform);
    }

    void Resize(RectTransform rect)
    {
        rect.SizeDelta = new(LengthOr(Width, rect.SizeDelta.X), LengthOr(Height, rect.SizeDelta.Y));
        if (Width is { Rule: not Sizing.Fixed } wide) rect.WidthRule = wide;
        if (Height is { Rule: not Sizing.Fixed } high) rect.HeightRule = high;
    }

    void ApplyPlacement(RectTransform rect)
    {
        var width = Width ?? (rect.WidthRule.Rule == Sizing.Fixed ? rect.Size.X : rect.WidthRule);
        var height = Height ?? (rect.HeightRule.Rule == Sizing.Fixed ? rect.Size.Y : rect.HeightRule);

        // A pivot that differs from the one implied by the template's "at" may be needed by a clip or by code.
        bool hasOwnPivot = rect.Pinned && rect.AnchorMin == rect.AnchorMax && rect.Pivot != rect.AnchorMin;
        rect.Place(new()
        {
            At = At, Offset = Offset, Insets = Fill, Width = width, Height = height, Pivot = hasOwnPivot ? rect.Pivot : null,
        });
    }

    static float LengthOr(Extent? written, float usual) => written is { Rule: Sizing.Fixed } length ? length.Value : usual;

    void LineUp(LayoutGroup group)
    {
        originalOrder = Order.Of(group);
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

            // Setting a size has removed the rules, so restore them.
            rect.WidthRule = Width;
            rect.HeightRule = Height;
            rect.Pinned = IsPinned;
        }
    }
}
