namespace Logic;

/// <summary>
/// Delays chat events until the senders are known, but for two seconds at most, so that windows don't show messages without a name. The
/// delayed events end in "WithAdditionalDataReady".
/// </summary>
public sealed class SocialContentDisplayProxy : SessionIns<SocialContentDisplayProxy>
{
    /// <summary>
    /// Whether the chat is open. In that case, names and alliances are requested again. For the chat bubble on the main screen, data
    /// can be up to a minute old.
    /// </summary>
    static bool IsChatOpen => CurrentChat.I.Tab != null;

    public void Init()
    {
        EventMgr.RegisterEvent(
            TEventType.ChatReceiveNewMsg, (string channel, WrapedMessage message) => OnNewMessage(channel, message), this);
        EventMgr.RegisterEvent(TEventType.ChatCreatePreviewMessage, (WrapedMessage message) => OnPreview(message), this);
        EventMgr.RegisterEvent(TEventType.ChatReceiveHistoryMsg, (int count, string channel) => OnHistory(count, channel), this);
        ContactList.I.Init();
    }

    /// <inheritdoc cref="ContactList.Sorted"/>
    public List<ContactListItemData> GetContactList(UnifyPlayerInfo? privateChatTarget = null) => ContactList.I.Sorted(privateChatTarget);

    /// <summary>Returns only the private rooms.</summary>
    public List<ContactListItemData> GetCustomContactList(UnifyPlayerInfo? privateChatTarget = null) =>
        GetContactList(privateChatTarget).FindAll(item => LChatRoomMgr.I.IsPrivateChatCustomRoom(item.channel));

    /// <summary>Returns the cached information about a player; null if there is none.</summary>
    public static UnifyPlayerInfo? GetUnifyPlayerInfo(long playerID) =>
        LUnifyPlayerInfoCache.I.GetUnifyPlayerInfoFromCache(playerID, out _);

    static void OnNewMessage(string channel, WrapedMessage message)
    {
        if (message.SenderID < 0)
        {
            D.Warning("A message in {0} has no sender: playerID ==-1", channel);
            return;
        }

        // Senders from another server can't be looked up. Their messages contain the necessary data.
        bool isKnown = !message.isSelfSend && message.metaInTable!.ContainsKey("chatServerPlayer");
        RunWhenKnown(isKnown ? [] : [message.SenderID], () =>
            EventMgr.FireEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady, channel, message), anew: IsChatOpen);
    }

    static void OnPreview(WrapedMessage message) =>
        RunWhenKnown([message.SenderID], () => EventMgr.FireEvent(TEventType.ChatCreatePreviewMessageWithAdditionalDataReady, message));

    static void OnHistory(int count, string channel)
    {
        // Older messages have been added at the start, and missed ones at the end.
        var lines = channel == LChatRoomMgr.I.SelfCrossServerChatRoomID ? [] : LChatMessageMgr.I.GetChannelRecord(channel);
        var page = lines.Take(count).Concat(lines.TakeLast(count));
        RunWhenKnown(page.Select(message => message.SenderID), () =>
            EventMgr.FireEvent(TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady, count, channel), anew: IsChatOpen);
    }

    /// <summary>Calls back once all these players are known, or after two seconds.</summary>
    /// <param name="anew">Whether to request even those who are already known.</param>
    internal static void RunWhenKnown(IEnumerable<long> playerIds, Action then, bool anew = false)
    {
        List<long> distinctIds = [.. playerIds.Where(id => id >= 0).Distinct()];
        if (distinctIds is [])
            then();
        else
            LUnifyPlayerInfoCache.I.GetUnifyPlayerInfosAsync(distinctIds, _ => then(), forceUpdate: anew);
    }
}
