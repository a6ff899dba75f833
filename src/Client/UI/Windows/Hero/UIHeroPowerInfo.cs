namespace UI;

[Later("Hero")]
public sealed class UIHeroPowerInfo : HistoricPopup;

public sealed class UIHeroPowerInfoData : PopupData
{
    public int heroModelID, level, star, starStep, troopIndex;
}
