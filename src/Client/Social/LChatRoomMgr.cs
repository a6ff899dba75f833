namespace Logic;

[Later("Chat")]
public sealed class LChatRoomMgr : SessionIns<LChatRoomMgr>
{
    public void RequestAllUnionChatRoom() { }
}
