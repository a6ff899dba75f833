namespace UI;

[Later("Hero")]
public sealed class UICampTies : HistoricPopup;

[Later("Hero")]
public sealed class UICampTiesRewardPop : HistoricPopup;

[Later("Hero")]
public sealed class TiesRewardData : PopupData
{
    public int HeroID;
}
