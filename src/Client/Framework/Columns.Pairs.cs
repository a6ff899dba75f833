namespace DeepUI;

// Which window stands beside which: it follows from the open windows, and from what each of them says it can stand beside.
public sealed partial class Columns
{
    /// <summary>The window of a main tab and an older one that stands beside it.</summary>
    static Pair? TabPair
    {
        get
        {
            if (WndMgr.TabWindows is not [.., var list, var page]) return null;

            return StandsBeside(page.GetType(), list.GetType()) ? new(list, IsPage: true, []) { Page = page } : null;
        }
    }

    /// <summary>Whether the request stands at the right.</summary>
    internal bool IsDetail(Context request) => Screen.IsWide && FindPairInColumns()?.Details.Contains(request) == true;

    /// <summary>Whether the covered request stays in sight, as a list or as one of a pair that a third window covers.</summary>
    internal bool Keeps(PopupController level, Context covered, Context cover)
    {
        if (!Screen.IsWide || FindPair() is not { } pair) return false;

        bool isList = pair.List == ShownFor(covered, level);
        bool isThirdOnTop = !pair.Details.Contains(cover);
        return isList || isThirdOnTop && pair.Details.Contains(covered);
    }

    /// <summary>Whether the request stands beside a window that another level holds, and so has no dusk behind it.</summary>
    internal bool SparesDusk(PopupController level, Context request)
    {
        if (!Screen.IsWide || FindPairInColumns() is not { } pair || !pair.Details.Contains(request)) return false;

        return level.FindPopupFromPool(pair.List.GetType()) != pair.List;
    }

    /// <summary>Whether the request stands beside the window of a main tab.</summary>
    internal bool IsBesideTab(Context request) =>
        Screen.IsWide && FindPairInColumns() is { List: UIBase } pair && pair.Details.Contains(request);

    /// <summary>Whether windows of the one class stand beside those of the other, which have opened them.</summary>
    static bool StandsBeside(Type window, Type list) => Declarations.Of(window).Lists.Contains(list);

    /// <summary>Null while the popup of that class serves a later request, which takes it from its place.</summary>
    static BasePopup? ShownFor(Context request, PopupController level) =>
        level.FindPopupFromPool(request.ClassType) is { } popup && popup.Context == request ? popup : null;

    /// <summary>The topmost pair, from the bottom of the lower level to the top of the upper one.</summary>
    Pair? FindPair()
    {
        var pair = TabPair;
        WindowBase? beneath = WndMgr.TabWindows.LastOrDefault();
        bool isPage = beneath != null;
        foreach (var level in (PopupController[])[layers, panels])
        {
            foreach (var request in level.Requests)
            {
                var popup = ShownFor(request, level);
                if (pair?.Takes(request) == true)
                    pair.Details.Add(request);
                else if (beneath != null && StandsBeside(request.ClassType, beneath.GetType()))
                    pair = new(beneath, isPage, [request]);
                else if (level == layers)
                    pair = null; // Another page covers it.

                beneath = popup;
                isPage = level == layers && popup?.IsSeeThrough == false;
            }
        }

        return pair;
    }

    /// <summary>The pair that stands side by side now, or would in a wide screen.</summary>
    Pair? FindPairInColumns() => InColumns(FindPair());

    /// <summary>The same pair; null while its details lie over the list.</summary>
    Pair? InColumns(Pair? pair) => pair != null && !LiesOver(pair) ? pair : null;

    /// <summary>The popup that shows the detail. Another of its class may be loaded on the other level.</summary>
    BasePopup? PopupOf(Context detail)
    {
        var level = panels.Requests.Contains(detail) ? panels : layers;
        return level.FindPopupFromPool(detail.ClassType);
    }

    /// <summary>A list and its details: all that it has opened.</summary>
    /// <param name="IsPage">The list fills its column, and has the screen to itself.</param>
    /// <param name="Details">The last lies on top. There may be none while an older window stands at the right.</param>
    sealed record Pair(WindowBase List, bool IsPage, List<Context> Details)
    {
        readonly Context? request = (List as BasePopup)?.Context;

        /// <summary>An older window, under the details.</summary>
        public WindowBase? Page { get; init; }

        public bool IsListOpen => List switch
        {
            UIBase tab => tab.Showed,
            BasePopup popup => popup.Context == request,
            _ => false,
        };

        public bool Holds(SceneObject node) => node.Alive?.FindAbove<Canvas>()?.Root.SceneObject == List.sceneObject;

        public bool IsFor(Type next) => StandsBeside(next, List.GetType());

        /// <summary>Whether the next window belongs to the pair. What a detail leads to lies over it, in its column.</summary>
        public bool Takes(Context next) =>
            IsFor(next.ClassType) || Details.Exists(detail => StandsBeside(next.ClassType, detail.ClassType));
    }
}
