namespace UI;

/// <summary>Header of an open private conversation.</summary>
public sealed class UIChatPrivateItemDetail : Component
{
    public Text mTimeText, mName;
    public SceneObject HeadQ5, btnBack;

    PlayerIconWidget? playerIconWidget;

    string roomName = "";

    public void InitData(ChatRoom room)
    {
        roomName = room.roomName;
        ChatRoomDisplay.Show(room, mName, mTimeText, playerIconWidget ??= new(HeadQ5));
    }

    /// <summary>Updates the header when the room changes, when a message arrives, and every second.</summary>
    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, Refresh, this);
        EventMgr.RegisterEvent(TEventType.ChatReceiveNewMsg, Refresh, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => Refresh());
    }

    protected override void OnDisable()
    {
        EventMgr.UnregisterEvent(this);
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
    }

    void Refresh()
    {
        if (LChatRoomMgr.I.GetRoomInfo(roomName) is { } room) InitData(room);
    }
}
