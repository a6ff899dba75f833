namespace UI;

/// <summary>
/// Finds a place for a toast where it covers no text and no buttons. A place is the centre of the toast, relative to the middle of the
/// screen. All lengths are in units.
/// </summary>
static class ToastPlacement
{
    /// <summary>Up to this distance, a toast moves up or down rather than sideways. Farther away, the nearest free place wins.</summary>
    const float Near = 320;

    const float Step = 20;
    const float Margin = 16;
    const float Rim = 24;

    /// <summary>Maximum width and height of a touch area that must not be covered. Larger ones may be the background of a window.</summary>
    const float MaxButtonSize = 240;

    static readonly List<SceneObject> hits = [];

    /// <summary>Nodes that toasts must not cover at all, pictures included, even if a window has darkened them.</summary>
    public static HashSet<SceneObject> AlwaysClear { get; } = [];

    /// <summary>Parent nodes of all windows, including those on top of everything.</summary>
    static IEnumerable<SceneObject> Hosts =>
        PopupManager.I.Hosts.Append(UIMgr.UIRoot.Alive).Append(UIMgr.UIRoot2.Alive).OfType<SceneObject>();

    /// <summary>The middle of the screen, in pixels.</summary>
    static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    static float UnitsPerPixel => Screen.Units.Y / Screen.Height;

    /// <summary>
    /// Returns the first free place, starting with the usual one. If there is none, returns the place that covers the least.
    /// </summary>
    public static Vector2 Find(Vector2 usual, Vector2 size)
    {
        var inked = GetOccupiedAreas().ToList();
        if (!inked.Exists(item => GetCoveredArea(usual, size, [item.Area]) > 0 && IsVisible(item.Graphic, item.Area)))
            return usual;

        List<Rect> occupied = [.. inked.Where(item => IsVisible(item.Graphic, item.Area)).Select(thing => thing.Area)];
        return Places(usual, size).MinBy(place => GetCoveredArea(place, size, occupied));
    }

    /// <summary>Returns how much of the taken areas a text centred on <paramref name="place"/> would cover, margin included.</summary>
    public static float GetCoveredArea(Vector2 place, Vector2 size, IReadOnlyList<Rect> occupied)
    {
        float sum = 0;
        var half = size / 2 + new Vector2(Margin);
        foreach (var area in occupied)
        {
            var common = Vector2.Min(place + half, area.Max) - Vector2.Max(place - half, area.Min);
            if (common.X > 0 && common.Y > 0) sum += common.X * common.Y;
        }

        return sum;
    }

    static IEnumerable<Vector2> Places(Vector2 usual, Vector2 size)
    {
        var maxOffset = (Screen.Units - size) / 2 - new Vector2(Rim);
        var heights = new List<Vector2>();
        for (float away = 0; away < Screen.Units.Y; away += Step)
        {
            foreach (float y in new[] { usual.Y + away, usual.Y - away })
                if (Math.Abs(y) <= maxOffset.Y) heights.Add(usual with { Y = y });
        }

        var beside = new List<Vector2>();
        for (float away = Step; Screen.IsWide && away <= maxOffset.X; away += Step)
        {
            foreach (float x in new[] { usual.X + away, usual.X - away })
                if (Math.Abs(x) <= maxOffset.X) beside.Add(usual with { X = x });
        }

        var farther = heights.Where(place => !IsNear(place)).Concat(beside).OrderBy(place => Vector2.Distance(place, usual));
        return [.. heights.Where(IsNear), .. farther];

        bool IsNear(Vector2 place) => Math.Abs(place.Y - usual.Y) <= Near;
    }

    /// <summary>Lists everything that toasts must not cover, with its area, even if another window covers it.</summary>
    static IEnumerable<(Graphic Graphic, Rect Area)> GetOccupiedAreas()
    {
        var toasts = WndMgr.GetProxy<UIFloatTips>()?.sceneObject;
        foreach (var graphic in Hosts.SelectMany(host => host.AllBelow<Graphic>()))
        {
            if (graphic.Enabled && OccupiedAreaOf(graphic) is { } ink && WindowOf(graphic.SceneObject) != toasts)
                yield return (graphic, ToScreenRect(graphic, ink));
        }

        // Keep clear of the whole banner. Otherwise, a toast beside its text could still end up half under it.
        foreach (var banner in WndMgr.GetShowUIs().Where(IsBanner))
        {
            foreach (var paper in banner.sceneObject.Alive?.AllBelow<Image>() ?? [])
                yield return (paper, ToScreenRect(paper, paper.RectTransform.Rect));
        }
    }

    static bool IsBanner(UIBase window) => window is not UIFloatTips && window.Traits.HasFlag(WindowTraits.StaysUp)
        && window.SortingOrder >= ESortingOrder.FloatTips;

    /// <summary>Returns the part of the graphic that toasts must not cover; null if there is none.</summary>
    static Rect? OccupiedAreaOf(Graphic graphic)
    {
        if (graphic.Alive is Text text) return TextBoundsOf(text);

        var rect = graphic.RectTransform.Rect;
        bool isButton = graphic.Touchable && Math.Max(rect.Width, rect.Height) <= MaxButtonSize;
        return isButton || IsAlwaysClear(graphic) ? rect : null;
    }

    static Rect? TextBoundsOf(Text text)
    {
        if (text.Value == "" || text.Layout.Characters.Length == 0) return null;

        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var letter in text.Layout.Characters)
            (min, max) = (Vector2.Min(min, letter.Box.Min), Vector2.Max(max, letter.Box.Max));
        return Rect.Between(min, max);
    }

    static Rect ToScreenRect(Graphic graphic, Rect part)
    {
        var camera = graphic.SceneObject.FindAbove<Canvas>()?.EventCamera;
        var (one, other) = (Place(part.Min), Place(part.Max));
        return Rect.Between(Vector2.Min(one, other), Vector2.Max(one, other));

        Vector2 Place(Vector2 point)
        {
            var world = graphic.RectTransform.ToWorld(new(point, 0));
            return ((camera.Alive?.WorldToScreen(world) ?? world).XY - Middle) * UnitsPerPixel;
        }
    }

    static bool IsAlwaysClear(Graphic graphic) => AlwaysClear.Any(node => node.Contains(graphic.SceneObject));

    /// <summary>
    /// Whether the middle of the area is on the screen and, unless it is always kept clear, not covered by another window or the dark
    /// overlay behind it.
    /// </summary>
    static bool IsVisible(Graphic graphic, Rect area)
    {
        var pixel = area.Center / UnitsPerPixel + Middle;
        if (!Screen.SafeArea.Contains(pixel)) return false;
        if (IsAlwaysClear(graphic)) return true;

        // A hit test doesn't find most banners, which are on top of all windows but ignore touches.
        var window = WindowOf(graphic.SceneObject);
        if (window.Parent == UIMgr.UIRoot2) return true;

        UIInput.FindHits(pixel, hits);
        return hits is not [var top, ..] || WindowOf(top) == window;
    }

    static SceneObject WindowOf(SceneObject node)
    {
        while (node.Parent is { } parent && !Hosts.Contains(parent)) node = parent;
        return node;
    }
}
