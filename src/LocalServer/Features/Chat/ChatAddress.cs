using Net.Xmpp;

namespace LocalServer;

/// <summary>The names of accounts and rooms in the chat.</summary>
static class ChatAddress
{
    public const string Domain = LocalHost.ChatDomain;

    /// <summary>The game's id with which the client signs in.</summary>
    public const string GameId = "j6";

    /// <summary>Clients request a room's history from the room itself only if its name has this prefix.</summary>
    const string RoomPrefix = "reserved|";

    const string AccountPrefix = $"gateway2|{GameId}|";
    const string RoomSuffix = "@muc." + Domain;

    public static readonly string World = RoomOf("world|1");
    public static readonly string CrossServer = RoomOf("cross|1");

    /// <summary>Returns the name with which the player signs in and appears in rooms.</summary>
    public static string NameOf(long playerId) => AccountPrefix + playerId;

    public static string OfPlayer(long id) => $"{NameOf(id)}@{Domain}";

    public static string RoomOf(string name) => RoomPrefix + name + RoomSuffix;

    /// <param name="number">0 for the default room, which every alliance has.</param>
    public static string OfAlliance(long id, int number = 0) => RoomOf(number == 0 ? $"union|{id}" : $"union|{id}|{number}");

    /// <summary>Returns the alliance that a room belongs to; 0 for any other room.</summary>
    public static long AllianceOf(string room)
    {
        const string start = RoomPrefix + "union|";
        if (!room.StartsWith(start, StringComparison.OrdinalIgnoreCase)) return 0;

        return long.TryParse(room[start.Length..].Split('@', '|')[0], out long id) ? id : 0;
    }

    /// <summary>Whether two addresses are the same. Case doesn't matter.</summary>
    public static bool IsSame(string address, string other) => address.Equals(other, StringComparison.OrdinalIgnoreCase);

    public static bool IsRoom(string address) => address.EndsWith(RoomSuffix, StringComparison.OrdinalIgnoreCase);

    /// <summary>Returns the player of an account, which can be given with or without the domain; 0 for anything else.</summary>
    public static long PlayerOf(string account)
    {
        string name = Stanza.Bare(account).Split('@')[0];
        if (!name.StartsWith(AccountPrefix, StringComparison.OrdinalIgnoreCase)) return 0;

        return long.TryParse(name[AccountPrefix.Length..], out long id) ? id : 0;
    }
}
