using System.Text.Json;

namespace Logic;

// The private rooms in the list, and those that the player has hidden
public sealed partial class LChatRoomMgr
{
    /// <summary>In seconds. Private rooms are listed for this long after their creation or latest message.</summary>
    const long ListedDuration = 7 * TimeSpan.SecondsPerDay;

    /// <summary>The private rooms that the player has hidden. Stored on this device.</summary>
    public ChatRedPointIngore ChatRedPointIngore => field ??= ReadIgnored();

    static string RedPointIgnoreKey => $"REDPOINTINGOREKEY_{LPlayer.I.PlayerID}";

    /// <summary>Returns the private rooms, latest message first. Includes hidden and old rooms only if they have unread messages.</summary>
    public List<ChatRoom> GetCustomRoom()
    {
        long oldest = GameTime.Time / 1000 - ListedDuration;
        return [.. allRoomsFromGS.Values.Where(IsListed).OrderByDescending(room => room.CreateTimeOrLastMsgTime)];

        bool IsListed(ChatRoom room)
        {
            if (!room.isCustom) return false;
            if (LChatMessageMgr.I.UnReadOf(room.roomName).num > 0) return true;

            return !IsHidden(room.roomName) && room.CreateTimeOrLastMsgTime >= oldest;
        }
    }

    /// <summary>Whether the player has hidden this private room.</summary>
    public bool IsHidden(string roomID) => ChatRedPointIngore.list.Contains(roomID);

    /// <summary>Hides a private room until the player opens it again or someone else writes in it.</summary>
    public void HideRoom(string roomID)
    {
        if (!IsHidden(roomID)) ChatRedPointIngore.list.Add(roomID);
        SavePrefers();
        LChatMessageMgr.I.ClearUnRead(roomID);
        LSocialRedPoint.I.RemoveNode(roomID);
    }

    /// <summary>Shows the room again if it was hidden.</summary>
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

/// <summary>Storage format of the hidden private rooms.</summary>
public sealed class ChatRedPointIngore
{
    public List<string> list { get; init; } = [];
}
