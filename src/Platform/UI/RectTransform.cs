namespace Platform;

/// <summary>A rectangle that hangs on anchors in its parent's. Anchors and pivot are shares, from the bottom-left corner.</summary>
public sealed partial class RectTransform : Transform
{
    static readonly Vector2 Middle = new(.5f);

    Vector2 anchorMin = Middle, anchorMax = Middle, pivot = Middle;
    Vector2 anchoredPosition;
    Vector2 sizeDelta = new(100);
    Rect rect = new(-50, -50, 100, 100);

    // A root canvas has the size and place of the screen, whatever its anchors say.
    (Vector2 Size, Vector3 Place)? screen;

    public Vector2 AnchorMin { get => anchorMin; set => Change(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Change(ref anchorMax, value); }
    public Vector2 Pivot { get => pivot; set => Change(ref pivot, value); }

    /// <summary>The way from the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Change(ref anchoredPosition, value); }

    /// <summary>How much larger than the room between the anchors. An axis that code changes is no longer sized by the layout.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            if (value.X != sizeDelta.X) WidthRule = default;
            if (value.Y != sizeDelta.Y) HeightRule = default;
            Change(ref sizeDelta, value);
        }
    }

    /// <summary>The way from the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin { get => anchoredPosition - sizeDelta * pivot; set => SetOffsets(value, OffsetMax); }

    /// <summary>The way from the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax { get => anchoredPosition + sizeDelta * (Vector2.One - pivot); set => SetOffsets(OffsetMin, value); }

    /// <summary>Setting it keeps the anchors.</summary>
    public Vector2 Size
    {
        get => rect.Size;
        set => SizeDelta = Vector2.ConditionalSelect(Vector2.Equals(value, rect.Size), sizeDelta, value - AnchorSpan);
    }

    /// <summary>In its own space, whose origin is the pivot.</summary>
    public Rect Rect => rect;

    public override Vector3 LocalPosition
    {
        get => base.LocalPosition;
        set
        {
            if (screen != null || value == base.LocalPosition) return;

            anchoredPosition = value.XY - AnchorPoint;
            base.LocalPosition = value;
        }
    }

    /// <summary>Drawn lighter with all that it holds: the mouse points at it.</summary>
    internal bool IsLit
    {
        get;
        set
        {
            if (Changes.Apply(ref field, value)) Redraw();
        }
    }

    internal RectTransform? ParentRect => SceneObject.Parent?.Transform as RectTransform;

    /// <summary>Something here or below looks different. Only root canvases ask, and they reset it.</summary>
    internal bool NeedsRedraw { get; set; }

    Rect Room => ParentRect?.rect ?? default;
    Vector2 AnchorSpan => Room.Size * (anchorMax - anchorMin);
    Vector2 AnchorPoint => Room.Min + Room.Size * (anchorMin + (anchorMax - anchorMin) * pivot);

    /// <summary>Bottom-left, top-left, top-right, bottom-right.</summary>
    public void WorldCorners(Span<Vector3> four)
    {
        four[0] = ToWorld(new(rect.Min, 0));
        four[1] = ToWorld(new(rect.X, rect.Max.Y, 0));
        four[2] = ToWorld(new(rect.Max, 0));
        four[3] = ToWorld(new(rect.Max.X, rect.Y, 0));
    }

    /// <summary>Camera null: overlay canvas. False when the camera looks past the rectangle's plane.</summary>
    public bool ScreenToLocal(Vector2 screenPoint, Camera? camera, out Vector2 local)
    {
        var ray = camera == null ? new Ray(new(screenPoint, Position.Z - 1), Vector3.UnitZ) : camera.RayAt(screenPoint);
        var normal = Forward;
        bool meets = ray.Meets(new Plane(normal, -Vector3.Dot(normal, Position)), out float distance);
        local = meets ? ToLocal(ray.At(distance)).XY : default;
        return meets;
    }

    /// <summary>This rectangle in the space of another. For one above it, that holds also while both are scaled to nothing.</summary>
    internal Rect RectIn(RectTransform other)
    {
        var matrix = Matrix4x4.Identity;
        for (var step = this; !ReferenceEquals(step, other); step = step.ParentRect)
        {
            if (step is null) return rect.Through(LocalToWorld * other.WorldToLocal);
            matrix *= step.LocalMatrix;
        }

        return rect.Through(matrix);
    }

    /// <summary>Lets go of the parent's size and of the layout's rules, and keeps the pivot where it is.</summary>
    internal void SetOwnSize(Vector2 size)
    {
        var anchor = anchorMin + (anchorMax - anchorMin) * pivot;
        anchorMin = anchor;
        anchorMax = anchor;
        sizeDelta = size;
        widthRule = default;
        heightRule = default;
        Refresh();
        MarkParentDirty();
    }

    /// <summary>Moves the anchors of one axis, as sliders and bars do with their parts.</summary>
    internal void Span(int axis, float from, float to)
    {
        ref var rule = ref axis == Axis.X ? ref widthRule : ref heightRule;
        if (rule.Rule == Sizing.Fill) rule = default;
        anchorMin[axis] = from;
        anchorMax[axis] = to;
        Refresh();
    }

    /// <summary>How far along an axis of this rectangle the pointer is: 0 at its start, 1 at its end.</summary>
    internal float? ShareAt(PointerData data, int axis) =>
        ScreenToLocal(data.Position, data.Camera, out var point) && Size[axis] > 0 ? (point - rect.Min)[axis] / Size[axis] : null;

    internal void CoverScreen(Vector2 size, Vector3 place)
    {
        if (Changes.Apply(ref screen, (size, place))) Refresh();
    }

    internal void LeaveScreen()
    {
        if (screen == null) return;

        screen = null;
        LocalScale = Vector3.One;
        LocalRotation = Quaternion.Identity;
        base.LocalPosition = Vector3.Zero;
        Refresh();
    }

    internal void Redraw()
    {
        if (!SceneObject.IsActiveInScene) return;

        Pointing.IsStale = true;
        for (var step = this; step is not null; step = step.ParentRect) step.NeedsRedraw = true;
    }

    internal override void OnMoved()
    {
        if (screen == null) Redraw();
    }

    // A canvas draws through rectangles only, so a plain object that code has put between two becomes one.
    internal override void OnParentChanged()
    {
        if (SceneObject.Parent is not { IsRect: false, Parent.IsRect: true } holder || SceneObject.Find<Canvas>() is not null)
            return;

        holder.BecomeRect();
        holder.RectTransform.Size = default;
    }

    internal override void OnChildrenChanged() => MarkLayoutDirty();

    internal override void OnComponentSwitched(Component component)
    {
        if (component is MeshEffect effect) effect.MarkDirty();
        if (component is Graphic or ILayoutSize or LayoutGroup or SizeFitter or Canvas or CanvasGroup or BoxMask or ShapeMask)
            MarkLayoutDirty();
    }

    internal override void Reparented(bool keepPlace, Vector3 worldPosition)
    {
        if (keepPlace && screen == null) sizeDelta = rect.Size - AnchorSpan;
        Refresh();
        base.Reparented(keepPlace, worldPosition);
        MarkLayoutDirty();
    }

    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        var other = (RectTransform)original;
        anchorMin = other.anchorMin;
        anchorMax = other.anchorMax;
        pivot = other.pivot;
        anchoredPosition = other.anchoredPosition;
        sizeDelta = other.sizeDelta;
        rect = other.rect;
        screen = other.screen;
        widthRule = other.widthRule;
        heightRule = other.heightRule;
        pinned = other.pinned;
    }

    void SetOffsets(Vector2 min, Vector2 max)
    {
        if (min == OffsetMin && max == OffsetMax) return;

        anchoredPosition = min + (max - min) * pivot;
        SizeDelta = max - min;
        Refresh();
    }

    void Change(ref Vector2 property, Vector2 value)
    {
        if (property == value) return;

        property = value;
        if (Refresh()) MarkParentDirty();
    }

    /// <summary>Works out place and size, here and below. True if the rectangle is another one.</summary>
    internal bool Refresh()
    {
        var size = screen?.Size ?? AnchorSpan + sizeDelta;
        var place = screen?.Place ?? new Vector3(AnchorPoint + anchoredPosition, base.LocalPosition.Z);
        var min = -size * (screen == null ? pivot : Middle);
        var old = rect;
        rect = new(min.X, min.Y, size.X, size.Y);
        base.LocalPosition = place;
        if (rect == old) return false;

        foreach (var child in SceneObject.Children) (child.Transform as RectTransform)?.Refresh();
        MarkForArranging();
        if (size != old.Size) SceneObject.NotifyResize();
        return true;
    }
}
