using System.Buffers.Text;
using System.Text;
using System.Text.Json;

namespace Logic;

/// <summary>How much of a channel the player hasn't seen. Times are ticks, UTC; 0 is never.</summary>
public sealed class ChatUnRead
{
    public int num { get; set; }
    public long lastRecieveMsgTime { get; set; }
    public long lastReadMsgTime { get; set; }
}

// The counters survive a restart, each in a small file of its own.
public sealed partial class LChatMessageMgr
{
    static readonly ObjectFormat unreadFormat = new(
        "Logic.LChatMessageMgr+ChatUnRead", ("num", ObjectFormat.Kind.Int32), ("lastRecieveMsgTime", ObjectFormat.Kind.Int64),
        ("lastReadMsgTime", ObjectFormat.Kind.Int64));

    public Dictionary<string, ChatUnRead> ChatRoomUnReadMsgDic { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Called when the player looks at the channel.</summary>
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
            D.Warning("The unread lines of {0} aren't stored: {1}", channelID, fault.Message);
        }
    }

    /// <summary>The time until which all lines were read, or are in the number already.</summary>
    long CountedUntil(string channelID) => Math.Max(UnReadOf(channelID).lastReadMsgTime, UnReadOf(channelID).lastRecieveMsgTime);

    /// <summary>
    /// Counts a line as unread, which brings back a talk that the player has put out of sight. The player's own only move the channel to
    /// the top of the list.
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

    /// <summary>Takes a player's lines out of all numbers. Called when he is blocked, before he stands in the list of those.</summary>
    public void ForgetUnreadOf(long playerId)
    {
        var dots = LSocialRedPoint.I.SocialRedPointModule;
        foreach (string id in channels.Keys.ToArray())
        {
            var unread = UnReadOf(id);
            unread.num -= CountAmong(id, unread.num);
            SaveUnRead(id);
            if (dots.GetRedPointNumOfNode(id) is > 0 and var count) dots.SetRedPointNumOfNode(id, count - CountAmong(id, count));
        }

        EventMgr.FireEvent(TEventType.ContactListUpdate);

        // The unread lines are the newest of those that count.
        int CountAmong(string id, int count) => GetChannelRecord(id)
            .Where(line => !line.isSelfSend && !LSocialReportMgr.I.IsPlayerBlocked(line.SenderID))
            .TakeLast(count)
            .Count(line => line.SenderID == playerId);
    }

    void LoadUnRead()
    {
        foreach (string id in LChat.I.GetSessionList().Keys)
            if (ReadUnRead(FileOf(id)) is { } stored) ChatRoomUnReadMsgDic[id] = stored;
    }

    /// <summary>Null also for a broken file, which the next change replaces.</summary>
    static ChatUnRead? ReadUnRead(string file)
    {
        try
        {
            if (!File.Exists(file)) return null;

            // Older games wrote JSON.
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
