namespace G4;

/// <summary>A marquee: the item runs to the left and comes back in from the right.</summary>
public sealed class AutoScroll : Component
{
    /// <summary>In units a second.</summary>
    public float speed = 8;

    /// <summary>The item comes back when so little of it is left, and begins as far beyond the right rim. In units.</summary>
    public float tolerance = 10;

    public RectTransform? scrollItem, viewport;

    public void Reset() => scrollItem.Alive?.AnchoredPosition = Vector2.Zero;

    protected override void OnUpdate()
    {
        if (scrollItem == null || scrollItem.Size.X == 0) return;

        bool gone = scrollItem.AnchoredPosition.X + scrollItem.Size.X < tolerance;
        float width = (viewport.Alive ?? RectTransform).Size.X;
        scrollItem.AnchoredPosition = gone
            ? new(width + tolerance, 0)
            : scrollItem.AnchoredPosition - new Vector2(speed * Clock.Delta, 0);
    }
}
