namespace UI;

/// <summary>Passes the back and Enter keys to the top window of either framework.</summary>
public static class WindowKeys
{
    /// <summary>
    /// Whether the top UIBase window gets the keys before any popup: a bubble or box, or the tutorial's pointing hand.
    /// </summary>
    static bool IsLegacyWindowOnTop => WndMgr.GetTopStackUI() is { Showed: true, MissIfPop: false } window
        && (window.IsPopup || window.Traits.HasFlag(WindowTraits.Points));

    public static void Update()
    {
        if (Input.BackDown)
            GoBack();
        else if (Input.EnterDown)
            Enter();
    }

    static void Enter()
    {
        bool isTaken = !IsLegacyWindowOnTop && PopupManager.I.Enter();
        if (!isTaken) WndMgr.GetTopStackUI()?.OnEnter();
    }

    /// <summary>Closes the topmost element: an open drop-down list, a popup or a window.</summary>
    static void GoBack()
    {
        bool hasFolded = SkelnDropdown.CloseExpanded() || CloseExpanded();
        if (hasFolded) return;

        bool isTaken = !IsLegacyWindowOnTop && PopupManager.I.PopBack();
        if (isTaken) return;

        if (WndMgr.GetTopStackUI() is IMainScreen)
            EventMgr.FireEvent(TEventType.BackKeyUnhandled);
        else
            WndMgr.Pop();
    }

    /// <summary>Closes an element that has opened on top of a UIBase window's page, unless popups cover the page.</summary>
    static bool CloseExpanded()
    {
        if (PopupManager.I.AnyMasked || PopupManager.I.AnyLayer) return false;

        return WndMgr.GetTopStackUI() is { Showed: true } window && window.CloseExpanded();
    }
}
