namespace UI;

/// <summary>A message that stops the login. There is no game behind it to return to, so it can only be closed with its buttons.</summary>
public sealed class LoginMsgBox : UIMsgBox, IRequiresAnswer
{
    /// <summary>Replaces any message that is still open. The texts must already be localized.</summary>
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

    /// <summary>Closes the message if an answer arrives after all, so that the login can continue.</summary>
    public static void Dismiss() => PopupManager.I.ClearDialog<LoginMsgBox>();
}
