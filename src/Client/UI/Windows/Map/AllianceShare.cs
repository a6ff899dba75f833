namespace UI;

/// <summary>
/// Button that shares something with the alliance. This requires the alliance's chat rooms, which may have to be requested first.
/// </summary>
/// <param name="subject">Returns the id of the object shown in the window. It may have changed by the time the rooms arrive.</param>
public sealed class AllianceShare(Func<long> subject, Action share, Action close)
{
    /// <summary>Id of the subject to share once the rooms have arrived.</summary>
    long? waiting;

    public void Bind(SceneObject? button) =>
        button.OnClick(Click, unless: () => LPlayer.I.IsPlayerInUnion() ? null : MenuOepnUtils.GetLockReason("UnlockUnionBtn"));

    /// <summary>
    /// Shares the subject, if necessary after requesting the rooms. Players without an alliance are taken to the alliance tab instead.
    /// </summary>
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

    /// <summary>The window must call this on <see cref="TEventType.ChatGetAllUnionCustomRooms"/>.</summary>
    public void OnRoomsReceived()
    {
        bool isStillShown = waiting == subject();
        waiting = null;
        if (isStillShown) share();
    }
}
