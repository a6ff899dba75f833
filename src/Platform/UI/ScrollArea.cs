using System.Numerics;

namespace Platform;

public class ScrollBar : DragControl
{
    public float Value { get; set; }
    public float Share { get; set; }
}

/// <summary>May share its object with other drag handlers: all get the event.</summary>
public class ScrollArea : Component, IDragHandler, IScrollHandler
{
    public virtual bool TakesDrag => true;
    public RectTransform Content { get; set; } = null!;
    public RectTransform? Viewport { get; set; }
    public ScrollBar? HorizontalBar { get; set; }
    public ScrollBar? VerticalBar { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; }
    public bool Elastic { get; set; }
    public bool Inertia { get; set; }
    public Vector2 Velocity { get; set; }
    public Vector2 Normalized { get; set; }
    public Action<Vector2>? Changed { get; set; }
    /// <summary>Normalized: (0, 1) = top left. Refresh: after code moved the content in the middle of a drag.</summary>
    public void Stop() { }
    public void Refresh() { }
    public virtual void OnBeginDrag(PointerData data) { }
    public virtual void OnDrag(PointerData data) { }
    public virtual void OnEndDrag(PointerData data) { }
    public virtual void OnScroll(PointerData data) { }
}
