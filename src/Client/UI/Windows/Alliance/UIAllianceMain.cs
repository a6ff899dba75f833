namespace UI;

public sealed class UIAllianceMainData : PopupData
{
    /// <summary>Another alliance to show; none for the own one.</summary>
    public AllianceInfo? allianceInfo;
}

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceMain : BasePopup;
