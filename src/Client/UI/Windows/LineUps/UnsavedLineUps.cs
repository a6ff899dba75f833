namespace UI;

/// <summary>Asks what to do with unsaved line-ups when the player leaves a window.</summary>
static class UnsavedLineUps
{
    public static void Ask(Action discard, Action save) => UIMsgBox.Push(
        EMsgBoxType.two_nc, "", LocalizationMgr.Get("Formation_Text_18"), new(LocalizationMgr.Get("LC_MENU_cancel_cap"), discard),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap"), save) { AcceptsEnter = true });
}
