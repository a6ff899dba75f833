namespace UI;

[Later("Mail")]
public sealed class UIWriteMail : HistoricPopup;

public sealed class UIWriteMailData : PopupData;
