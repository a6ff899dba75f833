namespace Testing;

/// <summary>What a player sees of a node: the part of the screen where it is visible, or the reason why it isn't.</summary>
sealed record Sight(SceneObject Node, Rect Area = default, string? Hidden = null)
{
    static readonly Vector2[] probes =
        [new(.5f, .5f), new(.5f, .2f), new(.5f, .8f), new(.2f, .5f), new(.8f, .5f), new(.06f, .06f), new(.94f, .94f)];

    /// <summary>Sorts nodes by the order in which their canvases are drawn. The last one has the greatest value.</summary>
    public (float Depth, SortKey Key, int Arrival) Height
    {
        get
        {
            if (Line.Select(step => step.Find<Canvas>()).FirstOrDefault(canvas => canvas is { HasOwnSorting: true }) is not { } canvas)
                return default;

            var camera = canvas.EventCamera;
            return (camera?.Depth ?? float.MaxValue, ((IDrawable)canvas).SortKeyFor(camera), Canvas.Running.ToList().IndexOf(canvas));
        }
    }

    /// <summary>The node and all of its parents.</summary>
    IEnumerable<SceneObject> Line
    {
        get
        {
            for (var step = Node; step is not null; step = step.Parent) yield return step;
        }
    }

    public static Sight Of(SceneObject node)
    {
        var sight = new Sight(node);
        if (sight.Line.Select(HidingReasonOf).FirstOrDefault(reason => reason != null) is { } reason) return sight with { Hidden = reason };
        if (!node.IsRect) return sight with { Area = PointOf(node) };
        if (node.FindAbove<Canvas>() is not { } canvas) return sight with { Hidden = "it is on no canvas" };
        if (!canvas.IsShown || canvas.EventCamera is { IsRunning: false }) return sight with { Hidden = "its canvas isn't drawn" };
        if (node.Find<Graphic>() is (not HitArea) and ({ Enabled: false } or { Culled: true } or { Tint.A: 0 }) && node.Children.Count == 0)
            return sight with { Hidden = "its graphic isn't drawn" };

        var area = ScreenAreaOf(node, canvas.EventCamera);
        if (!area.Overlaps(Screen.SafeArea)) return sight with { Hidden = "it is outside the screen" };

        area = area.Intersect(Screen.SafeArea);
        foreach (var step in sight.Line.TakeWhile(step => step.Find<Canvas>() is not { HasOwnSorting: true }).Skip(1))
        {
            if (step.FindEnabled<BoxMask>() is null && step.FindEnabled<ShapeMask>() is null) continue;

            var window = ScreenAreaOf(step, canvas.EventCamera);
            if (!area.Overlaps(window)) return sight with { Hidden = $"it is scrolled out of {step.Path}" };
            area = area.Intersect(window);
        }

        return sight with { Area = area };
    }

    /// <summary>Points spread over the whole area, starting with the middle.</summary>
    public IEnumerable<Vector2> Points => probes.Select(probe => Area.Min + Area.Size * probe);

    public Vector2? FindTouchPoint() => Points.Select(point => (Vector2?)point).FirstOrDefault(point => IsReachableAt(point!.Value));

    public string ReasonNotTouchable()
    {
        if (Line.FirstOrDefault(step => step.FindEnabled<CanvasGroup>() is { Touchable: false }) is { } locked)
            return $"{Node.Path} takes no touches: the group of {locked.Path} is locked.";

        List<SceneObject> hits = [];
        UIInput.FindHits(Area.Center, hits);
        return hits.Count > 0 && (!Node.IsRect || hits.Any(Takes))
            ? $"{Node.Path} is covered by {hits[0].Path}."
            : $"{Node.Path} takes no touches: nothing in it is touchable.";
    }

    // An object of the world can be touched wherever the interface doesn't cover it.
    bool IsReachableAt(Vector2 point) => UIInput.TopHit(point) is { } hit ? Takes(hit) : !Node.IsRect;

    /// <summary>Whether the hit object is the node, a part of it, or the button or list that contains it.</summary>
    bool Takes(SceneObject hit) => new Sight(hit).Line.Contains(Node)
        || Line.Contains(hit) && (hit.Find<IClickHandler>() != null || hit.Find<IDragHandler>() != null);

    static string? HidingReasonOf(SceneObject step) => step switch
    {
        { Active: false } => $"{step.Path} is switched off",
        { Transform.LocalScale: { X: 0 } or { Y: 0 } } => $"{step.Path} is scaled to nothing",
        _ when step.FindEnabled<CanvasGroup>() is { Alpha: 0 } => $"{step.Path} is faded out",
        _ => null,
    };

    static Rect PointOf(SceneObject node)
    {
        var point = Camera.Main?.WorldToScreen(node.Find<Collider>()?.Bounds.Center ?? node.Transform.Position) ?? default;
        return new(point.X, point.Y, 0, 0);
    }

    static Rect ScreenAreaOf(SceneObject node, Camera? camera)
    {
        var corners = new Vector3[4];
        node.RectTransform.WorldCorners(corners);
        var points = Array.ConvertAll(corners, corner => (camera?.WorldToScreen(corner) ?? corner).XY);
        return Rect.Between(points.Aggregate(Vector2.Min), points.Aggregate(Vector2.Max));
    }
}
