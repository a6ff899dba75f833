namespace UI;

[Later("Shop")]
public sealed class UIAdEventPop : BasePopup;

public sealed class UIAdEventPopData : PopupData
{
    public int adEventId;
}
