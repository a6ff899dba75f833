namespace UI;

[Later("Hero")]
public sealed class UIHeroLvBack : HistoricPopup;

public sealed class UIHeroLvBackData : PopupData
{
    public long tarHeroId;
}
