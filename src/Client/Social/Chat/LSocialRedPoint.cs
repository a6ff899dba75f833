using G4;

namespace Logic;

/// <summary>Counters of the chat window. There is one for most tabs, and one for each room of the alliance and each private chat.</summary>
public sealed class RedPointConfigSocial : RedPointConfig
{
    public static readonly RedPointDesc Root = new("Root");
    public static readonly RedPointDesc LiveFeedMain = new("LiveFeedMain", Root);
    public static readonly RedPointDesc LiveFeedHot = new("LiveFeedHot", Root);
    public static readonly RedPointDesc LiveFeedFollow = new("LiveFeedFollow", Root);
    public static readonly RedPointDesc Notice = new("Notice", Root);
    public static readonly RedPointDesc ChatHorde = new("ChatHorde", Root);
    public static readonly RedPointDesc ChatAlliance = new("ChatAlliance", Root);
    public static readonly RedPointDesc PrivateChat = new("PrivateChat", Root);

    public IReadOnlyList<RedPointDesc> TreeConfig { get; } =
    [
        Root, LiveFeedMain, LiveFeedHot, LiveFeedFollow, Notice, ChatHorde, ChatAlliance, PrivateChat,
    ];
}

/// <summary>Maintains the red dots of the chat and the feed. The window that shows a room resets its counter.</summary>
public sealed class LSocialRedPoint : SessionIns<LSocialRedPoint>
{
    public RedPointModule SocialRedPointModule { get; } = new(new RedPointConfigSocial());

    public void Init()
    {
        EventMgr.RegisterEvent(
            TEventType.ChatReceiveNewMsg, (string channel, WrapedMessage message) => OnNewMessage(channel, message), this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomDelNtf, (ChatRoomDelNtf notice) => RemoveNode(notice.roomName), this);
        EventMgr.RegisterEvent(TEventType.ContactListInited, UpdatePrivateRedPoints, this);
        EventMgr.RegisterEvent(TEventType.ContactListUpdate, UpdatePrivateRedPoints, this);
        MessageMgr.RegisterMsg<LiveFeedNewPostNtf>(this, _ => CountUnlessShown(RedPointConfigSocial.LiveFeedMain, ChatTabs.Follow));
        MessageMgr.RegisterMsg<LiveFeedDingDongNtf>(this, _ => CountUnlessShown(RedPointConfigSocial.Notice, ChatTabs.Notifications));
    }

    public void UpdateAllianceRedPoints(List<ChatRoom> allRooms) =>
        SetChildren(RedPointConfigSocial.ChatAlliance, allRooms.Select(room => room.roomName));

    /// <summary>Removes a room's counter. Sets it to 0 first; otherwise, the totals above it would still include it.</summary>
    public void RemoveNode(string name)
    {
        SocialRedPointModule.SetRedPointNumOfNode(name, 0);
        SocialRedPointModule.RemoveNodeFromTree(name);
    }

    void UpdatePrivateRedPoints() =>
        SetChildren(RedPointConfigSocial.PrivateChat, SocialContentDisplayProxy.I.GetContactList().Select(contact => contact.channel));

    void SetChildren(RedPointDesc parent, IEnumerable<string> names)
    {
        HashSet<string> expectedNames = [.. names.Where(name => name != "")];
        List<string>? there = [];
        SocialRedPointModule.GetChildsOfNode(parent.NodeName, ref there);
        foreach (string name in there!.Where(name => !expectedNames.Contains(name))) RemoveNode(name);
        foreach (string name in expectedNames) SocialRedPointModule.AddNodeToTree(name, parent.NodeName);
    }

    void OnNewMessage(string channel, WrapedMessage message)
    {
        if (ParentOf(channel) is not { } parent || LSocialReportMgr.I.IsPlayerBlocked(message.SenderID))
            return;

        // Messages in an open conversation must be counted too, so that it moves to the top of the list.
        if (parent == RedPointConfigSocial.PrivateChat) CountUnread(channel, message);
        if (CurrentChat.I.Channel == channel)
        {
            LChatMessageMgr.I.ClearUnRead(channel);
        }
        else if (!message.isSelfSend)
        {
            SocialRedPointModule.AddNodeToTree(channel, parent.NodeName);
            SocialRedPointModule.AddRedPointNumOfNode(channel, 1);
        }
    }

    static void CountUnread(string channel, WrapedMessage message)
    {
        LChatMessageMgr.I.CountUnread(channel, message);
        LChatMessageMgr.I.SaveUnRead(channel);
    }

    /// <summary>Returns null for world and cross-server chat, which aren't counted, and for all until the rooms are known.</summary>
    static RedPointDesc? ParentOf(string channel) =>
        LChatRoomMgr.I.RoomCountFromGS == 0 ? null : LChatRoomMgr.I.GetRoomInfo(channel)?.groupType switch
        {
            null or ChatRoomType.custom => RedPointConfigSocial.PrivateChat,
            ChatRoomType.union => RedPointConfigSocial.ChatAlliance,
            _ => null,
        };

    void CountUnlessShown(RedPointDesc node, ChatTabs tab)
    {
        if (CurrentChat.I.Tab != tab) SocialRedPointModule.AddRedPointNumOfNode(node.NodeName, 1);
    }
}
