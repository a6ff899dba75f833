namespace UI;

/// <summary>
/// A button that shows something to the alliance. That needs to know the alliance's rooms, which may have to be asked for first.
/// </summary>
public sealed class AllianceShare(Action share, Action close)
{
    bool isWaiting;

    public void Bind(SceneObject? button) =>
        button.OnClick(Click, unless: () => LPlayer.I.IsPlayerInUnion() ? null : MenuOepnUtils.WhyClosed("UnlockUnionBtn"));

    /// <summary>Who has no alliance is led to where one can be found, and told why.</summary>
    void Click()
    {
        if (!LPlayer.I.IsPlayerInUnion())
        {
            close();
            MainTabs.ShowAlliance();
            FloatTips.FloatKey("Union_Building_No_Alliance");
        }
        else if (LChatRoomMgr.I.AllUnionCustomRooms is [])
        {
            isWaiting = true;
            LChatRoomMgr.I.RequestAllUnionChatRoom();
        }
        else
        {
            share();
        }
    }

    /// <summary>The window calls it when it hears <see cref="TEventType.ChatGetAllUnionCustomRooms"/>.</summary>
    public void OnRoomsKnown()
    {
        if (!isWaiting) return;

        isWaiting = false;
        share();
    }
}
