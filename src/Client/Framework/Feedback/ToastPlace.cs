namespace UI;

/// <summary>
/// Finds where a toast lies over nothing that one reads or clicks. Places are middles, from the middle of the screen, and
/// all lengths are units.
/// </summary>
static class ToastPlace
{
    /// <summary>A toast rather goes that far up or down than to the side. Beyond that, the nearest free place is the best.</summary>
    const float Near = 320;

    const float Step = 20;
    const float Margin = 16;
    const float Rim = 24;

    /// <summary>In width and height. What is larger and takes touches is the paper of a window.</summary>
    const float LargestButton = 240;

    static readonly List<SceneObject> hits = [];

    /// <summary>
    /// What the player looks at with all its pictures, even where a window has darkened it: his purse, into which all prizes fly, and what
    /// a fight has brought.
    /// </summary>
    public static HashSet<SceneObject> KeptClear { get; } = [];

    /// <summary>What windows hang from, those too that lie over all others.</summary>
    static IEnumerable<SceneObject> Hosts =>
        PopupManager.I.Hosts.Append(UIMgr.UIRoot.Alive).Append(UIMgr.UIRoot2.Alive).OfType<SceneObject>();

    /// <summary>The middle of the screen, in pixels.</summary>
    static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    static float UnitsPerPixel => Screen.Units.Y / Screen.Height;

    /// <summary>The first free place, beginning with the usual one. Where all are taken, it's the one that covers least.</summary>
    public static Vector2 Find(Vector2 usual, Vector2 size)
    {
        var inked = Inked().ToList();
        if (!inked.Exists(thing => Covered(usual, size, [thing.Area]) > 0 && IsInSight(thing.Graphic, thing.Area)))
            return usual;

        List<Rect> taken = [.. inked.Where(thing => IsInSight(thing.Graphic, thing.Area)).Select(thing => thing.Area)];
        return Places(usual, size).MinBy(place => Covered(place, size, taken));
    }

    /// <summary>The area of what would lie under a text whose middle is there, or too near to it.</summary>
    public static float Covered(Vector2 place, Vector2 size, IReadOnlyList<Rect> taken)
    {
        float sum = 0;
        var half = size / 2 + new Vector2(Margin);
        foreach (var thing in taken)
        {
            var common = Vector2.Min(place + half, thing.Max) - Vector2.Max(place - half, thing.Min);
            if (common.X > 0 && common.Y > 0) sum += common.X * common.Y;
        }

        return sum;
    }

    static IEnumerable<Vector2> Places(Vector2 usual, Vector2 size)
    {
        var most = (Screen.Units - size) / 2 - new Vector2(Rim);
        var heights = new List<Vector2>();
        for (float away = 0; away < Screen.Units.Y; away += Step)
        {
            foreach (float y in new[] { usual.Y + away, usual.Y - away })
                if (Math.Abs(y) <= most.Y) heights.Add(usual with { Y = y });
        }

        var beside = new List<Vector2>();
        for (float away = Step; Screen.IsWide && away <= most.X; away += Step)
        {
            foreach (float x in new[] { usual.X + away, usual.X - away })
                if (Math.Abs(x) <= most.X) beside.Add(usual with { X = x });
        }

        var farther = heights.Where(place => !IsNear(place)).Concat(beside).OrderBy(place => Vector2.Distance(place, usual));
        return [.. heights.Where(IsNear), .. farther];

        bool IsNear(Vector2 place) => Math.Abs(place.Y - usual.Y) <= Near;
    }

    /// <summary>Lists words, small buttons and banners, and where they stand. Another window may lie over them.</summary>
    static IEnumerable<(Graphic Graphic, Rect Area)> Inked()
    {
        var toasts = WndMgr.GetProxy<UIFloatTips>()?.sceneObject;
        foreach (var graphic in Hosts.SelectMany(host => host.AllBelow<Graphic>()))
        {
            if (graphic.Enabled && InkOf(graphic) is { } ink && WindowOf(graphic.SceneObject) != toasts)
                yield return (graphic, OnScreen(graphic, ink));
        }

        // Half a toast beside a banner would still lie under its end.
        foreach (var banner in WndMgr.GetShowUIs().Where(IsBanner))
        {
            foreach (var paper in banner.sceneObject.Alive?.AllBelow<Image>() ?? [])
                yield return (paper, OnScreen(paper, paper.RectTransform.Rect));
        }
    }

    static bool IsBanner(UIBase window) => window is not UIFloatTips && window.Traits.HasFlag(WindowTraits.StaysUp)
        && window.SortingOrder >= ESortingOrder.FloatTips;

    /// <summary>The part of its rectangle that must stay free; null when it needn't.</summary>
    static Rect? InkOf(Graphic graphic)
    {
        if (graphic.Alive is Text text) return InkOfWords(text);

        var whole = graphic.RectTransform.Rect;
        bool isButton = graphic.Touchable && Math.Max(whole.Width, whole.Height) <= LargestButton;
        return isButton || IsKeptClear(graphic) ? whole : null;
    }

    static Rect? InkOfWords(Text text)
    {
        if (text.Value == "" || text.Layout.Characters.Length == 0) return null;

        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var letter in text.Layout.Characters)
            (min, max) = (Vector2.Min(min, letter.Box.Min), Vector2.Max(max, letter.Box.Max));
        return Rect.Between(min, max);
    }

    static Rect OnScreen(Graphic graphic, Rect part)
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

    static bool IsKeptClear(Graphic graphic) => KeptClear.Any(node => node.Holds(graphic.SceneObject));

    /// <summary>Whether nothing of another window lies there over it, not even the dusk behind one.</summary>
    static bool IsInSight(Graphic graphic, Rect area)
    {
        var pixel = area.Center / UnitsPerPixel + Middle;
        if (!Screen.SafeArea.Contains(pixel)) return false;
        if (IsKeptClear(graphic)) return true;

        // Banners lie over all windows, and let every touch through.
        var window = WindowOf(graphic.SceneObject);
        if (window.Parent == UIMgr.UIRoot2) return true;

        UIInput.Hits(pixel, hits);
        return hits is not [var top, ..] || WindowOf(top) == window;
    }

    static SceneObject WindowOf(SceneObject node)
    {
        while (node.Parent is { } parent && !Hosts.Contains(parent)) node = parent;
        return node;
    }
}
