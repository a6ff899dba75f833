namespace Skeln.Map;

/// <summary>
/// Keeps a layer from stirring at each small move of the camera: as long as the view lies within the outer rectangle and holds the inner
/// one, what is shown may stay.
/// </summary>
public sealed class MapLayerViewport
{
    readonly Vector2 offset, minSize, maxSize;

    /// <param name="offset">The margin around the view, and within it.</param>
    /// <param name="minSize">No rectangle becomes smaller, and none larger than the one after it.</param>
    public MapLayerViewport(Rect viewport, Vector2 offset, Vector2 minSize, Vector2 maxSize)
    {
        this.offset = offset;
        this.minSize = minSize;
        this.maxSize = maxSize;
        outerViewport = lastOuterViewport = Rect.Between(viewport.Min - offset, viewport.Max + offset);
        innerViewport = lastInnerViewport = Rect.Between(viewport.Min + offset, viewport.Max - offset);
    }

    public Rect outerViewport { get; private set; }
    public Rect innerViewport { get; private set; }

    /// <summary>Before the last change.</summary>
    public Rect lastOuterViewport { get; private set; }

    /// <inheritdoc cref="lastOuterViewport"/>
    public Rect lastInnerViewport { get; private set; }

    /// <param name="passOutline">The view has left the outer rectangle.</param>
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
