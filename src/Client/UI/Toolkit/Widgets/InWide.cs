namespace UI;

/// <summary>
/// On the root of a window that fills the screen: while the screen is wide, all <see cref="InWide"/> below hold, else what the template says.
/// </summary>
public sealed class WideScreen : Component
{
    /// <summary>Width to height. From then on what stands at the rims has room in the bars above and below.</summary>
    const float FromShape = 1.25f;

    static readonly Action nobody = static () => { };

    bool? isArranged;

    /// <summary>All has been moved.</summary>
    public event Action Changed = nobody;

    public static bool IsWide => Screen.Width >= FromShape * Screen.Height;

    protected override void OnEnable() => Arrange();

    protected override void OnResize() => Arrange();

    void Arrange()
    {
        if (isArranged == IsWide || (isArranged == null && !IsWide)) return;

        isArranged = IsWide;
        foreach (var change in SceneObject.AllBelow<InWide>(inactive: true)) change.Hold(IsWide);
        Changed();
    }
}

/// <summary>Another place for this node in a wide screen, or another way to line up its children. What isn't written stays.</summary>
public sealed class InWide : Component
{
    /// <summary>The point of the parent's rim, as in a template's <c>at</c>.</summary>
    public TextAlign? At;

    /// <summary>Inwards from the edges that <see cref="At"/> names.</summary>
    public Vector2 Offset;

    /// <summary>Fills the parent but for left, top, right and bottom.</summary>
    public Vector4? Fill;

    public float? Width, Height, Scale;
    public LayoutKind? Layout;
    public TextAlign? Align;
    public Vector2? Gap;

    /// <summary>A red dot turns slate, so that the few that stay red are seen among all that a wide screen shows at once.</summary>
    public bool Calm;

    /// <summary>Those of a dot with a star; one with a number is itself the paper.</summary>
    static readonly string[] dotParts = ["", "BG", "BG1"];

    /// <summary>What brings back the template's word, in the order in which it was overruled.</summary>
    readonly List<Action> undo = [];

    public void Hold(bool isWide)
    {
        foreach (var step in undo) step();
        undo.Clear();
        if (!isWide) return;

        Move();
        if (Scale is { } scale) Transform.LocalScale = new(scale, scale, 1);
        if ((Layout ?? Align ?? (object?)Gap) != null) LineUp(SceneObject.Get<LayoutGroup>());
        if (Calm) Recolor();
    }

    void Move()
    {
        var rect = RectTransform;
        var (min, max, pivot, place, size) = (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.AnchoredPosition, rect.SizeDelta);
        var (widthRule, heightRule, pinned, scale) = (rect.WidthRule, rect.HeightRule, rect.Pinned, Transform.LocalScale);
        undo.Add(() =>
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (min, max, pivot);
            (rect.SizeDelta, rect.AnchoredPosition) = (size, place);
            (rect.WidthRule, rect.HeightRule, rect.Pinned) = (widthRule, heightRule, pinned);
            Transform.LocalScale = scale;
        });

        if (Width is { } across) rect.SizeDelta = rect.SizeDelta with { X = across };
        if (Height is { } up) rect.SizeDelta = rect.SizeDelta with { Y = up };
        if (At == null && Fill == null) return;

        Extent width = rect.WidthRule.Rule == Sizing.Fixed ? rect.SizeDelta.X : rect.WidthRule;
        Extent height = rect.HeightRule.Rule == Sizing.Fixed ? rect.SizeDelta.Y : rect.HeightRule;
        rect.Place(new() { At = At, Offset = Offset, Insets = Fill, Width = width, Height = height });
    }

    void LineUp(LayoutGroup group)
    {
        var (kind, align, gap) = (group.Kind, group.Align, group.Gap);
        undo.Add(() => (group.Kind, group.Align, group.Gap) = (kind, align, gap));
        (group.Kind, group.Align, group.Gap) = (Layout ?? kind, Align ?? align, Gap ?? gap);
    }

    void Recolor()
    {
        foreach (string part in dotParts)
        {
            if (SceneObject.FindChild(part)?.Find<Image>() is not { } image) continue;

            undo.Add(() => Theme.Recolor(image, "red"));
            Theme.Recolor(image, "slate");
        }
    }
}
