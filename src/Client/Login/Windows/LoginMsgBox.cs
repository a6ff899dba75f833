namespace UI;

/// <summary>A message that interrupts the login or the game. The player can only close it with its buttons.</summary>
public sealed class LoginMsgBox : UIMsgBox, IRequiresAnswer
{
    /// <summary>
    /// Replaces the previous message of this kind if it is still open. The texts must already be localized. Does nothing once the player
    /// has been told that a resource can't be loaded.
    /// </summary>
    public static void Show(string title, string content, MsgBoxBtnParam first, MsgBoxBtnParam? second = null,
        ButtonColorGroup colors = ButtonColorGroup.Default)
    {
        if (Logo.IsShowLoadResFail) return;

        Dismiss();
        PopupManager.I.ShowDialog<LoginMsgBox>(new UIMsgBoxInitData
        {
            Typ = second == null ? EMsgBoxType.one_nc : EMsgBoxType.two_nc,
            Title = title,
            Content = content,
            Btn1data = first,
            Btn2data = second,
            colorGroup = colors,
        });
    }

    /// <summary>Closes the message, if one is open.</summary>
    public static void Dismiss() => PopupManager.I.ClearDialog<LoginMsgBox>();
}
