namespace UI;

/// <summary>Finds where a toast lies over nothing that one reads or clicks. Places are middles, in units from the middle of the screen.</summary>
static class ToastPlace
{
    /// <summary>In units. A toast rather goes that far up or down than to the side.</summary>
    const float Near = 320;

    const float Step = 20, Margin = 16, Rim = 24;

    /// <summary>In units, each way. What is larger and takes touches is paper.</summary>
    const float LargestButton = 200;

    static readonly List<SceneObject> hits = [];

    /// <summary>The first free place, beginning with the usual one. Where all are taken, it's the one that covers least.</summary>
    public static Vector2 Find(Vector2 usual, Vector2 size)
    {
        var taken = Taken().ToList();
        return Places(usual, size).MinBy(place => Covered(place, size, taken));
    }

    static IEnumerable<Vector2> Places(Vector2 usual, Vector2 size)
    {
        var most = (Screen.Units - size) / 2 - new Vector2(Rim);
        var heights = new List<Vector2>();
        for (float away = 0; away < Screen.Units.Y; away += Step)
            foreach (float y in new[] { usual.Y + away, usual.Y - away })
                if (Math.Abs(y) <= most.Y) heights.Add(usual with { Y = y });

        bool IsNear(Vector2 place) => Math.Abs(place.Y - usual.Y) <= Near;
        Vector2[] beside = Screen.IsWide ? [usual with { X = most.X }, usual with { X = -most.X }] : [];
        return [.. heights.Where(IsNear), .. beside, .. heights.Where(place => !IsNear(place))];
    }

    /// <summary>The area of what would lie under it.</summary>
    static float Covered(Vector2 place, Vector2 size, List<Rect> taken)
    {
        var half = size / 2 + new Vector2(Margin);
        return taken.Sum(area =>
        {
            var common = Vector2.Min(place + half, area.Max) - Vector2.Max(place - half, area.Min);
            return Math.Max(0, common.X) * Math.Max(0, common.Y);
        });
    }

    /// <summary>Where words and small buttons stand, in all windows that are in sight and not in the dusk behind another.</summary>
    static IEnumerable<Rect> Taken()
    {
        float unit = Screen.Units.Y / Screen.Height;
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        foreach (var host in PopupManager.I.Hosts.Append(UIMgr.UIRoot.Alive).OfType<SceneObject>())
            foreach (var graphic in host.AllBelow<Graphic>())
            {
                if (!graphic.Enabled || InkOf(graphic) is not { } ink) continue;

                var area = OnScreen(graphic, ink);
                if (IsInSight(graphic.SceneObject, area.Center))
                    yield return Rect.Between((area.Min - middle) * unit, (area.Max - middle) * unit);
            }
    }

    /// <summary>The part of the own rectangle that must stay free; null when it needn't.</summary>
    static Rect? InkOf(Graphic graphic)
    {
        if (graphic.Alive is not Text text)
        {
            var whole = graphic.RectTransform.Rect;
            return graphic.Touchable && Math.Max(whole.Width, whole.Height) <= LargestButton ? whole : null;
        }

        if (text.Value == "" || text.Layout.Characters.Length == 0) return null;

        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var letter in text.Layout.Characters)
            (min, max) = (Vector2.Min(min, letter.Box.Min), Vector2.Max(max, letter.Box.Max));
        return Rect.Between(min, max);
    }

    /// <summary>In pixels.</summary>
    static Rect OnScreen(Graphic graphic, Rect part)
    {
        var camera = graphic.SceneObject.FindAbove<Canvas>()?.EventCamera;
        var (one, other) = (Place(part.Min), Place(part.Max));
        return Rect.Between(Vector2.Min(one, other), Vector2.Max(one, other));

        Vector2 Place(Vector2 point)
        {
            var world = graphic.RectTransform.ToWorld(new(point, 0));
            return (camera.Alive?.WorldToScreen(world) ?? world).XY;
        }
    }

    /// <summary>Nothing of another window lies there over it.</summary>
    static bool IsInSight(SceneObject node, Vector2 place)
    {
        if (!Screen.SafeArea.Contains(place)) return false;

        UIInput.Hits(place, hits);
        return hits is not [var top, ..] || WindowOf(top) == WindowOf(node);
    }

    static SceneObject WindowOf(SceneObject node)
    {
        while (node.Parent is { } parent && parent != UIMgr.UIRoot && !PopupManager.I.Hosts.Contains(parent)) node = parent;
        return node;
    }
}
