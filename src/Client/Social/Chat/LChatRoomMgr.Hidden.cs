using System.Text.Json;

namespace Logic;

// The private rooms that are listed, and those that the player has put out of sight.
public sealed partial class LChatRoomMgr
{
    /// <summary>In seconds: a private room in which nothing was said for longer is no longer listed.</summary>
    const long ListedFor = 7 * TimeSpan.SecondsPerDay;

    /// <summary>The private rooms that the player has put out of sight, kept on this device.</summary>
    public ChatRedPointIngore ChatRedPointIngore => field ??= ReadIgnored();

    static string RedPointIgnoreKey => $"REDPOINTINGOREKEY_{LPlayer.I.PlayerID}";

    /// <summary>Private rooms of two or more, those with the latest news first. An unread line brings any of them back.</summary>
    public List<ChatRoom> GetCustomRoom()
    {
        long oldest = GameTime.Time / 1000 - ListedFor;
        return [.. allRoomsFromGS.Values.Where(IsListed).OrderByDescending(room => room.CreateTimeOrLastMsgTime)];

        bool IsListed(ChatRoom room)
        {
            if (!room.isCustom) return false;
            if (LChatMessageMgr.I.UnReadOf(room.roomName).num > 0) return true;

            return !IsHidden(room.roomName) && room.CreateTimeOrLastMsgTime >= oldest;
        }
    }

    /// <summary>Whether the player has put this private room out of sight.</summary>
    public bool IsHidden(string roomID) => ChatRedPointIngore.list.Contains(roomID);

    /// <summary>Puts a private room out of sight, until somebody speaks there again.</summary>
    public void HideRoom(string roomID)
    {
        if (!IsHidden(roomID)) ChatRedPointIngore.list.Add(roomID);
        SavePrefers();
        LChatMessageMgr.I.ClearUnRead(roomID);
        LSocialRedPoint.I.SocialRedPointModule.RemoveNodeFromTree(roomID);
    }

    /// <summary>Lists the room again if it was out of sight.</summary>
    public void UnhideRoom(string roomID)
    {
        if (ChatRedPointIngore.list.Remove(roomID)) SavePrefers();
    }

    public void SavePrefers() => KeyStore.Set(RedPointIgnoreKey, JsonSerializer.Serialize(ChatRedPointIngore));

    static ChatRedPointIngore ReadIgnored()
    {
        string stored = KeyStore.GetString(RedPointIgnoreKey);
        return stored == "" ? new() : JsonSerializer.Deserialize<ChatRedPointIngore>(stored) ?? new();
    }
}

/// <summary>The private rooms that the player has put out of sight, as they are stored.</summary>
public sealed class ChatRedPointIngore
{
    public List<string> list { get; init; } = [];
}
