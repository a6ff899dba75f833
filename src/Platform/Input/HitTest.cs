using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Finds the nodes under a point of the screen in the current hierarchy. On a wide screen, nodes that fill the middle column of their
/// window also count as hit beside it, for instance a page, or the backdrop that closes a popup.
/// </summary>
/// <param name="column">The middle column of the window if the point is beside it; otherwise null.</param>
readonly struct HitTest(Vector2 point, Camera? camera, Rect? column, List<SceneObject> found, int maxHits)
{
    static readonly List<(Canvas Canvas, float Depth, SortKey Key, int Arrival)> sorted = [];

    /// <summary>Adds the nodes that are hit, top-most first, until the list contains <paramref name="maxHits"/>.</summary>
    public static void Run(Vector2 point, List<SceneObject> found, Canvas? only = null, int maxHits = int.MaxValue)
    {
        // Each run only uses its own part of the list, so that a filter can run another hit test.
        int first = sorted.Count;
        AddCanvases(only);
        CollectionsMarshal.AsSpan(sorted)[first..].Sort(static (a, b) =>
            (b.Depth, b.Key, b.Arrival).CompareTo((a.Depth, a.Key, a.Arrival)));
        for (int i = first, end = sorted.Count; i < end && found.Count < maxHits; i++)
        {
            var canvas = sorted[i].Canvas;
            var column = canvas.Root.Column;
            bool isBeside = column is { } middle && (point.X < middle.X || point.X > middle.Max.X);
            new HitTest(point, canvas.EventCamera, isBeside ? column : null, found, maxHits).Search(canvas.RectTransform);
        }

        sorted.RemoveRange(first, sorted.Count - first);
    }

    static void AddCanvases(Canvas? only)
    {
        for (int i = 0; i < Canvas.Running.Count; i++)
        {
            var canvas = Canvas.Running[i];
            var camera = canvas.EventCamera;
            bool isAsked = only is null ? canvas.HasOwnSorting : canvas == only;
            if (isAsked && AcceptsTouches(canvas, camera))
                sorted.Add((canvas, camera?.Depth ?? float.MaxValue, ((IDrawable)canvas).SortKeyFor(camera), i));
        }
    }

    /// <summary>Whether the canvas is visible and no group above it lets touches pass through.</summary>
    static bool AcceptsTouches(Canvas canvas, Camera? camera)
    {
        if (camera is { IsRunning: false } || !canvas.IsShown) return false;

        return canvas.SceneObject.Parent is not { } parent || CanvasGroup.AllowsTouch(parent);
    }

    void Search(RectTransform node)
    {
        bool touchable = false, masks = false;
        foreach (var component in node.SceneObject.Components)
        {
            if (!component.Enabled) continue;
            if (component is CanvasGroup { Touchable: false }) return;

            touchable |= component is Graphic { Touchable: true, Culled: false }
                or Control { Touchable: true } or ScrollArea { Touchable: true };
            masks |= component is BoxMask or ShapeMask;
        }

        bool inside = (touchable || masks) && Covers(node, point);
        if (masks && !inside) return;

        var children = node.SceneObject.Children;
        for (int i = children.Count - 1; i >= 0 && found.Count < maxHits; i--)
        {
            if (children[i] is { Active: true, Transform: RectTransform child } && BelongsHere(child))
                Search(child);
        }

        if (touchable && (inside || FillsColumn(node)) && found.Count < maxHits && PassesFilters(node.SceneObject))
            found.Add(node.SceneObject);
    }

    /// <summary>Whether the child is visible and isn't a canvas that is searched separately.</summary>
    static bool BelongsHere(RectTransform child)
    {
        if (child.LocalScale is { X: 0 } or { Y: 0 }) return false;

        var canvas = child.SceneObject.Find<Canvas>();
        return canvas is null || (canvas is { Enabled: true, OverrideSorting: false } && child.LocalScale.Z != 0);
    }

    bool Covers(RectTransform node, Vector2 place) => node.ScreenToLocal(place, camera, out var local) && node.Rect.Contains(local);

    bool FillsColumn(RectTransform node) =>
        column is { } middle && Covers(node, middle.Min + Vector2.One) && Covers(node, middle.Max - Vector2.One);

    bool PassesFilters(SceneObject node)
    {
        foreach (var component in node.Components)
        {
            if (component is IHitFilter filter && component.Enabled && !filter.IsHit(point, camera))
                return false;
        }

        return true;
    }
}
