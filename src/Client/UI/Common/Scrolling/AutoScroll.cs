namespace G4;

/// <summary>A marquee: the item moves to the left and re-enters from the right.</summary>
public sealed class AutoScroll : Component
{
    /// <summary>In units per second.</summary>
    public float speed = 8;

    /// <summary>In units. When only this much of the item is left, it restarts at the same distance beyond the right edge.</summary>
    public float tolerance = 10;

    public RectTransform? scrollItem, viewport;

    public void Reset() => scrollItem.Alive?.AnchoredPosition = Vector2.Zero;

    protected override void OnUpdate()
    {
        if (scrollItem == null || scrollItem.Size.X == 0) return;

        bool isOutOfView = scrollItem.AnchoredPosition.X + scrollItem.Size.X < tolerance;
        float width = (viewport.Alive ?? RectTransform).Size.X;
        scrollItem.AnchoredPosition = isOutOfView
            ? new(width + tolerance, 0)
            : scrollItem.AnchoredPosition - new Vector2(speed * Clock.Delta, 0);
    }
}
