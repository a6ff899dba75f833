namespace UI;

/// <summary>The box with which a login stops. Behind it is no game to go back to, so only its buttons close it.</summary>
public sealed class LoginMsgBox : UIMsgBox, IMustBeAnswered
{
    /// <summary>Replaces the one that is up. Texts are localized.</summary>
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

    /// <summary>Closes the box when an answer comes after all, so that the login goes on.</summary>
    public static void Dismiss() => PopupManager.I.ClearDialog<LoginMsgBox>();
}
