namespace UI;

/// <summary>A private conversation in the list.</summary>
public sealed class UIChatPrivateListCanvasItem : Component
{
    /// <summary>In seconds. Conversations that have been inactive for longer are really deleted, others only hidden.</summary>
    const long DelChatRoomDay = TimeSpan.SecondsPerDay;

    public SceneObject delBtn, headInfoGa, chosenMark;
    public Text targetInfoName, mTimeText;
    public RedPoint_PrivateChat redPoint;

    PlayerIconWidget? playerIconWidget;
    ChatRoom? shown;

    public void InitData(ChatRoom room)
    {
        shown = room;
        ChatRoomDisplay.Show(room, targetInfoName, mTimeText, playerIconWidget ??= new(headInfoGa));
        redPoint.InitRoomID(room.roomName);
        chosenMark.Active = WndMgr.Get<UIChat>()?.CurrentChannel == room.roomName;
        SceneObject.OnClick(() => WndMgr.Get<UIChat>()?.UpdatePrivateChannel(room));
        delBtn.OnClick(() => UIChatPrivateListCanvas.ConfirmDelete("Chat_Delete", () => Delete(room)));
    }

    protected override void OnEnable() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
    {
        if (shown != null) ChatRoomDisplay.ShowTime(shown, mTimeText);
    });

    protected override void OnDisable() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    static void Delete(ChatRoom room)
    {
        if (room.CreateTimeOrLastMsgTime > GameTime.Time / 1000 - DelChatRoomDay)
            LChatRoomMgr.I.HideRoom(room.roomName);
        else
            LChatRoomMgr.I.DeleteChatRoom(room.roomName);
        EventMgr.FireEvent(TEventType.ContactListUpdate);
    }
}
