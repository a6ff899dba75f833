using System.Xml.Linq;
using Net.Xmpp;

namespace LocalServer;

/// <summary>
/// The chat service, which keeps track of who is present and distributes the messages. It implements only the part of the protocol that
/// clients need.
/// </summary>
sealed class ChatFeature(
    World world, SignInFeature signIn, ChatRoomFeature rooms, ChatArchiveFeature archive, MuteFeature mutes, PeopleFeature people,
    FileFeature files)
{
    /// <summary>Maximum length of a message with all its translations, in characters.</summary>
    public const int MaxLineLength = 16_000;

    /// <summary>Code that tells a client that its player is muted.</summary>
    const int Muted = 405;

    /// <summary>In milliseconds: longer than the World room is ever without a message by a neighbour.</summary>
    const long MaxSilence = 600_000;

    readonly List<ChatGuest> guests = [];

    long Now => world.NowMilliseconds;

    /// <summary>
    /// The password is the character's token for the service platform. The name has only one valid spelling, though its case
    /// doesn't matter.
    /// </summary>
    public bool CanSignIn(string name, string password)
    {
        long id = ChatAddress.PlayerOf(name);
        return id > 0 && ChatAddress.IsSame(name, ChatAddress.NameOf(id)) && signIn.CharacterIdOf(password) == id;
    }

    public ChatGuest Enter(string address, Action<XElement> send)
    {
        var guest = new ChatGuest(ChatAddress.PlayerOf(address), address, send) { HeardUntil = Now };
        guests.Add(guest);
        return guest;
    }

    public void Leave(ChatGuest guest) => guests.Remove(guest);

    public void Handle(ChatGuest guest, XElement stanza)
    {
        stanza.SetAttributeValue("from", guest.Address);
        if (stanza.Name == Ns.Client + "iq" && stanza.Type is "get" or "set")
            Answer(guest, stanza);
        else if (stanza.Name == Ns.Client + "presence" && stanza.To != null)
            Move(guest, stanza);
        else if (stanza.Name == Ns.Client + "message" && stanza.To != null)
            HandleMessage(guest, stanza);
    }

    public void OnNeighbourSpeaks(Player player, NeighbourSpeaks _)
    {
        long now = Now;
        foreach (var guest in GuestsOf(player.Id))
        {
            foreach (string talk in guest.Talks)
            {
                foreach (var line in archive.NeighbourLines(talk, player, guest.HeardUntil, now))
                    Deliver(talk, line, guest);
            }

            guest.HeardUntil = now;
        }

        ScheduleNeighbourLine(player.Id);
    }

    /// <summary>If a player is already in the World room when they unlock the chat, they are welcomed now.</summary>
    public void OnStageWon(Player player, StageWon _)
    {
        if (GuestsOf(player.Id).Any(guest => guest.Rooms.Contains(ChatAddress.World)))
            WelcomeNewcomer(player);
    }

    /// <summary>Letters come from the mail service, but clients are notified of new ones through the chat.</summary>
    public void OnMailboxChanged(Player player, MailboxChanged _)
    {
        foreach (var guest in GuestsOf(player.Id))
        {
            guest.Send(new XElement(Ns.Client + "message",
                new XAttribute("type", "chat"),
                new XAttribute("from", ChatAddress.Domain),
                new XAttribute("to", guest.Address),
                new XElement(
                    Ns.Client + "body", """{"payloadTypeInEnum":5,"mailAnnouncePayloadValue":{"message_type":"NewMailToUser"}}""")));
        }
    }

    /// <summary>
    /// Removes the player's clients from a room to which the player no longer belongs. If they try to return, they are refused.
    /// </summary>
    public void OnRoomLeft(Player player, RoomLeft left)
    {
        foreach (var guest in GuestsOf(player.Id))
        {
            if (guest.Rooms.Remove(left.Room)) guest.Send(PresenceIn(left.Room, guest, "unavailable"));
        }
    }

    /// <summary>Sends a room a notice that wasn't written by a player.</summary>
    public void Announce(string room, string content)
    {
        var notice = archive.AddNotice(room, content);
        foreach (var guest in guests.Where(guest => guest.Rooms.Contains(room)).ToArray())
            Deliver(room, notice, guest);
    }

    Player PlayerOf(ChatGuest guest) => world.FindPlayer(guest.PlayerId)!;

    ChatGuest[] GuestsOf(long playerId) => [.. guests.Where(guest => guest.PlayerId == playerId)];

    void Deliver(string talk, ChatLine line, ChatGuest guest)
    {
        if (!ChatAddress.IsRoom(talk) && HasBlocked(guest, line.Speaker)) return;

        guest.Send(line.ToStanza(talk, guest.Address));
    }

    bool HasBlocked(ChatGuest guest, long speaker)
    {
        if (PlayerOf(guest).HasBlocked(speaker)) return true;

        return guest.UsesBlockList && mutes.IsBlocked(guest.PlayerId, speaker);
    }

    void WelcomeNewcomer(Player player)
    {
        if (player.Speech.IsWelcomed || !player.IsOpen("UnlockChatBtn")) return;

        player.Speech.IsWelcomed = true;
        player.Raise(new EnteredChat());
        archive.Welcome(ChatAddress.World, player.Id);
        ScheduleNeighbourLine(player.Id);
    }

    /// <summary>
    /// Schedules the next message by a neighbour in the player's conversations. Schedules nothing if the player isn't in the chat.
    /// </summary>
    void ScheduleNeighbourLine(long playerId)
    {
        var player = world.FindPlayer(playerId)!;
        long now = Now;
        var upcoming = GuestsOf(playerId)
            .SelectMany(guest => guest.Talks)
            .Select(talk => archive.NeighbourLines(talk, player, now, now + MaxSilence).FirstOrDefault())
            .OfType<ChatLine>();
        if (upcoming.MinBy(line => line.Time) is { } next) player.Schedule(new NeighbourSpeaks(), next.Time);
    }

    void Move(ChatGuest guest, XElement presence)
    {
        string room = Stanza.Bare(presence.To!);
        bool isLeaving = presence.Type == "unavailable";
        if (!isLeaving && !rooms.IsMember(guest.PlayerId, room))
        {
            guest.Send(presence.ToError("registration-required"));
            return;
        }

        if (isLeaving)
            guest.Rooms.Remove(room);
        else
            guest.Rooms.Add(room);

        var answer = PresenceIn(room, guest, isLeaving ? "unavailable" : null);
        answer.SetAttributeValue("id", presence.Id);
        guest.Send(answer);
        if (isLeaving) return;

        if (room == ChatAddress.World) WelcomeNewcomer(PlayerOf(guest));
        ScheduleNeighbourLine(guest.PlayerId);
    }

    /// <summary>Returns the notice that tells a client that it has entered or left a room.</summary>
    static XElement PresenceIn(string room, ChatGuest guest, string? type)
    {
        var item = new XElement(
            Ns.RoomUser + "item", new XAttribute("affiliation", "member"), new XAttribute("role", type == null ? "participant" : "none"));
        var itself = new XElement(Ns.RoomUser + "status", new XAttribute("code", "110"));
        return new XElement(Ns.Client + "presence",
            type == null ? null : new XAttribute("type", type),
            new XAttribute("from", $"{room}/{ChatAddress.NameOf(guest.PlayerId)}"),
            new XAttribute("to", guest.Address),
            new XElement(Ns.RoomUser + "x", item, itself));
    }

    void HandleMessage(ChatGuest guest, XElement stanza)
    {
        var target = TargetOf(guest, stanza);
        var words = ChatLine.Read(stanza);
        if (archive.FindSent(target.Talk, guest.PlayerId, words?.Number ?? "") is { } sent)
        {
            // The connection broke before the speaker's client saw this message, so it was sent again.
            if (guest.Rooms.Contains(target.Talk)) Deliver(target.Talk, sent with { Id = stanza.Id ?? sent.Id }, guest);
            return;
        }

        var refusal = GetRefusal(guest, stanza, target, words) ?? ConsumePayment(guest, stanza, target);
        if (refusal != null)
        {
            guest.Send(refusal);
            return;
        }

        if (!target.IsRoom) guest.Partners.Add(target.Talk);
        Broadcast(guest, target, archive.Add(target.Talk, guest.PlayerId, stanza, words!.Text));
    }

    static Target TargetOf(ChatGuest guest, XElement stanza)
    {
        string address = Stanza.Bare(stanza.To!);
        long listener = ChatAddress.PlayerOf(address);
        return new(address, listener, Talk: listener == 0 ? address : ChatLog.TalkOf(guest.PlayerId, listener));
    }

    /// <summary>Sends a message to all its listeners. If neighbours are going to answer it, their answers are scheduled.</summary>
    void Broadcast(ChatGuest speaker, Target target, ChatLine line)
    {
        var listeners = guests
            .Where(other => target.IsRoom ? other.Rooms.Contains(target.Talk) : other.PlayerId == target.Listener)
            .ToArray();
        foreach (var other in listeners) Deliver(target.Talk, line, other);
        if (line.Answers == 0) return;

        foreach (long hearing in listeners.Append(speaker).Select(other => other.PlayerId).Distinct())
            ScheduleNeighbourLine(hearing);
    }

    XElement? GetRefusal(ChatGuest guest, XElement stanza, Target target, Words? words)
    {
        bool isForRoom = stanza.Type == "groupchat";
        bool isHeard = target.IsRoom ? guest.Rooms.Contains(target.Address) : people.FindPerson(target.Listener) != null;
        if (isForRoom != target.IsRoom || !isHeard) return stanza.ToError("item-not-found");
        if (stanza.ToString(SaveOptions.DisableFormatting).Length > MaxLineLength) return stanza.ToError("policy-violation");
        if (!IsAuthentic(guest.PlayerId, words)) return stanza.ToError("forbidden");
        if (!PlayerOf(guest).IsOpen("UnlockChatBtn") || !rooms.CanWrite(guest.PlayerId, target.Address))
            return stanza.ToError("forbidden");
        if (mutes.IsMuted(guest.PlayerId))
            return stanza.ToError("not-allowed", "The player is muted.", Muted);
        return null;
    }

    /// <summary>Uses up the payment for a message to the other servers. Returns the refusal if there is none, otherwise null.</summary>
    XElement? ConsumePayment(ChatGuest guest, XElement stanza, Target target)
    {
        if (!ChatAddress.IsSame(target.Address, ChatAddress.CrossServer)) return null;

        bool isPaid = CrossChatFeature.TryConsumePayment(PlayerOf(guest));
        return isPaid ? null : stanza.ToError("payment-required");
    }

    /// <summary>
    /// Whether a message names its speaker correctly, and its files are the speaker's picture or stored on this server. Readers see the
    /// message under that name, and their clients download the files.
    /// </summary>
    bool IsAuthentic(long speakerId, Words? line)
    {
        if (line is not { IsNotice: false } || line.Speaker != speakerId) return false;

        var speaker = world.FindPlayer(speakerId)!.Describe().unifyInfo;
        return (line.Card == null || IsCardOf(speaker))
            && line.Files.All(address => address == speaker.head.customHead || files.IsStored(address));

        bool IsCardOf(UnifyPlayerInfo person)
        {
            var card = line.Card;
            bool hasName = card.playerID == person.ID && card.playerName == person.head.name;
            bool hasTag = string.IsNullOrEmpty(card.uniNickName) || card.uniNickName == person.unionNickName;
            bool hasOffice = card.kingWarOfficial == 0 || card.kingWarOfficial == person.kingWarOfficial;
            return hasName && hasTag && hasOffice;
        }
    }

    void Answer(ChatGuest guest, XElement question)
    {
        var subject = question.Elements().FirstOrDefault();
        if (subject?.Name == Ns.Archive + "query")
            archive.Answer(guest, question, subject);
        else if (subject?.Name == Ns.Privacy + "query")
            guest.Send(mutes.Answer(guest, question, subject));
        else if (subject?.Name == Ns.RoomAdmin + "query" && question.To is { } room && rooms.IsMember(guest.PlayerId, room))
            guest.Send(question.ToResult(new XElement(subject.Name, rooms.MembersOf(room).Select(ToItem))));
        else if (subject?.Name == Ns.Ping + "ping" || subject?.Name == Ns.Session + "session")
            guest.Send(question.ToResult());
        else if (subject?.Name == Ns.Roster + "query")
            guest.Send(question.ToResult(new XElement(subject.Name)));
        else
            guest.Send(question.ToError("service-unavailable"));
    }

    static XElement ToItem(long member) => new(Ns.RoomAdmin + "item",
        new XAttribute("affiliation", "member"), new XAttribute("nick", ChatAddress.NameOf(member)),
        new XAttribute("jid", ChatAddress.OfPlayer(member)));

    /// <summary>The destination of a message: a room or a person.</summary>
    /// <param name="Listener">The person; 0 for a room.</param>
    /// <param name="Talk">The conversation in which the message is saved.</param>
    readonly record struct Target(string Address, long Listener, string Talk)
    {
        public bool IsRoom => Listener == 0;
    }
}

/// <summary>A client that has signed in to the chat, with the rooms that it is in.</summary>
sealed record ChatGuest(long PlayerId, string Address, Action<XElement> Send)
{
    public HashSet<string> Rooms { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The private conversations in which a neighbour may have something to say.</summary>
    public HashSet<string> Partners { get; } = [];

    public IEnumerable<string> Talks => Rooms.Concat(Partners);

    /// <summary>The server time, in milliseconds, up to which the client has received the neighbours' messages.</summary>
    public long HeardUntil { get; set; }

    /// <summary>
    /// Whether private messages from people on the chat service's own block list are withheld from this client. The game doesn't use that
    /// list.
    /// </summary>
    public bool UsesBlockList { get; set; }
}

/// <summary>It is time for a neighbour to say something to this player.</summary>
sealed record NeighbourSpeaks : PlayerEvent;

/// <summary>The player is being welcomed in the chat, which happens only once.</summary>
sealed record EnteredChat : PlayerEvent;
