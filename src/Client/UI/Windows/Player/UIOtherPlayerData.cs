namespace UI;

public sealed class UIOtherPlayerIdData : PopupData
{
    public long PlayerID;
}

[Later("Player")]
public sealed class UIOtherPlayerData : BasePopup;
