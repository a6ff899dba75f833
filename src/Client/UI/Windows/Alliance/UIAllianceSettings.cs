namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceSettings : BasePopup;

public enum UIAllianceSettingStatus { Create, Modify }

public sealed class UIAllianceSettingArgs : PopupData
{
    public UIAllianceSettingStatus status;
}
