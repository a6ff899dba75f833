using System.Buffers.Text;
using System.Text;
using System.Text.Json;

namespace Logic;

/// <summary>Number of unread messages in a channel. Times are UTC ticks; 0 means never.</summary>
public sealed class ChatUnRead
{
    public int num { get; set; }
    public long lastRecieveMsgTime { get; set; }
    public long lastReadMsgTime { get; set; }
}

// The counters persist across sessions. Each is stored in its own small file.
public sealed partial class LChatMessageMgr
{
    static readonly ObjectFormat unreadFormat = new(
        "Logic.LChatMessageMgr+ChatUnRead", ("num", ObjectFormat.Kind.Int32), ("lastRecieveMsgTime", ObjectFormat.Kind.Int64),
        ("lastReadMsgTime", ObjectFormat.Kind.Int64));

    public Dictionary<string, ChatUnRead> ChatRoomUnReadMsgDic { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Called when the player views or hides the channel.</summary>
    public void ClearUnRead(string channelID)
    {
        var unread = UnReadOf(channelID);
        bool isNews = unread.num > 0;
        unread.num = 0;
        unread.lastReadMsgTime = Math.Max(GameTime.UtcTicks, GetChannelRecord(channelID).LastOrDefault()?.rawMessage.timeStamp ?? 0);
        SaveUnRead(channelID);
        if (isNews) EventMgr.FireEvent(TEventType.ContactListUpdate);
    }

    public ChatUnRead UnReadOf(string channelID) => ChatRoomUnReadMsgDic.GetOrAdd(channelID);

    public void SaveUnRead(string channelID)
    {
        string file = FileOf(channelID);
        var unread = UnReadOf(channelID);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, unreadFormat.Write(unread.num, unread.lastRecieveMsgTime, unread.lastReadMsgTime));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            D.Warning("The unread messages of {0} can't be saved: {1}", channelID, fault.Message);
        }
    }

    /// <summary>Returns the time up to which all messages have been read or counted.</summary>
    long CountedUntil(string channelID) => Math.Max(UnReadOf(channelID).lastReadMsgTime, UnReadOf(channelID).lastRecieveMsgTime);

    /// <summary>
    /// Counts a message as unread, unless its sender is blocked. If the player has hidden the conversation, it becomes visible again. The
    /// player's own messages only move the channel to the top of the list.
    /// </summary>
    public void CountUnread(string channelID, WrapedMessage line)
    {
        if (LSocialReportMgr.I.IsPlayerBlocked(line.SenderID)) return;

        var unread = UnReadOf(channelID);
        if (!line.isSelfSend)
        {
            unread.num++;
            LChatRoomMgr.I.UnhideRoom(channelID);
        }

        unread.lastRecieveMsgTime = Math.Max(unread.lastRecieveMsgTime, line.rawMessage.timeStamp);
    }

    /// <summary>Subtracts a player's messages from all counters. Called when blocking them, before they are on the block list.</summary>
    public void ClearUnreadOf(long playerId)
    {
        var dots = LSocialRedPoint.I.SocialRedPointModule;
        foreach (string id in channels.Keys.ToArray())
        {
            var unread = UnReadOf(id);
            unread.num -= CountFromPlayer(id, unread.num);
            SaveUnRead(id);
            if (dots.GetRedPointNumOfNode(id) is > 0 and var count) dots.SetRedPointNumOfNode(id, count - CountFromPlayer(id, count));
        }

        EventMgr.FireEvent(TEventType.ContactListUpdate);

        // The unread messages are the newest ones that count.
        int CountFromPlayer(string id, int count) => GetChannelRecord(id)
            .Where(line => !line.isSelfSend && !LSocialReportMgr.I.IsPlayerBlocked(line.SenderID))
            .TakeLast(count)
            .Count(line => line.SenderID == playerId);
    }

    void LoadUnRead()
    {
        foreach (string id in LChat.I.GetSessionList().Keys)
            if (ReadUnRead(FileOf(id)) is { } stored) ChatRoomUnReadMsgDic[id] = stored;
    }

    /// <summary>Returns null if the file is missing or corrupt. It is replaced with the next change.</summary>
    static ChatUnRead? ReadUnRead(string file)
    {
        try
        {
            if (!File.Exists(file)) return null;

            // Files from older versions contain JSON.
            byte[] written = File.ReadAllBytes(file);
            if (written is [(byte)'{', ..]) return JsonSerializer.Deserialize<ChatUnRead>(written);

            object[] stored = unreadFormat.Read(written, out _);
            return new() { num = (int)stored[0], lastRecieveMsgTime = (long)stored[1], lastReadMsgTime = (long)stored[2] };
        }
        catch (Exception fault) when (fault is JsonException or IOException or UnauthorizedAccessException)
        {
            D.Warning("Can't read {0}: {1}", file, fault.Message);
            return null;
        }
    }

    static string FileOf(string channelID)
    {
        string name = Base64Url.EncodeToString(Encoding.UTF8.GetBytes(channelID.ToLowerInvariant()));
        return Path.Combine(Folders.Data, "chat", $"{LPlayer.I.PlayerID}_{name}");
    }
}
