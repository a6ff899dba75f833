using System.Text.RegularExpressions;
using Net.Xmpp;

namespace Plorn.Chat;

/// <summary>Chat addresses. Accounts have the form "gateway2|game|character" at the chat's domain; rooms are at a subdomain.</summary>
public static class ChatAddress
{
    const string RoomMark = "@muc.";

    public static string Domain => BuildSettings.Get("chat_server", $"{Names.SharedInstance.env}");

    public static string ForCharacter(string gameId, string characterId) => $"gateway2|{gameId}|{characterId}@{Domain}";

    public static bool IsRoom(string? address) => address?.Contains(RoomMark, StringComparison.OrdinalIgnoreCase) == true;

    public static bool IsSystem(string? address) => Stanza.IsSame(address, $"system@{Domain}");

    /// <summary>Returns the player's id, or -1 if the address isn't that of a player.</summary>
    public static long PlayerOf(string? address)
    {
        var match = Regex.Match(address ?? "", $@"^\w+\|\w+\|(\d+)@{Regex.Escape(Domain)}$", RegexOptions.IgnoreCase);
        return long.TryParse(match.Groups[1].Value, out long id) ? id : -1;
    }

    /// <summary>Whether the sender is a player. In a room, the sender's name comes after the name of the room.</summary>
    public static bool IsFromPlayer(string? sender)
    {
        if (sender == null) return false;

        string account = IsRoom(sender) ? $"{Stanza.Nick(sender)}@{Domain}" : Stanza.Bare(sender);
        return PlayerOf(account) >= 0;
    }
}
