namespace DeepUI;

// Finds out which windows stand side by side, from the open windows and the lists that each class can stand beside (BesideAttribute).
public sealed partial class Columns
{
    /// <summary>The page of a main tab and the UIBase window that it stands beside; null if there is none.</summary>
    static Pair? TabPair
    {
        get
        {
            if (WndMgr.TabWindows is not [.., var list, var page]) return null;

            return CanOpenBeside(page.GetType(), list.GetType()) ? new(list, IsPage: true, []) { Page = page } : null;
        }
    }

    /// <summary>Whether the request is a detail in the right column.</summary>
    internal bool IsDetail(Context request) => Screen.IsWide && FindPairInColumns()?.Details.Contains(request) == true;

    /// <summary>Whether the covered popup stays visible: the list of the pair, or a detail that a third window covers.</summary>
    internal bool KeepsVisible(PopupController level, Context covered, Context cover)
    {
        if (!Screen.IsWide || FindPair() is not { } pair) return false;

        bool isList = pair.List == FindPopupFor(covered, level);
        bool isThirdOnTop = !pair.Details.Contains(cover);
        return isList || isThirdOnTop && pair.Details.Contains(covered);
    }

    /// <summary>Whether the request stands beside a window on another level, and so needs no dark overlay behind it.</summary>
    internal bool SkipsDimming(PopupController level, Context request)
    {
        if (!Screen.IsWide || FindPairInColumns() is not { } pair || !pair.Details.Contains(request)) return false;

        return level.FindPopupFromPool(pair.List.GetType()) != pair.List;
    }

    /// <summary>Whether the request stands beside the window of a main tab.</summary>
    internal bool IsBesideTab(Context request) =>
        Screen.IsWide && FindPairInColumns() is { List: UIBase } pair && pair.Details.Contains(request);

    /// <summary>Whether windows of the first class can stand beside those of the second, from which they were opened.</summary>
    static bool CanOpenBeside(Type window, Type list) => Declarations.Of(window).Lists.Contains(list);

    /// <summary>Returns the popup that shows the request; null if it is still loading or serves another request.</summary>
    static BasePopup? FindPopupFor(Context request, PopupController level) =>
        level.FindPopupFromPool(request.ClassType) is { } popup && popup.Context == request ? popup : null;

    /// <summary>Returns the topmost pair, searching from the bottom of the layers to the top of the panels.</summary>
    Pair? FindPair()
    {
        var pair = TabPair;
        WindowBase? beneath = WndMgr.TabWindows.LastOrDefault();
        bool isPage = beneath != null;
        foreach (var level in (PopupController[])[layers, panels])
        {
            foreach (var request in level.Requests)
            {
                var popup = FindPopupFor(request, level);
                if (pair?.Takes(request) == true)
                    pair.Details.Add(request);
                else if (beneath != null && CanOpenBeside(request.ClassType, beneath.GetType()))
                    pair = new(beneath, isPage, [request]);
                else if (level == layers)
                    pair = null; // Another layer covers the pair.

                beneath = popup;
                isPage = level == layers && popup?.IsSeeThrough == false;
            }
        }

        return pair;
    }

    /// <summary>The current pair, unless its details are centred on top of the list. Only call this on a wide screen.</summary>
    Pair? FindPairInColumns() => KeepIfInColumns(FindPair());

    /// <summary>Returns the pair, or null if its details are centred on top of the list.</summary>
    Pair? KeepIfInColumns(Pair? pair) => pair != null && !CoversList(pair) ? pair : null;

    /// <summary>Returns the popup of the detail's class and level. The other level may have loaded another one.</summary>
    BasePopup? PopupOf(Context detail)
    {
        var level = panels.Requests.Contains(detail) ? panels : layers;
        return level.FindPopupFromPool(detail.ClassType);
    }

    /// <summary>A list and its details: the windows opened from it that can stand beside it, or beside another detail.</summary>
    /// <param name="IsPage">Whether the list is a page, which fills its column and hides the scene behind it.</param>
    /// <param name="Details">The last one is on top. Empty if only a UIBase window stands on the right.</param>
    sealed record Pair(WindowBase List, bool IsPage, List<Context> Details)
    {
        readonly Context? request = (List as BasePopup)?.Context;

        /// <summary>A UIBase window on the right, below the details.</summary>
        public WindowBase? Page { get; init; }

        public bool IsListOpen => List switch
        {
            UIBase tab => tab.Showed,
            BasePopup popup => popup.Context == request,
            _ => false,
        };

        public bool ListContains(SceneObject node) => node.Alive?.FindAbove<Canvas>()?.Root.SceneObject == List.sceneObject;

        public bool Accepts(Type next) => CanOpenBeside(next, List.GetType());

        /// <summary>Whether the next window belongs to the pair. A window opened from a detail covers it, in the same column.</summary>
        public bool Takes(Context next) =>
            Accepts(next.ClassType) || Details.Exists(detail => CanOpenBeside(next.ClassType, detail.ClassType));
    }
}
