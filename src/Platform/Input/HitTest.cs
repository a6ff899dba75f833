using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Finds the nodes under a point of the screen, in the tree as it is now. What fills a window in the middle of a wide screen, such as a
/// page or what closes a popup behind it, is also met beside it.
/// </summary>
/// <param name="column">The middle of the screen when the point lies beside it.</param>
readonly struct HitTest(Vector2 point, Camera? camera, Rect? column, List<SceneObject> found, int most)
{
    static readonly List<(Canvas Canvas, float Depth, SortKey Key, int Arrival)> sorted = [];

    /// <summary>Adds the hits, top-most first, until the list has that many.</summary>
    public static void Run(Vector2 point, List<SceneObject> found, Canvas? only = null, int most = int.MaxValue)
    {
        // A filter may test hits itself, so each run keeps to its own stretch of the list.
        int first = sorted.Count;
        AddCanvases(only);
        CollectionsMarshal.AsSpan(sorted)[first..].Sort(static (a, b) =>
            (b.Depth, b.Key, b.Arrival).CompareTo((a.Depth, a.Key, a.Arrival)));
        for (int i = first, end = sorted.Count; i < end && found.Count < most; i++)
        {
            var canvas = sorted[i].Canvas;
            var column = canvas.Root.Column;
            bool isBeside = column is { } middle && (point.X < middle.X || point.X > middle.Max.X);
            new HitTest(point, canvas.EventCamera, isBeside ? column : null, found, most).Search(canvas.RectTransform);
        }

        sorted.RemoveRange(first, sorted.Count - first);
    }

    static void AddCanvases(Canvas? only)
    {
        for (int i = 0; i < Canvas.Running.Count; i++)
        {
            var canvas = Canvas.Running[i];
            var camera = canvas.EventCamera;
            bool isAsked = only is null ? canvas.SortsItself : canvas == only;
            if (isAsked && TakesTouches(canvas, camera))
                sorted.Add((canvas, camera?.Depth ?? float.MaxValue, ((IDrawable)canvas).SortKeyFor(camera), i));
        }
    }

    /// <summary>Whether the canvas is in sight, and no group above it lets touches pass.</summary>
    static bool TakesTouches(Canvas canvas, Camera? camera)
    {
        if (camera is { IsRunning: false } || !canvas.IsShown) return false;

        return canvas.SceneObject.Parent is not { } parent || CanvasGroup.LetTouch(parent);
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
        for (int i = children.Count - 1; i >= 0 && found.Count < most; i--)
        {
            if (children[i] is { Active: true, Transform: RectTransform child } && BelongsHere(child))
                Search(child);
        }

        if (touchable && (inside || FillsColumn(node)) && found.Count < most && PassesFilters(node.SceneObject))
            found.Add(node.SceneObject);
    }

    /// <summary>Whether the child shows, and isn't a canvas that is searched by itself.</summary>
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
