namespace Platform;

// How the layout determines the size of the rectangle, and when it must be updated.
public sealed partial class RectTransform
{
    // Limits the number of passes, as components may respond to a new size with yet another change.
    const int MaxPasses = 4;

    Extent widthRule, heightRule;
    bool pinned;

    /// <summary>Whether the children must be arranged again.</summary>
    bool needsArranging = true;

    /// <summary>Whether children must be arranged again, either here or anywhere below.</summary>
    bool hasDirtyChildren = true;

    /// <summary>The last measured width; null if the content has changed since.</summary>
    float? contentWidth;
    (float ForWidth, float Height)? contentHeight;

    /// <summary>How the layout determines the length of this axis. To set a length, use <see cref="Size"/> instead.</summary>
    public Extent WidthRule { get => widthRule; set => SetRule(ref widthRule, value); }

    /// <inheritdoc cref="WidthRule"/>
    public Extent HeightRule { get => heightRule; set => SetRule(ref heightRule, value); }

    /// <summary>Whether it is positioned relative to the parent's edges, outside the parent's padding, layout and content.</summary>
    public bool Pinned
    {
        get => pinned;
        set
        {
            if (Changes.Apply(ref pinned, value)) MarkParentDirty();
        }
    }

    internal float ContentWidth => contentWidth ??= Layout.MeasureContent(this, Axis.X, 0);

    /// <summary>Updates the layout immediately, even if this node is hidden. Hidden nodes below it are left out.</summary>
    public void LayoutNow()
    {
        SceneObject.FindAbove<Canvas>()?.Root.FitToScreen();
        ClearSizeCache();

        bool isInFlow = !pinned && SceneObject.Active && ParentRect is { } parent && Layout.FlowOf(parent) is not null;
        if (isInFlow)
            Layout.Arrange(ParentRect!);
        else
            Layout.SizeAlone(this);
        UpdateLayout();
    }

    /// <summary>Requests a new layout. A component must call this when its <see cref="ILayoutSize"/> has changed.</summary>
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
        for (int pass = 0; pass < MaxPasses && hasDirtyChildren; pass++) ArrangeDirty();
    }

    /// <summary>Sets the size on behalf of the layout. Unlike <see cref="Size"/>, this keeps the rules.</summary>
    internal void Drive(Vector2 size)
    {
        if (size == rect.Size) return;

        sizeDelta = size - AnchorSpan;
        Refresh();
    }

    /// <summary>Positions a child in a flow. The corner is measured right and down from the parent's top-left corner.</summary>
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
            if (child is { Active: true, Transform: RectTransform { hasDirtyChildren: true } below })
                below.ArrangeDirty();
        }

        hasDirtyChildren = needsArranging;
        foreach (var child in SceneObject.ChildSpan)
            hasDirtyChildren |= child is { Active: true, Transform: RectTransform { hasDirtyChildren: true } };
    }

    void MarkForArranging()
    {
        needsArranging = true;
        Pointing.IsStale = true;
        for (var step = this; step is not null; step = step.ParentRect)
        {
            step.hasDirtyChildren = true;
            step.NeedsRedraw = true;
        }
    }

    void ClearSizeCache()
    {
        contentWidth = null;
        contentHeight = null;
        needsArranging = true;
        hasDirtyChildren = true;
        foreach (var child in SceneObject.ChildSpan)
            if (child is { Active: true, Transform: RectTransform below }) below.ClearSizeCache();
    }

    void SetRule(ref Extent rule, Extent value)
    {
        if (Changes.Apply(ref rule, value)) MarkParentDirty();
    }

    void MarkParentDirty() => (ParentRect ?? this).MarkLayoutDirty();
}
