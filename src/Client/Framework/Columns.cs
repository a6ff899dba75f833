namespace DeepUI;

/// <summary>
/// Opened from one of these windows, this one stands beside it, where the screen has room for two columns. Elsewhere it covers it, and
/// it lies over a broad page that would have to fold for it.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class BesideAttribute(params Type[] lists) : Attribute
{
    public IReadOnlyList<Type> Lists => lists;
}

/// <summary>
/// Stands a list and what it leads to side by side, the list at the left. Pages share the room between the curtains, which stand at the
/// same place beside all of them; sheets over a scene have the whole screen. Beside the page of a main tab a detail ends above the menu,
/// which stays in its place. Who stands where follows from the open windows alone, so a change of the screen's shape rearranges them.
/// </summary>
public sealed class Columns : Component
{
    const float Width = 1080, GlideSeconds = .25f;

    static Columns? running;

    /// <summary>The last click. What it asks the server for opens a moment later.</summary>
    static SceneObject? clicked;
    static bool isClicking;

    /// <summary>Those that stand out of the middle.</summary>
    readonly HashSet<WindowBase> moved = [];

    PopupController layers = null!, panels = null!;
    Pair? shown, beside;
    WindowBase? gliding;

    /// <summary>Its list has turned to a page with nothing to show beside it, and stays at the left.</summary>
    Pair? turned;

    /// <summary>For which the levels have shown and hidden what is covered: the screen's shape, and who stands at the left of another.</summary>
    (bool IsWide, WindowBase? List) covering;

    /// <summary>What the windows know of: the screen's size, who stands at the left of another, and which pages are broad.</summary>
    (int, int, WindowBase?) told;

    /// <summary>The state for which all stand at their places.</summary>
    int? arranged;

    /// <summary>0 with the list in the middle, 1 at the left.</summary>
    float way;

    /// <summary>The width of the right column.</summary>
    float second = Width;

    /// <summary>From curtain to curtain.</summary>
    static float Stage => Math.Min(Theme.Number("page"), Screen.Units.X);

    /// <summary>The pair as it stands now, or would in a wide screen. Null while the details lie over their list.</summary>
    Pair? Beside => Open is { } pair && !LiesOver(pair) ? pair : null;

    /// <summary>A list and all that it has opened.</summary>
    Pair? Open
    {
        get
        {
            var tabs = WndMgr.TabWindows;
            WindowBase? beneath = tabs.LastOrDefault();
            var pair = tabs is [.., var list, var page] && Declarations.Of(page.GetType()).Lists.Contains(list.GetType())
                ? new Pair(list, IsPage: true, []) { Page = page }
                : null;
            bool isPage = beneath != null;
            foreach (var level in (PopupController[])[layers, panels])
            {
                foreach (var request in level.Requests)
                {
                    var popup = ShownFor(request, level);
                    if (pair?.Takes(request) == true)
                        pair.Details.Add(request);
                    else if (beneath != null && IsBeside(request, beneath.GetType()))
                        pair = new(beneath, isPage, [request]);
                    else if (level == layers)
                        pair = null;

                    beneath = popup;
                    isPage = level == layers && popup?.IsSeeThrough == false;
                }
            }

            return pair;
        }
    }

    /// <summary>The window stands at the left of another.</summary>
    public static bool IsAtLeft(SceneObject window) => running.Alive?.beside?.List.sceneObject == window;

    /// <summary>The node's page has more room now than one column, and can show at once what that hides behind tabs and arrows.</summary>
    public static bool IsBroad(SceneObject node) => node.FindAbove<CanvasScaler>() is { IsBroad: true };

    /// <summary>What an open window shows now wants another breadth than its template says; 0 for one column.</summary>
    public static void Widen(SceneObject window, float breadth)
    {
        window.Get<CanvasScaler>().Broad = breadth;
        running.Alive?.arranged = null;
    }

    /// <summary>Closes what stands beside the window, which turns to another page. Its tabs stay under the hand that turns them.</summary>
    public static void CloseDetails(SceneObject window)
    {
        if (!Screen.IsWide || running.Alive is not { Open: { } pair } columns || pair.List.sceneObject != window) return;

        columns.turned = pair;
        foreach (var detail in pair.Details.ToArray().Reverse()) PopupManager.I.ClosePopup(detail);
    }

    /// <summary>Runs what a click does: what that opens takes the place of what the list has opened before.</summary>
    public static void Click(SceneObject node, Action handle)
    {
        (clicked, isClicking) = (node, true);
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
    /// Moves the column of a bubble over the point of which it speaks, as far as the pages reach. A sheet that stands <see cref="Aside"/> is
    /// beyond them.
    /// </summary>
    public static void Follow(RectTransform bubble, Vector3 point)
    {
        var column = bubble.SceneObject.FindAbove<Canvas>()?.Root.SceneObject.Find<CanvasScaler>();
        if (running == null || column == null || column.Wide || running.moved.Any(window => ColumnOf(window) == column)) return;

        float place = column.Transform.ToLocal(point).X + column.Shift;
        float reach = Math.Abs(place) > (Screen.Opened + Width) / 2 ? Screen.Beyond : Screen.Opened / 2;
        column.Shift = Math.Clamp(place, -reach, reach);
    }

    internal void Init(PopupController layers, PopupController panels)
    {
        (this.layers, this.panels) = (layers, panels);
        running = this;
    }

    /// <summary>
    /// Closes what stands beside a list in which the player has just chosen something else, and sheets under which a new page would open.
    /// </summary>
    /// <param name="level">None for an older window.</param>
    internal static void MakeWay(PopupController? level, Type next)
    {
        if (!Screen.IsWide || running.Alive is not { Open: { } pair } columns) return;

        bool isPage = level == columns.layers, isChosen = clicked != null && pair.Holds(clicked);
        bool isInTheWay = isChosen && (pair.IsFor(next) || (isClicking && (level == null || isPage)));
        foreach (var detail in pair.Details.ToArray().Reverse())
            if (isInTheWay || (isPage && columns.panels.Requests.Contains(detail))) PopupManager.I.ClosePopup(detail);
    }

    /// <summary>The request stands at the right.</summary>
    internal bool IsDetail(Context request) => Screen.IsWide && Beside?.Details.Contains(request) == true;

    /// <summary>What lies under the request on its own level stays in sight: its list, or the pair that a third window covers.</summary>
    internal bool Keeps(PopupController level, Context covered, Context cover)
    {
        if (!Screen.IsWide || Open is not { } pair) return false;

        bool isList = pair.List == ShownFor(covered, level);
        return pair.Details.Contains(cover) ? isList : isList || pair.Details.Contains(covered);
    }

    /// <summary>The request stands beside a window that another level holds, and so has no dusk behind it.</summary>
    internal bool SparesDusk(PopupController level, Context request) =>
        Screen.IsWide && Beside is { } pair && pair.Details.Contains(request) && level.FindPopupFromPool(pair.List.GetType()) != pair.List;

    /// <summary>The request stands beside the window of a main tab.</summary>
    internal bool IsBesideTab(Context request) => Screen.IsWide && Beside is { List: UIBase } pair && pair.Details.Contains(request);

    protected override void OnLateUpdate()
    {
        Arrange();

        var now = (Screen.Width, Screen.Height, beside?.List);
        if (now == told) return;

        told = now;
        EventMgr.FireEvent(TEventType.ScreenArranged);
    }

    void Arrange()
    {
        if (covering != (Screen.IsWide, beside?.List))
        {
            covering = (Screen.IsWide, beside?.List);
            layers.Rearrange();
            panels.Rearrange();
        }

        int scene = StateOfWindows();
        if (scene == arranged) return;

        var pair = Screen.IsWide ? Open : null;
        if (shown is { } before && !before.IsListOpen)
        {
            shown = null;
            foreach (var detail in before.Details)
                if (pair?.Details.Contains(detail) != true) PopupManager.I.ClosePopup(detail);
            pair = Screen.IsWide ? Open : null;
        }

        shown = pair;
        beside = pair != null && !LiesOver(pair) ? pair : null;
        Glide(beside);
        bool isAtRest = Place(beside) && way == Goal(beside);
        arranged = isAtRest ? scene : null;
    }

    /// <summary>
    /// All that decides who stands where. While it stays the same nothing has to be arranged, and a frame allocates nothing.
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

    /// <summary>The page in sight, if it has more to show than fits into one column.</summary>
    BasePopup? BroadPage
    {
        get
        {
            if (!Screen.IsWide) return null;

            var page = beside == null && shown?.List is BasePopup list ? list
                : layers.Requests is [.., var top] ? ShownFor(top, layers) : null;
            return page != null && ColumnOf(page).Alive is { Broad: > Width } ? page : null;
        }
    }

    static bool IsBeside(Context request, Type list) => Declarations.Of(request.ClassType).Lists.Contains(list);

    /// <summary>Null while the popup of that class serves a later request, which takes it from its place.</summary>
    static BasePopup? ShownFor(Context request, PopupController level) =>
        level.FindPopupFromPool(request.ClassType) is { } popup && popup.Context == request ? popup : null;

    static CanvasScaler? ColumnOf(WindowBase window) => window.sceneObject.Alive?.Find<CanvasScaler>();

    /// <summary>From other lists it may have been opened on the other level, where it stays loaded.</summary>
    BasePopup? PopupOf(Context detail) => (panels.Requests.Contains(detail) ? panels : layers).FindPopupFromPool(detail.ClassType);

    /// <summary>What stands beside each other may take so much.</summary>
    static float RoomFor(WindowBase? list, bool isPage) => (isPage ? Stage : Screen.Units.X) - RimOf(list);

    static float RimOf(WindowBase? list) => list is SceneUI tab ? tab.LeftRim : 0;

    /// <summary>A broad page isn't folded for a detail: what has no room beside it lies over it, as a question does.</summary>
    bool LiesOver(Pair pair)
    {
        if (pair.List is not BasePopup || pair.Details is [] || ColumnOf(pair.List).Alive is not { Covered: false } list) return false;

        float room = RoomFor(pair.List, pair.IsPage);
        return list.WidthIn(room - WidthOf(pair, room)) < list.WidthIn(room);
    }

    /// <summary>Of the right column. A detail that needs more than the list's column leaves takes it.</summary>
    float WidthOf(Pair pair, float room) => pair.Details.Select(PopupOf).OfType<BasePopup>().Select(ColumnOf).OfType<CanvasScaler>()
        .Select(column => Math.Max(column.Least, column.WidthIn(room - Width))).Append(Width).Max();

    /// <summary>Where the list belongs, as a way.</summary>
    int Goal(Pair? pair) => pair == null && turned == null ? 0 : 1;

    void Glide(Pair? pair)
    {
        if (pair != null || turned is { IsListOpen: false } || !Screen.IsWide) turned = null;
        if (pair != null && pair.List != gliding) (gliding, way) = (pair.List, 0);

        // A hand that points at a row must not miss it, and the page of a main tab reaches from curtain to curtain with and without a detail.
        int goal = Goal(pair);
        float step = WndMgr.IsPointing || gliding is UIBase ? 1 : Clock.RealDelta / GlideSeconds;
        way = goal > way ? Math.Min(goal, way + step) : Math.Max(goal, way - step);
        if (way == 0) gliding = null;
    }

    /// <summary>False while something that is leaving still stands out of the middle.</summary>
    bool Place(Pair? pair)
    {
        float eased = way * way * (3 - 2 * way);
        var left = gliding ?? (Screen.IsWide && UIMgr.IsUIRootShown ? WndMgr.TabWindows.LastOrDefault() : null);
        var list = left == null ? null : ColumnOf(left).Alive;
        var alone = pair == null ? BroadPage : null;
        bool isPage = pair?.IsPage ?? (alone is { IsSeeThrough: false } || (left is UIBase && list != null && list.Broad > 0));

        // What stands at the right takes its breadth first, and the list what is left. Or the list keeps all, and is covered there.
        bool isCovered = list != null && list.Covered;
        float rim = RimOf(left), room = RoomFor(left, isPage);
        if (isCovered) second = 0;
        else if (pair != null) second = WidthOf(pair, room);
        float taken = pair == null ? 0 : second, first = list == null ? Width : list.WidthIn(room - taken);

        Screen.Opened = (isPage ? Stage : Math.Max(rim + first + eased * taken, alone == null ? 0 : ColumnOf(alone)!.Broad)) - Width;
        layers.ShowGround(isPage ? Stage : 0, isBehindTab: left is SceneUI);

        Dictionary<WindowBase, Spot> spots = [];
        if (left != null) spots[left] = new((rim - eased * second) / 2, first);
        if (pair == null) return Stand(spots, []);

        var right = new Spot((rim + first - (isCovered ? Width : 0)) / 2, Math.Max(second, Width));
        if (pair.Page is { } page) spots[page] = right;

        // What stands beside a main tab's page ends above the menu.
        if (left is SceneUI) right = right with { Below = WndMgr.MainScreen?.MenuHeight ?? 0 };
        List<BasePopup> details = [.. pair.Details.Select(PopupOf).OfType<BasePopup>()];
        foreach (var popup in details) spots[popup] = right;
        return Stand(spots, details);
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
            (window as BasePopup)?.canvas.Alive?.Enabled = !IsUnderSheet(window);
            if (!isPlaced) moved.Remove(window);
        }
        return isDone;

        // Each level hides what its own top covers. A sheet that another level holds would look out behind the last.
        bool IsUnderSheet(WindowBase window) =>
            window is BasePopup { IsSeeThrough: true } popup && details is [.., { IsActive: true } last] && popup != last && details.Contains(popup);
    }

    /// <summary>Where a window's column stands.</summary>
    /// <param name="Shift">From the middle.</param>
    /// <param name="Room">How wide it may get.</param>
    /// <param name="Below">How far above the screen's lower rim it ends.</param>
    readonly record struct Spot(float Shift, float Room, float Below = 0)
    {
        public static readonly Spot Middle = new(0, float.PositiveInfinity);
    }

    /// <param name="IsPage">The list fills its column, and has the screen to itself.</param>
    /// <param name="Details">The last lies on top. There may be none while an older window stands at the right.</param>
    sealed record Pair(WindowBase List, bool IsPage, List<Context> Details)
    {
        readonly Context? request = (List as BasePopup)?.Context;

        /// <summary>An older window, under the details.</summary>
        public WindowBase? Page { get; init; }

        public bool IsListOpen => List is UIBase tab ? tab.Showed : List is BasePopup popup && popup.Context == request;

        public bool Holds(SceneObject node) => node.Alive?.FindAbove<Canvas>()?.Root.SceneObject == List.sceneObject;

        public bool IsFor(Type next) => Declarations.Of(next).Lists.Contains(List.GetType());

        /// <summary>What a detail leads to lies over it, in its column.</summary>
        public bool Takes(Context next) => IsFor(next.ClassType) || Details.Exists(detail => IsBeside(next, detail.ClassType));
    }
}
