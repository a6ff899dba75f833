namespace UI;

[Later("Mail")]
public sealed class UIWriteMail : HistoricPopup
{
    public static void WriteTo(UnifyPlayerInfo player) => PopupManager.I.ShowPanel<UIWriteMail>();
}

public sealed class UIWriteMailData : PopupData;
