namespace Logic;

/// <summary>An entry in the list of private chats.</summary>
/// <param name="channel">Address of the room or the other player.</param>
/// <param name="latestMessage">The latest message with its sender; null if there is none or the sender is unknown.</param>
/// <param name="timeStamp">UTC time in ticks.</param>
public sealed record ContactListItemData(string channel, string? title, string? latestMessage, long timeStamp);

/// <summary>Maintains the list of private chats with their latest messages.</summary>
sealed class ContactList : SessionIns<ContactList>
{
    readonly Dictionary<string, ContactListItemData> contacts = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Whether the stored conversations and the rooms have been loaded. The list needs both.</summary>
    bool hasSessions, hasRooms;

    /// <summary>Whether the list has been filled or is being filled for the first time, which fires a separate event.</summary>
    bool isInited;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.OnSessionListInited, OnSessions, this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, OnRooms, this);
        EventMgr.RegisterEvent(TEventType.OnSessionUpdate, (string[] ids) => Refill(ids), this);
        EventMgr.RegisterEvent(TEventType.OnSessionListUpdate, OnSessionListUpdate, this);
    }

    /// <summary>Returns the chats, latest first. If the player wants to write to someone new, that person comes first.</summary>
    public List<ContactListItemData> Sorted(UnifyPlayerInfo? privateChatTarget)
    {
        var list = contacts.Values.ToList();
        if (privateChatTarget is { chatAccount: { Length: > 0 } account } && !contacts.ContainsKey(account))
            list.Add(new(account, UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(privateChatTarget), null, GameTime.UtcTicks));
        return [.. list.OrderByDescending(item => item.timeStamp)];
    }

    void OnSessions()
    {
        hasSessions = true;
        FillWhenReady();
    }

    void OnRooms()
    {
        hasRooms = true;
        FillWhenReady();
    }

    /// <summary>Called when the conversations have been loaded, and whenever rooms arrive.</summary>
    void FillWhenReady()
    {
        if (!hasSessions || !hasRooms) return;

        RemoveLostRooms();
        var all = LChat.I.GetSessionList().Keys;
        if (isInited)
        {
            Refill(all);
            return;
        }

        isInited = true;
        Fill(all, () => EventMgr.FireEvent(TEventType.ContactListInited));
    }

    void OnSessionListUpdate()
    {
        bool hasLost = RemoveLostRooms();
        string[] added = [.. LChat.I.GetSessionList().Keys.Where(id => !contacts.ContainsKey(id) && IsContact(id))];
        if (added is not [])
            Refill(added);
        else if (hasLost)
            EventMgr.FireEvent(TEventType.ContactListUpdate);
    }

    /// <summary>Removes chats that no longer exist. Returns whether there were any.</summary>
    bool RemoveLostRooms()
    {
        string[] removedIds = [.. contacts.Keys.Where(id => !IsContact(id))];
        foreach (string id in removedIds) contacts.Remove(id);
        return removedIds is not [];
    }

    /// <summary>Whether the id is a conversation with a single player, or a private room that still exists.</summary>
    static bool IsContact(string id)
    {
        if (!LChat.I.GetSessionList().ContainsKey(id)) return false;
        if (LChat.HasMucRoomFormat(id)) return LChatRoomMgr.I.IsPrivateChatCustomRoom(id);
        return LSocialHelper.GetPlayerIDFromChatAccount(id) >= 0;
    }

    void Refill(IEnumerable<string> ids) => Fill(ids, () => EventMgr.FireEvent(TEventType.ContactListUpdate));

    /// <summary>Updates these entries as soon as all players in them are known, or after two seconds.</summary>
    void Fill(IEnumerable<string> ids, Action done)
    {
        string[] contactIds = [.. ids.Where(IsContact)];
        SocialContentDisplayProxy.RunWhenKnown(contactIds.SelectMany(PeopleIn), () =>
        {
            foreach (string id in contactIds.Where(IsContact))
                contacts[id] = Describe(id, LChat.I.GetSessionList()[id]);
            done();
        });
    }

    static long[] PeopleIn(string id) =>
    [
        LSocialHelper.GetPlayerIDFromChatAccount(id),
        LSocialHelper.GetPlayerIDFromMeta(LChat.I.GetSessionList()[id].latestMessage.payload?.meta),
    ];

    static ContactListItemData Describe(string id, SessionInfo session)
    {
        var room = LChatRoomMgr.I.GetRoomInfo(id);
        string? title = room?.title ?? NameOf(LSocialHelper.GetPlayerIDFromChatAccount(id));
        if (!session.hasLatestMessage)
            return new(id, title, null, room == null ? 0 : DateTimeOffset.FromUnixTimeSeconds(room.CreateTime).UtcTicks);

        var latest = session.latestMessage;
        string? speaker = NameOf(LSocialHelper.GetPlayerIDFromMeta(latest.payload?.meta));
        string? text = speaker == null
            ? null
            : UIChatHelper.FormatSocialContentIntoShortTextWithSender(SocialContentHelper.CreateSocialContent(latest.payload), speaker);
        return new(id, title, text, latest.timeStamp);
    }

    static string? NameOf(long playerId) => SocialContentDisplayProxy.GetUnifyPlayerInfo(playerId) is { } info
        ? UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(info)
        : null;
}
