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

    const string Account = $"gateway2|{GameId}|", Rooms = "@muc." + Domain;

    public static readonly string World = RoomOf("world|1"), CrossServer = RoomOf("cross|1");

    /// <summary>The name under which the player signs in and stands in rooms.</summary>
    public static string NameOf(long playerId) => Account + playerId;

    public static string OfPlayer(long id) => $"{NameOf(id)}@{Domain}";

    public static string RoomOf(string name) => RoomPrefix + name + Rooms;

    /// <param name="number">0 for the room that every alliance has.</param>
    public static string OfAlliance(long id, int number = 0) => RoomOf(number == 0 ? $"union|{id}" : $"union|{id}|{number}");

    /// <summary>The alliance to which a room belongs; 0 for any other.</summary>
    public static long AllianceOf(string room)
    {
        const string Start = RoomPrefix + "union|";
        return room.StartsWith(Start, StringComparison.OrdinalIgnoreCase)
            && long.TryParse(room[Start.Length..].Split('@', '|')[0], out long id) ? id : 0;
    }

    /// <summary>Some programs write addresses in small letters.</summary>
    public static bool IsSame(string address, string other) => address.Equals(other, StringComparison.OrdinalIgnoreCase);

    public static bool IsRoom(string address) => address.EndsWith(Rooms, StringComparison.OrdinalIgnoreCase);

    /// <summary>The player of an account, given with or without the domain; 0 for anything else.</summary>
    public static long PlayerOf(string account)
    {
        string name = Stanza.Bare(account).Split('@')[0];
        return name.StartsWith(Account, StringComparison.OrdinalIgnoreCase) && long.TryParse(name[Account.Length..], out long id) ? id : 0;
    }
}
