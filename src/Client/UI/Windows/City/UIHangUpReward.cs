namespace UI;

[Later("City")]
public sealed class UIHangUpReward : HistoricPopup;

[Later("City")]
public sealed class UIHangUpRewardData : PopupData
{
    public List<TypIDVal> rewards = [];
}
