namespace UI;

/// <summary>A joystick: the content goes no farther than its own width from the middle, and springs back.</summary>
public sealed class ScrollCircle : ScrollArea
{
    public ScrollCircle()
    {
        Horizontal = true;
        Unbounded = true;
        Inertia = false;
    }

    public override void OnDrag(PointerData data)
    {
        base.OnDrag(data);
        float radius = RectTransform.Size.X;
        if (Content.AnchoredPosition.Length() > radius)
            Content.AnchoredPosition = Content.AnchoredPosition.Unit * radius;
    }

    public override void OnEndDrag(PointerData data)
    {
        base.OnEndDrag(data);
        Content.AnchoredPosition = Vector2.Zero;
    }
}
