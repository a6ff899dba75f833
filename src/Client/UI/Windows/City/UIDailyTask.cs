namespace UI;

[Later("City")]
public sealed class UIDailyTask : HistoricPopup
{
    public Text? dragonLevelText => null;
}
