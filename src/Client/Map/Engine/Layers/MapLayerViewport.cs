namespace Skeln.Map;

/// <summary>
/// Detects when the camera has moved so far that a layer must show other objects. Nothing needs to change while the view is inside the
/// outer rectangle and contains the inner one.
/// </summary>
public sealed class MapLayerViewport
{
    readonly Vector2 offset, minSize, maxSize;

    /// <param name="offset">
    /// How far the outer rectangle extends beyond the view, and how far the inner one is inside it. After the first change, only half of
    /// this is used.
    /// </param>
    /// <param name="minSize">The minimum size of both rectangles, from the first change on.</param>
    /// <param name="maxSize">The maximum size of both rectangles, from the first change on.</param>
    public MapLayerViewport(Rect viewport, Vector2 offset, Vector2 minSize, Vector2 maxSize)
    {
        this.offset = offset;
        this.minSize = minSize;
        this.maxSize = maxSize;
        outerViewport = Rect.Between(viewport.Min - offset, viewport.Max + offset);
        innerViewport = Rect.Between(viewport.Min + offset, viewport.Max - offset);
        lastOuterViewport = outerViewport;
        lastInnerViewport = innerViewport;
    }

    public Rect outerViewport { get; private set; }
    public Rect innerViewport { get; private set; }

    /// <summary>The outer rectangle before the last change.</summary>
    public Rect lastOuterViewport { get; private set; }

    /// <summary>The inner rectangle before the last change.</summary>
    public Rect lastInnerViewport { get; private set; }

    /// <param name="passOutline">Whether the view has left the outer rectangle.</param>
    /// <returns>Whether the rectangles have changed.</returns>
    public bool Update(Rect newViewport, out bool passOutline)
    {
        passOutline = !Utils.FullContains(outerViewport, newViewport);
        if (!passOutline && Utils.FullContains(newViewport, innerViewport)) return false;

        lastOuterViewport = outerViewport;
        lastInnerViewport = innerViewport;
        outerViewport = Around(newViewport.Center, newViewport.Size + offset);
        innerViewport = Around(newViewport.Center, newViewport.Size - offset);
        return true;
    }

    Rect Around(Vector2 center, Vector2 size)
    {
        size = Vector2.Clamp(size, minSize, maxSize);
        return Rect.Between(center - size / 2, center + size / 2);
    }
}
