namespace UI;

[Later("Player")]
public sealed class UiPlayerInfoIcon : HistoricPopup;

public sealed class UiPlayerInfoIconData : PopupData
{
    public RawImage? iconData;
}
