namespace Public;

public static partial class UIHelper
{
    /// <summary>True while nothing covers the main screen.</summary>
    public static bool CheckUIOpenCountExceptUIMain() =>
        PopupManager.I.FindPopupCountExceptType(null) == 0 && WndMgr.FindPopupCountExceptType<UIMainPopup>() == 0;
}
