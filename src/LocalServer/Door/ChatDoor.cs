/*
 * Passes chat traffic between the XMPP server and the chat feature by posting actions to the
 * world. A sign-in is answered through a task, while each connection gets a visitor that forwards
 * its stanzas. Welcome posts Enter before it returns the visitor, because Handle and Leave need
 * the guest that Enter sets.
 */
using System.Xml.Linq;
using Net.Xmpp;

namespace LocalServer;

/// <summary>The chat's socket. Sign-ins and stanzas are queued for the world's loop like all requests.</summary>
sealed class ChatDoor : IXmppHost, IDisposable
{
    readonly World world;
    readonly XmppServer server;

    /// <summary>Uses any free port if the wanted one is 0 or taken.</summary>
    public ChatDoor(World world, int wantedPort)
    {
        this.world = world;
        server = new XmppServer(ChatAddress.Domain, wantedPort, this);
    }

    public int Port => server.Port;

    ChatFeature Chat => world.Features.Get<ChatFeature>();

    public void Dispose() => server.Dispose();

    public Task<bool> CanSignIn(string name, string password)
    {
        var answer = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        // TrySetResult, because an action whose changes couldn't be saved may run twice, and
        // SetResult would throw the second time.
        world.Post(() => answer.TrySetResult(Chat.CanSignIn(name, password)));
        return answer.Task;
    }

    public IXmppGuest Welcome(string address, XmppStream stream)
    {
        var visitor = new Visitor(this, address, stanza => world.SendAfterSave(() => stream.Send(stanza)));
        world.Post(visitor.Enter);
        return visitor;
    }

    sealed class Visitor(ChatDoor door, string address, Action<XElement> send) : IXmppGuest
    {
        readonly Inbox inbox = new(door.world);
        ChatGuest guest = null!;

        public void Enter() => guest = door.Chat.Enter(address, send);

        public void Handle(XElement stanza) => inbox.Post(() => door.Chat.Handle(guest, stanza));

        /// <summary>
        /// Bypasses the inbox, whose limit on pending requests could throw and keep the guest from
        /// leaving.
        /// </summary>
        public void Leave() => door.world.Post(() => door.Chat.Leave(guest));
    }
}
