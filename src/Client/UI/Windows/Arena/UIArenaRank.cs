namespace UI;

[Later("Arena")]
public sealed class UIArenaRank : HistoricPopup;

[Later("Arena")]
public sealed class UIArenaRankData : PopupData
{
    public int OpenTab;
}
