namespace UI;

/// <summary>Number of unread messages in a private room or, without a room, in all of them.</summary>
public sealed class RedPoint_PrivateChat : Component
{
    public SceneObject redPointGa;

    string roomID = "";

    public void InitRoomID(string room)
    {
        roomID = room;
        RefreshData();
    }

    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.RedPointNumChange, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.ContactListUpdate, RefreshData, this);
        RefreshData();
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void RefreshData()
    {
        int count = roomID != "" ? UnreadIn(roomID) : LChatRoomMgr.I.GetCustomRoom().Sum(room => UnreadIn(room.roomName));
        redPointGa.Active = count > 0;
        SceneObject.Get<Text>().Value = count > 0 ? $"{count}" : "";
    }

    static int UnreadIn(string room) => LChatMessageMgr.I.ChatRoomUnReadMsgDic.GetValueOrDefault(room)?.num ?? 0;
}
