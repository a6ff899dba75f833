namespace Platform;

/// <summary>A rectangle attached to its parent by anchors. Anchors and pivot are fractions, from the bottom-left corner.</summary>
public sealed partial class RectTransform : Transform
{
    static readonly Vector2 Middle = new(.5f);

    Vector2 anchorMin = Middle, anchorMax = Middle, pivot = Middle;
    Vector2 anchoredPosition;
    Vector2 sizeDelta = new(100);
    Rect rect = new(-50, -50, 100, 100);

    // If set, used instead of the anchors; see CoverScreen.
    (Vector2 Size, Vector3 Place)? screen;

    public Vector2 AnchorMin { get => anchorMin; set => Change(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Change(ref anchorMax, value); }
    public Vector2 Pivot { get => pivot; set => Change(ref pivot, value); }

    /// <summary>Offset of the pivot from the anchors.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Change(ref anchoredPosition, value); }

    /// <summary>
    /// Size in addition to the distance between the anchors. Changing an axis resets its <see cref="WidthRule"/> or
    /// <see cref="HeightRule"/>.
    /// </summary>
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

    /// <summary>Offset of the lower left corner from the lower left anchor.</summary>
    public Vector2 OffsetMin { get => anchoredPosition - sizeDelta * pivot; set => SetOffsets(value, OffsetMax); }

    /// <summary>Offset of the upper right corner from the upper right anchor.</summary>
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

    /// <summary>Whether it is highlighted, with everything inside it except texts.</summary>
    internal bool IsLit
    {
        get;
        set
        {
            if (Changes.Apply(ref field, value)) Redraw();
        }
    }

    internal RectTransform? ParentRect => SceneObject.Parent?.Transform as RectTransform;

    /// <summary>Whether anything here or below looks different. Only read and reset by root canvases.</summary>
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

    /// <summary>
    /// Pass null as the camera for an overlay canvas. Returns false if the camera's ray misses the plane of the rectangle.
    /// </summary>
    public bool ScreenToLocal(Vector2 screenPoint, Camera? camera, out Vector2 local)
    {
        var ray = camera == null ? new Ray(new(screenPoint, Position.Z - 1), Vector3.UnitZ) : camera.RayAt(screenPoint);
        var normal = Forward;
        bool meets = ray.Intersects(new Plane(normal, -Vector3.Dot(normal, Position)), out float distance);
        local = meets ? ToLocal(ray.At(distance)).XY : default;
        return meets;
    }

    /// <summary>
    /// Returns this rectangle in the space of another. If that is above this one, the result is correct even with a scale of 0.
    /// </summary>
    internal Rect RectIn(RectTransform other)
    {
        var matrix = Matrix4x4.Identity;
        for (var step = this; !ReferenceEquals(step, other); step = step.ParentRect)
        {
            if (step is null) return rect.Transformed(LocalToWorld * other.WorldToLocal);
            matrix *= step.LocalMatrix;
        }

        return rect.Transformed(matrix);
    }

    /// <summary>Makes the size independent of the parent and the layout, and keeps the pivot in its place.</summary>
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

    /// <summary>Moves the anchors of one axis, for instance of the fill of a slider or bar.</summary>
    internal void SetAnchors(int axis, float from, float to)
    {
        ref var rule = ref axis == Axis.X ? ref widthRule : ref heightRule;
        if (rule.Rule == Sizing.Fill) rule = default;
        anchorMin[axis] = from;
        anchorMax[axis] = to;
        Refresh();
    }

    /// <summary>
    /// Position of the pointer along an axis of this rectangle, from 0 at its start to 1 at its end. Null if it can't be determined.
    /// </summary>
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

    // Canvases only draw below rectangles, so a plain object that code has inserted in between is converted to one.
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

    internal override void OnReparented(bool keepPlace, Vector3 worldPosition)
    {
        if (keepPlace && screen == null) sizeDelta = rect.Size - AnchorSpan;
        Refresh();
        base.OnReparented(keepPlace, worldPosition);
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

    /// <summary>Updates position and size, here and below. Returns true if the rectangle has changed.</summary>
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
