namespace Platform;

// How the layout sizes the rectangle, and when that has to be done again.
public sealed partial class RectTransform
{
    // Components may answer a new size with another change; that must not go on for ever.
    const int MostPasses = 4;

    Extent widthRule, heightRule;
    bool pinned;

    /// <summary>Whether the children have to be laid out again.</summary>
    bool needsArranging = true;

    /// <summary>Whether children have to be laid out again, here or anywhere below.</summary>
    bool dirtyBelow = true;

    /// <summary>What was measured last; null once the content has changed.</summary>
    float? contentWidth;
    (float ForWidth, float Height)? contentHeight;

    /// <summary>How the layout sizes this axis; by default it leaves it alone.</summary>
    public Extent WidthRule { get => widthRule; set => SetRule(ref widthRule, value); }

    /// <inheritdoc cref="WidthRule"/>
    public Extent HeightRule { get => heightRule; set => SetRule(ref heightRule, value); }

    /// <summary>Measured from the parent's rim: outside its padding and the flow of its layout, and no part of its content.</summary>
    public bool Pinned
    {
        get => pinned;
        set
        {
            if (Changes.Apply(ref pinned, value)) MarkParentDirty();
        }
    }

    internal float ContentWidth => contentWidth ??= Layout.MeasureContent(this, Axis.X, 0);

    /// <summary>All sizes in the subtree are right when it returns, in a hidden one too.</summary>
    public void LayoutNow()
    {
        SceneObject.FindAbove<Canvas>()?.Root.FitToScreen();
        ForgetSizes();

        bool isInFlow = !pinned && SceneObject.Active && ParentRect is { } parent && Layout.FlowOf(parent) is not null;
        if (isInFlow)
            Layout.Arrange(ParentRect!);
        else
            Layout.SizeAlone(this);
        UpdateLayout();
    }

    /// <summary>Has the layout done again. A component calls it when its <see cref="ILayoutSize"/> has changed.</summary>
    public void MarkLayoutDirty()
    {
        for (var step = this; step is not null; step = step.ParentRect)
        {
            step.contentWidth = null;
            step.contentHeight = null;
            step.needsArranging = true;
            if (!ReferenceEquals(step, this) && !Layout.FollowsContent(step)) break;
        }

        MarkForArranging();
    }

    internal float ContentHeight(float width)
    {
        if (contentHeight?.ForWidth != width)
            contentHeight = (width, Layout.MeasureContent(this, Axis.Y, width));
        return contentHeight.Value.Height;
    }

    internal void UpdateLayout()
    {
        for (int pass = 0; pass < MostPasses && dirtyBelow; pass++) ArrangeDirty();
    }

    /// <summary>Sets the size for the layout. Unlike <see cref="Size"/> it keeps the rules.</summary>
    internal void Drive(Vector2 size)
    {
        if (size == rect.Size) return;

        sizeDelta = size - AnchorSpan;
        Refresh();
    }

    /// <summary>Puts a child of a flow at a distance, right and down, from the parent's top-left corner.</summary>
    internal void Drive(Vector2 corner, Vector2 size)
    {
        anchorMin = Vector2.UnitY;
        anchorMax = Vector2.UnitY;
        sizeDelta = size;
        anchoredPosition = new Vector2(corner.X, -corner.Y - size.Y) + size * pivot;
        Refresh();
    }

    void ArrangeDirty()
    {
        if (needsArranging)
        {
            needsArranging = false;
            Layout.Arrange(this);
        }

        foreach (var child in SceneObject.Children)
        {
            if (child is { Active: true, Transform: RectTransform { dirtyBelow: true } below })
                below.ArrangeDirty();
        }

        dirtyBelow = needsArranging;
        foreach (var child in SceneObject.ChildSpan)
            dirtyBelow |= child is { Active: true, Transform: RectTransform { dirtyBelow: true } };
    }

    void MarkForArranging()
    {
        needsArranging = true;
        Pointing.IsStale = true;
        for (var step = this; step is not null; step = step.ParentRect)
        {
            step.dirtyBelow = true;
            step.NeedsRedraw = true;
        }
    }

    void ForgetSizes()
    {
        contentWidth = null;
        contentHeight = null;
        needsArranging = true;
        dirtyBelow = true;
        foreach (var child in SceneObject.ChildSpan)
            if (child is { Active: true, Transform: RectTransform below }) below.ForgetSizes();
    }

    void SetRule(ref Extent rule, Extent value)
    {
        if (Changes.Apply(ref rule, value)) MarkParentDirty();
    }

    void MarkParentDirty() => (ParentRect ?? this).MarkLayoutDirty();
}
