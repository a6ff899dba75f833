namespace Logic;

[Later("Chat")]
public sealed class LChatMessageMgr : SessionIns<LChatMessageMgr>
{
    public Dictionary<string, ChatUnRead> ChatRoomUnReadMsgDic { get; } = [];
}

[Later("Chat")]
public sealed class ChatUnRead
{
    /// <summary>In ticks, UTC.</summary>
    public long lastRecieveMsgTime;
}
