namespace Platform;

/// <summary>Calculates the sizes of nodes. Widths are determined first, then the heights for these widths.</summary>
static class Layout
{
    public static void MarkDirty(Component component) => (component.SceneObject?.Transform as RectTransform)?.MarkLayoutDirty();

    /// <summary>Sets a property that affects sizes.</summary>
    public static void Change<T>(Component component, ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) MarkDirty(component);
    }

    public static Vector4 PadOf(RectTransform node) => node.SceneObject.FindEnabled<LayoutGroup>()?.Pad ?? default;

    public static LayoutGroup? FlowOf(RectTransform node) =>
        node.SceneObject.FindEnabled<LayoutGroup>() is { Kind: not LayoutKind.Stack } group ? group : null;

    /// <summary>Whether a change inside the node can change its size, or that of a parent which measures it.</summary>
    public static bool FollowsContent(RectTransform node) =>
        ExplicitRule(node, Axis.X).Rule != Sizing.Fixed || ExplicitRule(node, Axis.Y).Rule != Sizing.Fixed;

    /// <summary>Sets the sizes of a node's children and, in a flow, their positions. The node's own size must be final.</summary>
    public static void Arrange(RectTransform node)
    {
        var group = FlowOf(node);
        foreach (var child in node.SceneObject.Children)
        {
            if (child is { Active: true, Transform: RectTransform below } && (group is null || below.Pinned))
                SizeAlone(below);
        }

        if (group is null) return;

        using var flow = new Flow(node, group);
        flow.Arrange(node.Size);
    }

    /// <summary>Sets the size of a node that isn't part of a flow.</summary>
    public static void SizeAlone(RectTransform node)
    {
        var parent = node.ParentRect;
        var room = parent is null ? node.Size : parent.Size - (node.Pinned ? default : PadOf(parent).Total);
        float width = LengthAlone(node, Axis.X, room.X, 0);
        node.Drive(new Vector2(width, LengthAlone(node, Axis.Y, room.Y, width)));
    }

    /// <summary>The sizing rule of an axis, with Auto resolved.</summary>
    public static Extent RuleOf(RectTransform node, int axis)
    {
        var rule = ExplicitRule(node, axis);
        if (rule.Rule != Sizing.Auto) return rule;

        foreach (var child in node.SceneObject.ChildSpan)
        {
            if (InContent(child) is { } below && RuleOf(below, axis).Rule == Sizing.Fill)
                return Extent.Fill();
        }

        return Extent.Fit;
    }

    /// <param name="width">The width for which the height is calculated.</param>
    public static float PreferredLengthOf(RectTransform node, int axis, float width)
    {
        float length = SpecifiedLength(node, axis, static size => size.PreferredSize);
        if (length < 0 && ExplicitRule(node, axis).Rule != Sizing.Fixed)
            length = axis == Axis.X ? node.ContentWidth : node.ContentHeight(width);
        if (length < 0) length = node.SizeDelta[axis];
        return Math.Max(length, Least(node, axis));
    }

    public static float Least(RectTransform node, int axis) => Math.Max(0, SpecifiedLength(node, axis, static size => size.MinSize));

    /// <summary>The node's weight when free space is distributed; 0 if it takes none.</summary>
    public static float Weight(RectTransform node, int axis)
    {
        float weight = SpecifiedLength(node, axis, static size => size.Flexible);
        if (weight >= 0) return weight;

        return RuleOf(node, axis).Rule == Sizing.Fill ? 1 : 0;
    }

    /// <summary>The child's rectangle if it takes part in its parent's layout, else null.</summary>
    public static RectTransform? InContent(SceneObject child) =>
        child is { Active: true, Transform: RectTransform { Pinned: false } node } ? node : null;

    /// <summary>
    /// The length of picture, text or children, whichever is largest. A picture with borders only counts if there are no children.
    /// </summary>
    public static float MeasureContent(RectTransform node, int axis, float width)
    {
        var padding = PadOf(node).Total;
        float children = MeasureChildren(node, axis, width - padding.X);
        var graphic = node.SceneObject.FindEnabled<Graphic>();
        bool isFrame = children >= 0 && graphic is Image { Picture.HasBorders: true };
        if (graphic is null || isFrame) return Math.Max(0, children) + padding[axis];

        float own = axis == Axis.X ? graphic.ContentWidth() : graphic.ContentHeight(width);
        return Math.Max(own, Math.Max(0, children) + padding[axis]);
    }

    /// <summary>The length that the children need; -1 if there are none.</summary>
    static float MeasureChildren(RectTransform node, int axis, float room)
    {
        if (FlowOf(node) is { } group)
        {
            using var flow = new Flow(node, group);
            if (flow.IsEmpty) return -1;

            return axis == Axis.X ? flow.PreferredWidth() : flow.PreferredHeight(room);
        }

        float largest = -1;
        foreach (var child in node.SceneObject.ChildSpan)
        {
            if (InContent(child) is not { } below) continue;

            float widthBelow = axis == Axis.X ? 0 : WidthInside(below, room);
            largest = Math.Max(largest, PreferredLengthOf(below, axis, widthBelow));
        }

        return largest;
    }

    static float WidthInside(RectTransform node, float room) => ExplicitRule(node, Axis.X) switch
    {
        { Rule: Sizing.Auto } => room,
        { Rule: Sizing.Fill } rule => room + rule.Value,
        _ => PreferredLengthOf(node, Axis.X, 0),
    };

    static float LengthAlone(RectTransform node, int axis, float room, float width)
    {
        if (ExplicitRule(node, axis).Rule == Sizing.Auto && !node.Pinned) return node.Size[axis];

        return RuleOf(node, axis) switch
        {
            { Rule: Sizing.Fit } => PreferredLengthOf(node, axis, width),
            { Rule: Sizing.Fill } rule when node.ParentRect is not null => room + rule.Value,
            _ => node.Size[axis],
        };
    }

    static Extent ExplicitRule(RectTransform node, int axis)
    {
        if (node.SceneObject.FindEnabled<SizeFitter>() is { } fitter && (axis == Axis.X ? fitter.Width : fitter.Height))
            return Extent.Fit;
        return axis == Axis.X ? node.WidthRule : node.HeightRule;
    }

    /// <summary>The length from the component with the highest priority among those that specify it; -1 if none does.</summary>
    static float SpecifiedLength(RectTransform node, int axis, Func<ILayoutSize, Vector2> getSize)
    {
        float length = -1;
        int priority = 0;
        foreach (var component in node.SceneObject.Components)
        {
            if (component is not ILayoutSize size || !component.Enabled || size.Priority < priority) continue;

            float specified = getSize(size)[axis];
            if (specified < 0) continue;

            length = size.Priority > priority ? specified : Math.Max(length, specified);
            priority = size.Priority;
        }

        return length;
    }
}
