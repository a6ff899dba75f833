namespace DeepUI;

// Divides the screen's width among the windows and moves them to their places.
public sealed partial class Columns
{
    const float SlideSeconds = .25f;

    /// <summary>Windows that have been given a place. They return to the middle of the screen when they lose it.</summary>
    readonly HashSet<WindowBase> moved = [];

    /// <summary>The list that stands on the left, or is moving there or back.</summary>
    WindowBase? slidingList;

    /// <summary>The pair whose list has switched to a page without details. The list stays on the left.</summary>
    Pair? turned;

    /// <summary>Position of the list: 0 is the middle, 1 the left.</summary>
    float way;

    /// <summary>Width of the right column. Kept while the list moves back to the middle.</summary>
    float rightWidth = Width;

    /// <summary><see cref="way"/> with easing at both ends.</summary>
    float EasedProgress => way * way * (3 - 2 * way);

    /// <summary>Width available to pages, between the curtains.</summary>
    static float Stage => Math.Min(Theme.Number("page"), Screen.Units.X);

    /// <summary>The top layer, or the list that its details cover, if it can be wider than one column; otherwise null.</summary>
    BasePopup? BroadPage
    {
        get
        {
            if (!Screen.IsWide) return null;

            var page = layers.Requests is [.., var top] ? FindPopupFor(top, layers) : null;
            if (beside == null && shown?.List is BasePopup list) page = list;

            bool isBroad = page != null && ColumnOf(page).Alive is { Broad: > Width };
            return isBroad ? page : null;
        }
    }

    static WindowBase? TabPage => Screen.IsWide && UIMgr.IsUIRootShown ? WndMgr.TabWindows.LastOrDefault() : null;

    static CanvasScaler? ColumnOf(WindowBase window) => window.sceneObject.Alive?.Find<CanvasScaler>();

    /// <summary>Total width available to a list and its details.</summary>
    static float AvailableWidthFor(WindowBase? list, bool isPage) => (isPage ? Stage : Screen.Units.X) - LeftMarginOf(list);

    static float LeftMarginOf(WindowBase? list) => list is SceneUI tab ? tab.LeftMargin : 0;

    /// <summary>
    /// Whether the details are centred on top of the list, like a message box. They are if a broad popup would have to shrink to make room
    /// for them, unless it lets them cover its right side.
    /// </summary>
    bool CoversList(Pair pair)
    {
        if (pair.List is not BasePopup || pair.Details is [] || ColumnOf(pair.List).Alive is not { Covered: false } list)
            return false;

        float room = AvailableWidthFor(pair.List, pair.IsPage);
        return list.WidthIn(room - WidthOf(pair, room)) < list.WidthIn(room);
    }

    /// <summary>
    /// Width of the right column. A detail gets at least its minimum width, even if that leaves the list less than one column.
    /// </summary>
    float WidthOf(Pair pair, float room)
    {
        float widest = Width;
        foreach (var detail in pair.Details)
        {
            if (PopupOf(detail) is not { } popup || ColumnOf(popup).Alive is not { } column) continue;

            float targetWidth = Math.Max(column.Least, column.WidthIn(room - Width));
            widest = Math.Max(widest, targetWidth);
        }

        return widest;
    }

    /// <summary>Target position of the list: 0 is the middle, 1 the left.</summary>
    int Goal(Pair? pair) => pair == null && turned == null ? 0 : 1;

    void Slide(Pair? pair)
    {
        if (pair != null || turned is { IsListOpen: false } || !Screen.IsWide) turned = null;
        if (pair != null && pair.List != slidingList)
        {
            slidingList = pair.List;
            way = 0;
        }

        // No animation while a hand points at a control, which would move away from the hand, nor for the page of a main tab.
        int goal = Goal(pair);
        float step = WndMgr.IsPointing || slidingList is UIBase ? 1 : Clock.RealDelta / SlideSeconds;
        way = goal > way ? Math.Min(goal, way + step) : Math.Max(goal, way - step);
        if (way == 0) slidingList = null;
    }

    /// <summary>Places all windows. Returns false while a window that is closing still keeps its old place.</summary>
    bool Place(Pair? pair)
    {
        var left = slidingList ?? TabPage;
        var alone = pair == null ? BroadPage : null;
        bool isPage = pair?.IsPage ?? (alone is { IsSeeThrough: false } || IsBroadTab(left));

        var widths = Share(left, pair, isPage);
        if (pair != null) rightWidth = widths.Right;

        float totalWidth = isPage ? Stage : WidthOfSheets(widths, alone);
        Screen.ExtraWidth = totalWidth - Width;
        layers.ShowGround(isPage ? Stage : 0, isBehindTab: left is SceneUI);

        List<BasePopup> details = pair == null ? [] : [.. pair.Details.Select(PopupOf).OfType<BasePopup>()];
        return Stand(SpotsOf(left, pair?.Page, details, widths), details);
    }

    static bool IsBroadTab(WindowBase? window) => window is UIBase && ColumnOf(window).Alive is { Broad: > 0 };

    /// <summary>
    /// Divides the width: the details get theirs first and the list gets the rest. A list that allows its details to cover it keeps
    /// everything.
    /// </summary>
    Widths Share(WindowBase? left, Pair? pair, bool isPage)
    {
        var list = left == null ? null : ColumnOf(left);
        float room = AvailableWidthFor(left, isPage);
        bool isCovered = list != null && list.Covered;
        float right = pair == null || isCovered ? 0 : WidthOf(pair, room);
        return new(LeftMarginOf(left), list == null ? Width : list.WidthIn(room - right), right);
    }

    /// <summary>Total width of the sheets over a scene.</summary>
    float WidthOfSheets(Widths widths, BasePopup? alone)
    {
        float broad = alone == null ? 0 : ColumnOf(alone)!.Broad;
        return Math.Max(widths.Rim + widths.Left + EasedProgress * widths.Right, broad);
    }

    Dictionary<WindowBase, Spot> SpotsOf(WindowBase? left, WindowBase? page, List<BasePopup> details, Widths widths)
    {
        Dictionary<WindowBase, Spot> spots = [];
        if (left != null) spots[left] = new((widths.Rim - EasedProgress * rightWidth) / 2, widths.Left);

        float covered = widths.Right > 0 ? 0 : Width;
        Spot right = new((widths.Rim + widths.Left - covered) / 2, Math.Max(widths.Right, Width));
        if (page != null) spots[page] = right;

        // Details beside the page of a main tab end above the menu.
        if (left is SceneUI) right = right with { Below = WndMgr.MainScreen?.MenuHeight ?? 0 };
        foreach (var popup in details) spots[popup] = right;
        return spots;
    }

    /// <summary>Moves all windows to their places, and those without a place back to the middle.</summary>
    /// <returns>False while a window that is closing still keeps its old place.</returns>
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

    /// <summary>Whether the window is a sheet that has to be hidden below the last of the details.</summary>
    bool IsUnderSheet(WindowBase window, List<BasePopup> details)
    {
        if (details is not [.., { IsActive: true } last] || window == last) return false;
        if (window is not BasePopup popup || !details.Contains(popup)) return false;

        return popup.IsSeeThrough || (popup.Context is { } request && panels.Requests.Contains(request));
    }

    /// <summary>How the width is divided.</summary>
    /// <param name="Rim">Width of the part that sticks out to the left of a main tab's page.</param>
    /// <param name="Left">Width of the list, or of the only window.</param>
    /// <param name="Right">Width of the details; 0 if there are none or if they cover part of the list.</param>
    readonly record struct Widths(float Rim, float Left, float Right);

    /// <summary>Position of a window's column.</summary>
    /// <param name="Shift">Distance from the middle of the screen.</param>
    /// <param name="Room">Maximum width.</param>
    /// <param name="Below">Distance between the column's lower end and the bottom of the screen.</param>
    readonly record struct Spot(float Shift, float Room, float Below = 0)
    {
        public static readonly Spot Middle = new(0, float.PositiveInfinity);
    }
}
