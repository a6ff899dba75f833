using Net.Xmpp;

namespace LocalServer;

/// <summary>The names of accounts and rooms in the chat.</summary>
static class ChatAddress
{
    public const string Domain = LocalHost.ChatDomain;

    /// <summary>The client signs in under this game's name.</summary>
    public const string GameId = "j6";

    /// <summary>A client asks a room itself for its history only if the name begins so.</summary>
    const string RoomPrefix = "reserved|";

    const string AccountPrefix = $"gateway2|{GameId}|";
    const string RoomEnding = "@muc." + Domain;

    public static readonly string World = RoomOf("world|1");
    public static readonly string CrossServer = RoomOf("cross|1");

    /// <summary>The name under which the player signs in and stands in rooms.</summary>
    public static string NameOf(long playerId) => AccountPrefix + playerId;

    public static string OfPlayer(long id) => $"{NameOf(id)}@{Domain}";

    public static string RoomOf(string name) => RoomPrefix + name + RoomEnding;

    /// <param name="number">0 for the room that every alliance has.</param>
    public static string OfAlliance(long id, int number = 0) => RoomOf(number == 0 ? $"union|{id}" : $"union|{id}|{number}");

    /// <summary>The alliance to which a room belongs; 0 for any other.</summary>
    public static long AllianceOf(string room)
    {
        const string start = RoomPrefix + "union|";
        if (!room.StartsWith(start, StringComparison.OrdinalIgnoreCase)) return 0;

        return long.TryParse(room[start.Length..].Split('@', '|')[0], out long id) ? id : 0;
    }

    /// <summary>Some programs write addresses in small letters.</summary>
    public static bool IsSame(string address, string other) => address.Equals(other, StringComparison.OrdinalIgnoreCase);

    public static bool IsRoom(string address) => address.EndsWith(RoomEnding, StringComparison.OrdinalIgnoreCase);

    /// <summary>The player of an account, given with or without the domain; 0 for anything else.</summary>
    public static long PlayerOf(string account)
    {
        string name = Stanza.Bare(account).Split('@')[0];
        if (!name.StartsWith(AccountPrefix, StringComparison.OrdinalIgnoreCase)) return 0;

        return long.TryParse(name[AccountPrefix.Length..], out long id) ? id : 0;
    }
}
