namespace UI;

/// <summary>The keys that the window on top hears, whichever framework it comes from.</summary>
public static class WindowKeys
{
    /// <summary>An older window lies over the popups: a bubble or a box that one of them has opened, or the hand of a guide.</summary>
    static bool IsOlderOnTop => WndMgr.GetTopStackUI() is { Showed: true, MissIfPop: false } window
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
        bool isTaken = !IsOlderOnTop && PopupManager.I.Enter();
        if (!isTaken) WndMgr.GetTopStackUI()?.OnEnter();
    }

    /// <summary>Closes what is on top: a list that has folded out, a popup or a window.</summary>
    static void GoBack()
    {
        bool hasFolded = SkelnDropdown.FoldOpenOne() || FoldOpenOne();
        if (hasFolded) return;

        bool isTaken = !IsOlderOnTop && PopupManager.I.PopBack();
        if (isTaken) return;

        if (WndMgr.GetTopStackUI() is IMainScreen)
            EventMgr.FireEvent(TEventType.BackKeyFree);
        else
            WndMgr.Pop();
    }

    /// <summary>Closes what has come up over the page of an older window, unless popups cover that.</summary>
    static bool FoldOpenOne()
    {
        if (PopupManager.I.AnyMasked || PopupManager.I.AnyLayer) return false;

        return WndMgr.GetTopStackUI() is { Showed: true } window && window.FoldOpenOne();
    }
}
