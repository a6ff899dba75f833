namespace DeepUI;

/// <summary>
/// Stands pairs of windows side by side: at the left a list, at the right its details, which are all that it has opened. Pages share the
/// room between the curtains, which stand at the same place beside all of them; sheets over a scene have the whole screen. Beside the page
/// of a main tab a detail ends above the menu, which stays in its place. What stands where follows from the open windows alone, so a change
/// of the screen's shape rearranges them.
/// </summary>
public sealed partial class Columns : Component
{
    const float Width = 1080;

    static Columns? running;

    /// <summary>The last click. What it asks the server for opens a moment later.</summary>
    static SceneObject? clicked;
    static bool isClicking;

    PopupController layers = null!, panels = null!;

    /// <summary>The pair of the last frame.</summary>
    Pair? shown;

    /// <summary>The pair of the last frame, if its details stood beside the list and not over it.</summary>
    Pair? beside;

    /// <summary>The screen's shape, and who stood at the left of another, when the levels last showed and hid what is covered.</summary>
    (bool IsWide, WindowBase? List) covering;

    /// <summary>What the windows know of: the screen's size, who stands at the left of another, and which pages are broad.</summary>
    (int Width, int Height, WindowBase? List) told;

    /// <summary>The state for which all stand at their places.</summary>
    int? arranged;

    /// <summary>Whether the window stands at the left of another.</summary>
    public static bool IsAtLeft(SceneObject window) => running.Alive?.beside?.List.sceneObject == window;

    /// <summary>Whether the node's page has more room than one column, and can show what that hides behind tabs and arrows.</summary>
    public static bool IsBroad(SceneObject node) => node.FindAbove<CanvasScaler>() is { IsBroad: true };

    /// <summary>Gives an open window another breadth than its template says; 0 for one column.</summary>
    public static void Widen(SceneObject window, float breadth)
    {
        window.Get<CanvasScaler>().Broad = breadth;
        running.Alive?.arranged = null;
    }

    /// <summary>Closes what stands beside the window, which turns to another page. Its tabs stay under the hand that turns them.</summary>
    public static void CloseDetails(SceneObject window)
    {
        if (!Screen.IsWide || running.Alive is not { } columns) return;
        if (columns.FindPair() is not { } pair || pair.List.sceneObject != window) return;

        columns.turned = pair;
        foreach (var detail in pair.Details.ToArray().Reverse()) PopupManager.I.ClosePopup(detail);
    }

    /// <summary>Runs what a click does: what that opens takes the place of what the list has opened before.</summary>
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
    /// Moves the column of a bubble over the point of which it speaks, as far as the pages reach. A sheet that stands <see cref="Aside"/>
    /// is beyond them.
    /// </summary>
    public static void Follow(RectTransform bubble, Vector3 point)
    {
        var column = bubble.SceneObject.FindAbove<Canvas>()?.Root.SceneObject.Find<CanvasScaler>();
        if (running == null || column == null || column.Wide || running.moved.Any(window => ColumnOf(window) == column))
            return;

        float place = column.Transform.ToLocal(point).X + column.Shift;
        float reach = Math.Abs(place) > (Screen.ExtraWidth + Width) / 2 ? Screen.SideRoom : Screen.ExtraWidth / 2;
        column.Shift = Math.Clamp(place, -reach, reach);
    }

    internal void Init(PopupController layers, PopupController panels)
    {
        this.layers = layers;
        this.panels = panels;
        running = this;
    }

    /// <summary>
    /// Closes what stands beside a list in which the player has just chosen something else, and sheets under which a new page would open.
    /// </summary>
    /// <param name="level">None for an older window.</param>
    internal static void MakeWay(PopupController? level, Type next)
    {
        if (!Screen.IsWide || running.Alive is not { } columns || columns.FindPair() is not { } pair) return;

        bool opensPage = level == columns.layers;
        bool leadsElsewhere = isClicking && (level == null || opensPage);
        bool isFromList = clicked != null && pair.Holds(clicked);
        bool isReplaced = isFromList && (pair.IsFor(next) || leadsElsewhere);
        foreach (var detail in pair.Details.ToArray().Reverse())
        {
            bool liesOverPage = opensPage && columns.panels.Requests.Contains(detail);
            if (isReplaced || liesOverPage) PopupManager.I.ClosePopup(detail);
        }
    }

    protected override void OnLateUpdate()
    {
        FitLevels();
        Arrange();
        TellWindows();
    }

    void FitLevels()
    {
        var now = (Screen.IsWide, beside?.List);
        if (now == covering) return;

        covering = now;
        layers.Rearrange();
        panels.Rearrange();
    }

    void TellWindows()
    {
        var now = (Screen.Width, Screen.Height, beside?.List);
        if (now == told) return;

        told = now;
        EventMgr.FireEvent(TEventType.ScreenArranged);
    }

    void Arrange()
    {
        int state = StateOfWindows();
        if (state == arranged) return;

        var pair = Screen.IsWide ? FindPair() : null;
        if (shown is { IsListOpen: false } before)
        {
            shown = null;
            CloseOrphans(before, pair);
            pair = Screen.IsWide ? FindPair() : null;
        }

        shown = pair;
        beside = InColumns(pair);
        Glide(beside);
        bool isAtRest = Place(beside) && way == Goal(beside);
        arranged = isAtRest ? state : null;
    }

    /// <summary>Closes the details of a list that has closed, but for those that now stand beside another.</summary>
    static void CloseOrphans(Pair closed, Pair? next)
    {
        foreach (var detail in closed.Details)
        {
            bool isStillBeside = next?.Details.Contains(detail) == true;
            if (!isStillBeside) PopupManager.I.ClosePopup(detail);
        }
    }

    /// <summary>
    /// A hash of all that decides who stands where. While it stays the same nothing has to be arranged, and a frame allocates nothing.
    /// </summary>
    int StateOfWindows()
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
