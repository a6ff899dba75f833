namespace UI;

/// <summary>
/// A button that shows something to the alliance. That needs to know the alliance's rooms, which may have to be asked for first.
/// </summary>
/// <param name="subject">The id of what the window shows. It may have gone on to something else when the rooms are known.</param>
public sealed class AllianceShare(Func<long> subject, Action share, Action close)
{
    /// <summary>What was to be shared while the rooms were unknown.</summary>
    long? waiting;

    public void Bind(SceneObject? button) =>
        button.OnClick(Click, unless: () => LPlayer.I.IsPlayerInUnion() ? null : MenuOepnUtils.WhyClosed("UnlockUnionBtn"));

    /// <summary>Shares it, if need be after asking for the rooms. A player without an alliance is led to where he finds one.</summary>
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
            waiting = subject();
            LChatRoomMgr.I.RequestAllUnionChatRoom();
        }
        else
        {
            share();
        }
    }

    /// <summary>Called by the window when it hears <see cref="TEventType.ChatGetAllUnionCustomRooms"/>.</summary>
    public void OnRoomsKnown()
    {
        bool isStillShown = waiting == subject();
        waiting = null;
        if (isStillShown) share();
    }
}
