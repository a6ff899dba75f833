namespace UI;

[Later("Hero")]
public sealed class HeroInfoPreview : HistoricPopup;

public sealed class HeroInfoPreviewData : PopupData
{
    public int heroCfgId = -1;
}
