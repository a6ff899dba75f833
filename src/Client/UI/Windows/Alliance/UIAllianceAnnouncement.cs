namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceAnnouncement : BasePopup;

public sealed class UIAllianceAnnouncementData : PopupData
{
    public string announcement = "";
}
