namespace UI;

[Later("Map")]
[OverTab(WORLD)]
public sealed class UISearchPopup : HistoricPopup
{
    public void PublicSearchClick() { }
}

public sealed class UISearchData : PopupData
{
    public SearchTargetType SearchType;
    public int SearchIndex = -1;
}

public enum SearchTargetType { ST_None, ST_Monster, ST_Resource, ST_Gather }
