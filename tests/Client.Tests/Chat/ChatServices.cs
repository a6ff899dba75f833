using LocalServer;
using Net.Xmpp;

namespace Client.Tests;

/// <summary>A chat service with the accounts of some players, whose ids it gives.</summary>
interface IChatService : IDisposable
{
    IReadOnlyList<long> Players { get; }

    XmppAccount AccountOf(long player);

    /// <summary>As a moderator does.</summary>
    void PutOut(long player, string room);
}

/// <summary>The game's own.</summary>
sealed class HomeService : IChatService
{
    readonly TempFolder folder = new();
    readonly LocalHost host;
    readonly Dictionary<long, string> tokens;

    public HomeService(int players)
    {
        host = LocalHost.Start(new ServerOptions(folder.Path, TestTables.Shipped()));
        var world = host.World;
        Players = [.. Enumerable.Range(1, players)
            .Select(number => world.Accounts.AddCharacter(world.Accounts.Open("anonymous", $"{number}"), 1).PlayerId)];
        tokens = Players.ToDictionary(player => player, player => world.Features.Get<SignInFeature>().TokenOf(player));
        foreach (var player in Players.Select(world.FindPlayer)) MayTalk(player!);
        host.RunInBackground();
    }

    public IReadOnlyList<long> Players { get; }

    /// <summary>Has come so far, and was welcomed already.</summary>
    static void MayTalk(LocalServer.Player player)
    {
        const int firstWithChat = 16;
        player.Progress.Stage = firstWithChat;
        player.Speech.IsWelcomed = true;
    }

    public XmppAccount AccountOf(long player) => new(
        LocalServer.ChatAddress.OfPlayer(player), () => tokens[player], "127.0.0.1", int.Parse(host.World.Addresses.Chat.Split(':')[1]));

    public void PutOut(long player, string room) => host.World.Post(() => host.World.FindPlayer(player)!.Raise(new RoomLeft(room)));

    public void Dispose()
    {
        host.Dispose();
        folder.Dispose();
    }
}

/// <summary>One that follows the protocol to the letter.</summary>
sealed class FullService : IChatService
{
    readonly Prosody server;

    public FullService(int players)
    {
        Players = [.. Enumerable.Range(1, players).Select(number => 100_000L + number)];
        server = new Prosody([.. Players.Select(LocalServer.ChatAddress.NameOf)]);
    }

    public IReadOnlyList<long> Players { get; }

    public XmppAccount AccountOf(long player) =>
        new(LocalServer.ChatAddress.OfPlayer(player), () => Prosody.Password, "127.0.0.1", server.Port);

    /// <summary>Whoever entered a room first looks after it.</summary>
    public void PutOut(long player, string room)
    {
        using var owner = new Talker(AccountOf(Players[^1]), room);
        owner.Ask(Stanza.Iq("set", Stanza.NewId(),
            new System.Xml.Linq.XElement(Ns.RoomAdmin + "query", new System.Xml.Linq.XElement(Ns.RoomAdmin + "item",
            new System.Xml.Linq.XAttribute("nick", LocalServer.ChatAddress.NameOf(player)),
            new System.Xml.Linq.XAttribute("role", "none")))), room);
    }

    public void Dispose() => server.Dispose();
}
