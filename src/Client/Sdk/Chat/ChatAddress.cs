using System.Text.RegularExpressions;
using Net.Xmpp;

namespace Plorn.Chat;

/// <summary>How accounts and rooms are named: "gateway2|game|character" at the chat's domain, and rooms at its own part of it.</summary>
public static class ChatAddress
{
    const string RoomMark = "@muc.";

    public static string Domain => BuildSettings.Get("chat_server", $"{Names.SharedInstance.env}");

    public static string OfCharacter(string gameId, string characterId) => $"gateway2|{gameId}|{characterId}@{Domain}";

    public static bool IsRoom(string? address) => address?.Contains(RoomMark, StringComparison.OrdinalIgnoreCase) == true;

    public static bool IsSystem(string? address) => Stanza.IsSame(address, $"system@{Domain}");

    /// <summary>-1 for an address that is no player's.</summary>
    public static long PlayerOf(string? address)
    {
        var match = Regex.Match(address ?? "", $@"^\w+\|\w+\|(\d+)@{Regex.Escape(Domain)}$", RegexOptions.IgnoreCase);
        return long.TryParse(match.Groups[1].Value, out long id) ? id : -1;
    }

    /// <summary>Whether a player's program sent the stanza: in a room the sender's name stands behind the room's.</summary>
    public static bool IsFromPlayer(string? sender)
    {
        if (sender == null) return false;

        string account = IsRoom(sender) ? $"{Stanza.Nick(sender)}@{Domain}" : Stanza.Bare(sender);
        return PlayerOf(account) >= 0;
    }
}
