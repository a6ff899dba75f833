namespace DeepUI;

// How much room each of the windows gets, and how they glide to their places.
public sealed partial class Columns
{
    const float GlideSeconds = .25f;

    /// <summary>The windows that stand out of the middle.</summary>
    readonly HashSet<WindowBase> moved = [];

    /// <summary>The list that is on its way, or at the left.</summary>
    WindowBase? gliding;

    /// <summary>The pair whose list has turned to a page with nothing to show beside it, and stays at the left.</summary>
    Pair? turned;

    /// <summary>0 with the list in the middle, 1 at the left.</summary>
    float way;

    /// <summary>The width of the right column, even while the list glides back from it to the middle.</summary>
    float rightWidth = Width;

    /// <summary><see cref="way"/> with a soft start and a soft end.</summary>
    float EasedWay => way * way * (3 - 2 * way);

    /// <summary>The room between the curtains.</summary>
    static float Stage => Math.Min(Theme.Number("page"), Screen.Units.X);

    /// <summary>The page in sight, if it has more to show than fits into one column.</summary>
    BasePopup? BroadPage
    {
        get
        {
            if (!Screen.IsWide) return null;

            var page = layers.Requests is [.., var top] ? ShownFor(top, layers) : null;
            if (beside == null && shown?.List is BasePopup list) page = list;

            bool isBroad = page != null && ColumnOf(page).Alive is { Broad: > Width };
            return isBroad ? page : null;
        }
    }

    static WindowBase? TabPage => Screen.IsWide && UIMgr.IsUIRootShown ? WndMgr.TabWindows.LastOrDefault() : null;

    static CanvasScaler? ColumnOf(WindowBase window) => window.sceneObject.Alive?.Find<CanvasScaler>();

    /// <summary>How much room a list and what stands beside it have together.</summary>
    static float RoomFor(WindowBase? list, bool isPage) => (isPage ? Stage : Screen.Units.X) - RimOf(list);

    static float RimOf(WindowBase? list) => list is SceneUI tab ? tab.LeftRim : 0;

    /// <summary>A broad page isn't folded for a detail: what has no room beside it lies over it, as a question does.</summary>
    bool LiesOver(Pair pair)
    {
        if (pair.List is not BasePopup || pair.Details is [] || ColumnOf(pair.List).Alive is not { Covered: false } list)
            return false;

        float room = RoomFor(pair.List, pair.IsPage);
        return list.WidthIn(room - WidthOf(pair, room)) < list.WidthIn(room);
    }

    /// <summary>The width of the right column. A detail that needs more than the list's column leaves takes it.</summary>
    float WidthOf(Pair pair, float room)
    {
        float widest = Width;
        foreach (var detail in pair.Details)
        {
            if (PopupOf(detail) is not { } popup || ColumnOf(popup).Alive is not { } column) continue;

            float wanted = Math.Max(column.Least, column.WidthIn(room - Width));
            widest = Math.Max(widest, wanted);
        }

        return widest;
    }

    /// <summary>Where the list belongs: 0 is the middle, 1 the left.</summary>
    int Goal(Pair? pair) => pair == null && turned == null ? 0 : 1;

    void Glide(Pair? pair)
    {
        if (pair != null || turned is { IsListOpen: false } || !Screen.IsWide) turned = null;
        if (pair != null && pair.List != gliding)
        {
            gliding = pair.List;
            way = 0;
        }

        // A hand that points at a row must not miss it, and the page of a main tab fills the room between the curtains in any case.
        int goal = Goal(pair);
        float step = WndMgr.IsPointing || gliding is UIBase ? 1 : Clock.RealDelta / GlideSeconds;
        way = goal > way ? Math.Min(goal, way + step) : Math.Max(goal, way - step);
        if (way == 0) gliding = null;
    }

    /// <summary>False while something that is leaving still stands out of the middle.</summary>
    bool Place(Pair? pair)
    {
        var left = gliding ?? TabPage;
        var alone = pair == null ? BroadPage : null;
        bool isPage = pair?.IsPage ?? (alone is { IsSeeThrough: false } || IsBroadTab(left));

        var widths = Share(left, pair, isPage);
        if (pair != null) rightWidth = widths.Right;

        float reach = isPage ? Stage : ReachOfSheets(widths, alone);
        Screen.ExtraWidth = reach - Width;
        layers.ShowGround(isPage ? Stage : 0, isBehindTab: left is SceneUI);

        List<BasePopup> details = pair == null ? [] : [.. pair.Details.Select(PopupOf).OfType<BasePopup>()];
        return Stand(SpotsOf(left, pair?.Page, details, widths), details);
    }

    static bool IsBroadTab(WindowBase? window) => window is UIBase && ColumnOf(window).Alive is { Broad: > 0 };

    /// <summary>
    /// What stands at the right takes its breadth first, and the list what is left. Or the list keeps all, and is covered there.
    /// </summary>
    Widths Share(WindowBase? left, Pair? pair, bool isPage)
    {
        var list = left == null ? null : ColumnOf(left);
        float room = RoomFor(left, isPage);
        bool isCovered = list != null && list.Covered;
        float right = pair == null || isCovered ? 0 : WidthOf(pair, room);
        return new(RimOf(left), list == null ? Width : list.WidthIn(room - right), right);
    }

    /// <summary>How wide sheets over a scene are, all together.</summary>
    float ReachOfSheets(Widths widths, BasePopup? alone)
    {
        float broad = alone == null ? 0 : ColumnOf(alone)!.Broad;
        return Math.Max(widths.Rim + widths.Left + EasedWay * widths.Right, broad);
    }

    Dictionary<WindowBase, Spot> SpotsOf(WindowBase? left, WindowBase? page, List<BasePopup> details, Widths widths)
    {
        Dictionary<WindowBase, Spot> spots = [];
        if (left != null) spots[left] = new((widths.Rim - EasedWay * rightWidth) / 2, widths.Left);

        float covered = widths.Right > 0 ? 0 : Width;
        Spot right = new((widths.Rim + widths.Left - covered) / 2, Math.Max(widths.Right, Width));
        if (page != null) spots[page] = right;

        // What stands beside a main tab's page ends above the menu.
        if (left is SceneUI) right = right with { Below = WndMgr.MainScreen?.MenuHeight ?? 0 };
        foreach (var popup in details) spots[popup] = right;
        return spots;
    }

    /// <summary>Moves all to their places, and those that have none any more back to the middle.</summary>
    /// <returns>False while something that is leaving still stands where it stood.</returns>
    bool Stand(Dictionary<WindowBase, Spot> spots, List<BasePopup> details)
    {
        bool isDone = true;
        moved.UnionWith(spots.Keys);
        foreach (var window in moved.ToArray())
        {
            bool isPlaced = spots.TryGetValue(window, out var spot);
            if (!isPlaced && window is BasePopup { IsLeaving: true })
            {
                isDone = false;
                continue;
            }

            if (ColumnOf(window).Alive is { } column)
            {
                float before = column.ColumnWidth;
                (column.Shift, column.Room, column.Below) = isPlaced ? spot : Spot.Middle;
                if (column.ColumnWidth != before) told = default;
            }

            (window as BasePopup)?.canvas.Alive?.Enabled = !IsUnderSheet(window, details);
            if (!isPlaced) moved.Remove(window);
        }

        return isDone;
    }

    /// <summary>
    /// The window is a detail that the last one hides. Each level hides what its own top covers, but a sheet that another level holds would
    /// look out behind the last, and so would a panel over which a third window has led to it.
    /// </summary>
    bool IsUnderSheet(WindowBase window, List<BasePopup> details)
    {
        if (details is not [.., { IsActive: true } last] || window == last) return false;
        if (window is not BasePopup popup || !details.Contains(popup)) return false;

        return popup.IsSeeThrough || (popup.Context is { } request && panels.Requests.Contains(request));
    }

    /// <summary>How the room is shared out.</summary>
    /// <param name="Rim">What the page of a main tab leaves free at its left.</param>
    /// <param name="Left">The list's, or that of whatever stands alone.</param>
    /// <param name="Right">0 with nothing there, or while that covers a part of the list.</param>
    readonly record struct Widths(float Rim, float Left, float Right);

    /// <summary>Where a window's column stands.</summary>
    /// <param name="Shift">The distance from the middle.</param>
    /// <param name="Room">How wide it may get.</param>
    /// <param name="Below">How far above the screen's lower rim it ends.</param>
    readonly record struct Spot(float Shift, float Room, float Below = 0)
    {
        public static readonly Spot Middle = new(0, float.PositiveInfinity);
    }
}
