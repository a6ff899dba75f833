namespace Logic;

[Later("Chat")]
public sealed class LChatRoomMgr : Ins<LChatRoomMgr>
{
    public void RequestAllUnionChatRoom() { }
}
