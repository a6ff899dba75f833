namespace UI;

/// <summary>The keys that the window on top hears, whichever framework it comes from.</summary>
public static class WindowKeys
{
    public static void Update()
    {
        if (Input.BackDown) GoBack();
        else if (Input.EnterDown && (IsOlderOnTop || !PopupManager.I.Enter())) WndMgr.GetTopStackUI()?.OnEnter();
    }

    /// <summary>An older window, a bubble or a box, was opened from a popup and lies over it.</summary>
    static bool IsOlderOnTop => WndMgr.GetTopStackUI() is { Showed: true, IsPopup: true, MissIfPop: false };

    /// <summary>Closes what is on top: a list that has folded out, a popup or a window.</summary>
    static void GoBack()
    {
        if (SkelnDropdown.FoldOpenOne() || (!IsOlderOnTop && PopupManager.I.PopBack())) return;

        if (WndMgr.GetTopStackUI() is IMainScreen)
            EventMgr.FireEvent(TEventType.BackKeyFree);
        else
            WndMgr.Pop();
    }
}
