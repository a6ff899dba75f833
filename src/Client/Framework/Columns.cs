namespace DeepUI;

/// <summary>
/// Arranges windows side by side on a wide screen: a list on the left and its details, the windows opened from it, on the right. Pages
/// share the room between the curtains, which never move; sheets over a scene can use the whole screen. Beside the page of a main tab,
/// details end above the menu. The layout is derived from the open windows, so it adapts whenever the screen changes shape.
/// </summary>
public sealed partial class Columns : Component
{
    const float Width = 1080;

    static Columns? running;

    /// <summary>The node last passed to <see cref="Click"/>. Kept, since a window may only open once the server has answered.</summary>
    static SceneObject? clicked;
    static bool isClicking;

    PopupController layers = null!, panels = null!;

    /// <summary>The pair, as last arranged.</summary>
    Pair? shown;

    /// <summary>The same pair, unless its details are centred on top of the list.</summary>
    Pair? beside;

    /// <summary>Screen shape and list on the left when the levels were last told to update which popups are hidden.</summary>
    (bool IsWide, WindowBase? List) lastLevelState;

    /// <summary>Screen size and list on the left when the windows were last notified. Reset when the width of a column changes.</summary>
    (int Width, int Height, WindowBase? List) told;

    /// <summary>Hash of the state for which all windows are in place; null if they have to be arranged again.</summary>
    int? arranged;

    /// <summary>Whether the window is a list with details on its right.</summary>
    public static bool IsAtLeft(SceneObject window) => running.Alive?.beside?.List.sceneObject == window;

    /// <summary>Whether the node's page is wide enough to show content that is otherwise behind tabs and arrows.</summary>
    public static bool IsBroad(SceneObject node) => node.FindAbove<CanvasScaler>() is { IsBroad: true };

    /// <summary>Overrides the width that an open window has in its template; 0 for one column.</summary>
    public static void OverrideWidth(SceneObject window, float breadth)
    {
        window.Get<CanvasScaler>().Broad = breadth;
        running.Alive?.arranged = null;
    }

    /// <summary>Closes the details of a window that switches to another page. The window keeps its place, so its tabs don't move.</summary>
    public static void CloseDetails(SceneObject window)
    {
        if (!Screen.IsWide || running.Alive is not { } columns) return;
        if (columns.FindPair() is not { } pair || pair.List.sceneObject != window) return;

        columns.turned = pair;
        foreach (var detail in pair.Details.ToArray().Reverse()) PopupManager.I.ClosePopup(detail);
    }

    /// <summary>Runs a click handler and remembers the node, so that a detail opened from a list replaces the previous one.</summary>
    public static void Click(SceneObject node, Action handle)
    {
        clicked = node;
        isClicking = true;
        try
        {
            handle();
        }
        finally
        {
            isClicking = false;
        }
    }

    /// <summary>
    /// Moves the column of a speech bubble over the point that it refers to, but not beyond the pages. If the point itself is beyond them,
    /// as on a sheet that stands <see cref="Aside"/>, the bubble may use the whole screen.
    /// </summary>
    public static void Follow(RectTransform bubble, Vector3 point)
    {
        var column = bubble.SceneObject.FindAbove<Canvas>()?.Root.SceneObject.Find<CanvasScaler>();
        if (running == null || column == null || column.Wide || running.moved.Any(window => ColumnOf(window) == column))
            return;

        float place = column.Transform.ToLocal(point).X + column.Shift;
        float maxShift = Math.Abs(place) > (Screen.ExtraWidth + Width) / 2 ? Screen.SideMargin : Screen.ExtraWidth / 2;
        column.Shift = Math.Clamp(place, -maxShift, maxShift);
    }

    internal void Init(PopupController layers, PopupController panels)
    {
        this.layers = layers;
        this.panels = panels;
        running = this;
    }

    /// <summary>
    /// Closes the details that the next window replaces because the player has selected another entry in the list, and all panels beside
    /// the list if the next window is a layer, which they would cover.
    /// </summary>
    /// <param name="level">Null for a UIBase window.</param>
    internal static void CloseReplaced(PopupController? level, Type next)
    {
        if (!Screen.IsWide || running.Alive is not { } columns || columns.FindPair() is not { } pair) return;

        bool opensPage = level == columns.layers;
        bool leadsElsewhere = isClicking && (level == null || opensPage);
        bool isFromList = clicked != null && pair.ListContains(clicked);
        bool isReplaced = isFromList && (pair.Accepts(next) || leadsElsewhere);
        foreach (var detail in pair.Details.ToArray().Reverse())
        {
            bool liesOverPage = opensPage && columns.panels.Requests.Contains(detail);
            if (isReplaced || liesOverPage) PopupManager.I.ClosePopup(detail);
        }
    }

    protected override void OnLateUpdate()
    {
        UpdateLevels();
        Arrange();
        NotifyWindows();
    }

    void UpdateLevels()
    {
        var now = (Screen.IsWide, beside?.List);
        if (now == lastLevelState) return;

        lastLevelState = now;
        layers.UpdateCoveredPopups();
        panels.UpdateCoveredPopups();
    }

    void NotifyWindows()
    {
        var now = (Screen.Width, Screen.Height, beside?.List);
        if (now == told) return;

        told = now;
        EventMgr.FireEvent(TEventType.ScreenLayoutChanged);
    }

    void Arrange()
    {
        int state = HashWindowState();
        if (state == arranged) return;

        var pair = Screen.IsWide ? FindPair() : null;
        if (shown is { IsListOpen: false } before)
        {
            shown = null;
            CloseOrphans(before, pair);
            pair = Screen.IsWide ? FindPair() : null;
        }

        shown = pair;
        beside = KeepIfInColumns(pair);
        Slide(beside);
        bool isAtRest = Place(beside) && way == Goal(beside);
        arranged = isAtRest ? state : null;
    }

    /// <summary>Closes the details of a closed list, except those that now stand beside another one.</summary>
    static void CloseOrphans(Pair closed, Pair? next)
    {
        foreach (var detail in closed.Details)
        {
            bool isStillBeside = next?.Details.Contains(detail) == true;
            if (!isStillBeside) PopupManager.I.ClosePopup(detail);
        }
    }

    /// <summary>Returns a hash of the open windows and the screen's shape, on which the layout depends.</summary>
    int HashWindowState()
    {
        HashCode state = new();
        state.Add(Screen.IsWide);
        state.Add(Screen.Units);
        state.Add(UIMgr.IsUIRootShown);
        state.Add(WndMgr.MainScreen);
        state.Add(BroadPage);
        WndMgr.AddTabWindows(ref state);
        layers.AddState(ref state);
        panels.AddState(ref state);
        return state.ToHashCode();
    }
}
