namespace Logic;

/// <summary>A line of the list of private chats.</summary>
/// <param name="channel">The room's address, or the other player's.</param>
/// <param name="latestMessage">Who said what; null while nothing was said.</param>
/// <param name="timeStamp">In ticks, UTC.</param>
public sealed record ContactListItemData(string channel, string? title, string? latestMessage, long timeStamp);

/// <summary>Keeps the list of private chats: with whom, and what was said last.</summary>
sealed class ContactList : SessionIns<ContactList>
{
    readonly Dictionary<string, ContactListItemData> contacts = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The list needs both: the conversations of earlier days, and which rooms there are.</summary>
    bool hasSessions, hasRooms;

    /// <summary>The first filling has an event of its own.</summary>
    bool isInited;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.OnSessionListInited, OnSessions, this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, OnRooms, this);
        EventMgr.RegisterEvent(TEventType.OnSessionUpdate, (string[] ids) => Refill(ids), this);
        EventMgr.RegisterEvent(TEventType.OnSessionListUpdate, OnSessionListUpdate, this);
    }

    /// <summary>The latest first. Somebody to whom the player wants to write stands on top, even when nothing was said yet.</summary>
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

    /// <summary>Called each time one of the two parts has come, and again at a reconnect.</summary>
    void FillWhenReady()
    {
        if (!hasSessions || !hasRooms) return;

        ForgetLost();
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
        bool hasLost = ForgetLost();
        string[] added = [.. LChat.I.GetSessionList().Keys.Where(id => !contacts.ContainsKey(id) && IsContact(id))];
        if (added is not [])
            Refill(added);
        else if (hasLost)
            EventMgr.FireEvent(TEventType.ContactListUpdate);
    }

    /// <summary>Drops the lines of rooms that are gone, since nobody names those after a lost connection.</summary>
    bool ForgetLost()
    {
        string[] gone = [.. contacts.Keys.Where(id => !IsContact(id))];
        foreach (string id in gone) contacts.Remove(id);
        return gone is not [];
    }

    /// <summary>Whether the id stands for a conversation with one player, or for a private room that still exists.</summary>
    static bool IsContact(string id)
    {
        if (!LChat.I.GetSessionList().ContainsKey(id)) return false;
        if (LChat.HasMucRoomFormat(id)) return LChatRoomMgr.I.IsPrivateChatCustomRoom(id);
        return LSocialHelper.GetPlayerIDFromChatAccount(id) >= 0;
    }

    void Refill(IEnumerable<string> ids) => Fill(ids, () => EventMgr.FireEvent(TEventType.ContactListUpdate));

    /// <summary>Writes these lines anew once everybody in them is known.</summary>
    void Fill(IEnumerable<string> ids, Action done)
    {
        string[] wanted = [.. ids.Where(IsContact)];
        SocialContentDisplayProxy.WhenKnown(wanted.SelectMany(PeopleIn), () =>
        {
            foreach (string id in wanted.Where(IsContact))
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
        string? words = speaker == null
            ? null
            : UIChatHelper.FormatSocialContentIntoShortTextWithSender(SocialContentHelper.CreateSocialContent(latest.payload), speaker);
        return new(id, title, words, latest.timeStamp);
    }

    static string? NameOf(long playerId) => SocialContentDisplayProxy.GetUnifyPlayerInfo(playerId) is { } info
        ? UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(info)
        : null;
}
