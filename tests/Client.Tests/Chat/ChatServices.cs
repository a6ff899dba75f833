using LocalServer;
using Net.Xmpp;

namespace Client.Tests;

/// <summary>A chat service with accounts for some players, whose ids are in <see cref="Players"/>.</summary>
interface IChatService : IDisposable
{
    IReadOnlyList<long> Players { get; }

    XmppAccount AccountOf(long player);

    /// <summary>Removes a player from a room, as a moderator can.</summary>
    void RemoveFromRoom(long player, string room);
}

/// <summary>The local server's chat service.</summary>
sealed class GameChatService : IChatService
{
    readonly TempFolder folder = new();
    readonly LocalHost host;
    readonly Dictionary<long, string> tokens;

    public GameChatService(int players)
    {
        host = LocalHost.Start(new ServerOptions(folder.Path, TestTables.Shipped()));
        var world = host.World;
        Players = [.. Enumerable.Range(1, players)
            .Select(number => world.Accounts.AddCharacter(world.Accounts.Open("anonymous", $"{number}"), 1).PlayerId)];
        tokens = Players.ToDictionary(player => player, player => world.Features.Get<SignInFeature>().TokenOf(player));
        foreach (var player in Players.Select(world.FindPlayer)) UnlockChat(player!);
        host.RunInBackground();
    }

    public IReadOnlyList<long> Players { get; }

    /// <summary>Puts the player at the first stage with chat and marks them as already welcomed.</summary>
    static void UnlockChat(LocalServer.Player player)
    {
        const int firstWithChat = 16;
        player.Progress.Stage = firstWithChat;
        player.Speech.IsWelcomed = true;
    }

    public XmppAccount AccountOf(long player) => new(
        LocalServer.ChatAddress.OfPlayer(player), () => tokens[player], "127.0.0.1", int.Parse(host.World.Addresses.Chat.Split(':')[1]));

    public void RemoveFromRoom(long player, string room) => host.World.Post(() => host.World.FindPlayer(player)!.Raise(new RoomLeft(room)));

    public void Dispose()
    {
        host.Dispose();
        folder.Dispose();
    }
}

/// <summary>A separate server that implements the full protocol.</summary>
sealed class ProsodyChatService : IChatService
{
    readonly Prosody server;

    public ProsodyChatService(int players)
    {
        Players = [.. Enumerable.Range(1, players).Select(number => 100_000L + number)];
        server = new Prosody([.. Players.Select(LocalServer.ChatAddress.NameOf)]);
    }

    public IReadOnlyList<long> Players { get; }

    public XmppAccount AccountOf(long player) =>
        new(LocalServer.ChatAddress.OfPlayer(player), () => Prosody.Password, "127.0.0.1", server.Port);

    /// <summary>The last player removes the others. They must own the room, so they must have been the first to enter it.</summary>
    public void RemoveFromRoom(long player, string room)
    {
        using var owner = new ChatUser(AccountOf(Players[^1]), room);
        owner.Ask(Stanza.Iq("set", Stanza.NewId(),
            new System.Xml.Linq.XElement(Ns.RoomAdmin + "query", new System.Xml.Linq.XElement(Ns.RoomAdmin + "item",
            new System.Xml.Linq.XAttribute("nick", LocalServer.ChatAddress.NameOf(player)),
            new System.Xml.Linq.XAttribute("role", "none")))), room);
    }

    public void Dispose() => server.Dispose();
}
