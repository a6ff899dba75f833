namespace UI;

/// <summary>A joystick: the content can be moved from the centre by up to the joystick's width, and springs back.</summary>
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
