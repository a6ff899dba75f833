namespace UI;

/// <summary>The head of an open private talk: with whom it is.</summary>
public sealed class UIChatPrivateItemDetail : Component
{
    public Text mTimeText, mName;
    public SceneObject HeadQ5, btnBack;

    PlayerIconWidget? playerIconWidget;

    string roomName = "";

    public void InitData(ChatRoom room)
    {
        roomName = room.roomName;
        RoomLook.Show(room, mName, mTimeText, playerIconWidget ??= new(HeadQ5));
    }

    /// <summary>The room may get another name, or a new line.</summary>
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
