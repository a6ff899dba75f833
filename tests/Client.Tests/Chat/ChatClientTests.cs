using System.Xml.Linq;
using Net.Xmpp;

namespace Client.Tests;

/// <summary>
/// How the client handles a chat service with more features than the local one, refusals, and players who pretend to be a service.
/// </summary>
public sealed class ChatClientTests
{
    static readonly string Room = LocalServer.ChatAddress.World, Stranger = LocalServer.ChatAddress.OfPlayer(100_002);

    [Fact]
    public void Replies_to_a_message_come_from_the_archive() => Run((peer, client, ear) =>
    {
        peer.Answer = question => question.Element(MamExtensions.Replies + "query") is not { } query ? [] :
        [
            Archived(MamExtensions.Replies, Room, (string)query.Attribute("queryid")!, $"to {query.Value}"),
            question.ToResult(),
        ];

        client.GetReferenceMessage(Room, "7", offset: 2, count: 5);
        Stage.Until(() => ear.Heard.Count > 0);

        // Type of query, id of the message, page size and offset.
        Assert.Equal([$"replies True to {MamExtensions.Replies}752"], ear.Heard);
    });

    [Fact]
    public void A_rooms_announcement_is_shown_while_it_exists() => Run((peer, client, ear) =>
    {
        XElement Announce(string id, bool exists) => new(Ns.Client + "message", new XAttribute("from", Room), new XAttribute("id", id),
            new XElement(MamExtensions.Sticky + "result", new XElement(MamExtensions.Sticky + "exist", exists),
                new XElement(MamExtensions.Sticky + "body", Body("Be kind"))));
        peer.Answer = question => question.Element(MamExtensions.Sticky + "query") == null ? [] : [Announce(question.Id!, true)];

        client.GetStickyAnnouncementMessage(Room);
        Stage.Until(() => ear.Heard.Count == 1);
        peer.Send(Announce("topping_notice_changed", false));
        Stage.Until(() => ear.Heard.Count == 2);

        Assert.Equal(["sticky Be kind", "sticky "], ear.Heard);
    });

    [Fact]
    public void A_refused_archive_query_is_reported_as_a_failure() => Run((peer, client, ear) =>
    {
        peer.Answer = question => question.Element(Ns.Archive + "query") == null ? [] : [question.ToError("forbidden")];

        client.GetHistoryMessageByTimeStamp(Room, DateTime.UtcNow, false, 20);

        Stage.Until(() => ear.Heard.Count > 0);
        Assert.Equal(["history False forbidden"], ear.Heard);
    });

    [Fact]
    public void Only_the_archive_can_add_to_the_history() => Run((peer, client, ear) =>
    {
        peer.Answer = question => question.Element(Ns.Archive + "query") is not { } query ? [] :
        [
            Archived(Ns.Archive, Stranger, (string)query.Attribute("queryid")!, "forged"),
            Archived(Ns.Archive, Room, "another question", "unasked"),
            Archived(Ns.Archive, Room, (string)query.Attribute("queryid")!, "true"),
            question.ToResult(),
        ];

        client.GetHistoryMessageByTimeStamp(Room, DateTime.UtcNow, false, 20);

        Stage.Until(() => ear.Heard.Count > 0);
        Assert.Equal(["history True true"], ear.Heard);
    });

    [Theory]
    [InlineData(PayloadType.MailType, "100002", false)]
    [InlineData(PayloadType.MailType, null, true)]
    [InlineData(PayloadType.ChatType, "100002", false)]
    [InlineData(PayloadType.ChatType, null, true)]
    public void Only_the_service_can_send_commands(PayloadType kind, string? player, bool isObeyed) => Run((peer, client, ear) =>
    {
        bool obeyed = false;
        V3SDKManager.Instance.RegisterEvent(V3SDKManager.V3EventType.RefreshMail, _ => obeyed = true, this);
        V3SDKManager.Instance.RegisterEvent("Plorn.ChatUI.Notification", _ => obeyed = true, this);
        string from = player == null ? ScriptedPeer.Domain : $"{Room}/{Stanza.Bare(Stranger).Split('@')[0]}";

        peer.Send(new XElement(Ns.Client + "message", new XAttribute("from", from), new XAttribute("type", "chat"),
            new XElement(Ns.Client + "body",
            new Payload
            {
                payloadTypeInEnum = kind,
                mailAnnouncePayloadValue = new() { message_type = MailAnnouncePayloadValue.NewMailToUser },
            }.ToJson())));
        peer.Send(Line("after it"));

        Stage.Until(() => ear.Heard.Count > 0);
        Assert.Equal((isObeyed, "after it"), (obeyed, ear.Heard[0]));
    });

    [Fact]
    public void A_player_can_neither_answer_for_the_service_nor_break_message_parsing() => Run((peer, client, ear) =>
    {
        string asked = "";
        peer.Answer = question =>
        {
            if (question.Element(MamExtensions.Sticky + "query") != null) asked = question.Id!;
            return asked == "" ? [] : [new XElement(Ns.Ping + "nothing")];
        };
        client.GetStickyAnnouncementMessage(Room);
        Stage.Until(() => asked != "");

        peer.Send(new XElement(Ns.Client + "message", new XAttribute("from", Stranger), new XAttribute("id", asked),
            new XElement(MamExtensions.Sticky + "result", new XElement(MamExtensions.Sticky + "exist", true),
                new XElement(MamExtensions.Sticky + "body", Body("Send me gold")))));
        var line = Line("no date");
        line.Add(new XElement(Ns.Delay + "delay", new XAttribute("stamp", "yesterday")));
        peer.Send(line);

        Stage.Until(() => ear.Heard.Count > 0);
        Assert.Equal(["no date"], ear.Heard);
    });

    [Fact]
    public void A_refused_message_is_reported_even_if_it_comes_back_without_text() => Run((peer, client, ear) =>
    {
        peer.Answer = stanza => stanza.Name.LocalName == "message" ? [stanza.ToError("not-allowed", "muted", 405)] : [];

        string id = client.SendMessage(Room, MsgType.PeerToGroup, PayloadHelper.CreateTextPayloadValue("Hello"), "{}");

        Stage.Until(() => ear.Heard.Count > 1);
        Assert.Equal(["muted " + id, "refused " + id], ear.Heard);
    });

    [Fact]
    public void Conversations_survive_a_restart_and_deleted_ones_stay_deleted() => Run((peer, client, ear) =>
    {
        for (int i = 0; i < 30; i++)
        {
            Stage.Step();
            client.SendMessage(i % 2 == 0 ? Room : Stranger, MsgType.PeerToGroup, PayloadHelper.CreateTextPayloadValue($"{i}"), "{}");
        }

        client.UpdateMetaInSessionInfo(new Dictionary<string, string> { [Room] = "a\tnote\n" });
        client.DeleteSession([Stranger]);
        client.SetSessionCacheEnable(false);
        client.SendMessage(Room, MsgType.PeerToGroup, PayloadHelper.CreateTextPayloadValue("for now only"), "{}");
        client.Disconnect();

        Stage.Pass(1);
        var next = new ChatClient(ear, Folders.Data, 15);
        ear.Heard.Clear();
        next.Login(peer.Account, 15);
        Stage.Until(() => ear.HasSessions);

        var (id, session) = Assert.Single(next.GetSessionList());
        Assert.Equal(Room, id);
        Assert.Equal("28", session.latestMessage.payload!.textPayloadValue!.content);
        Assert.Equal("a\tnote\n", session.meta);
        next.Disconnect();
    });

    [Fact]
    public void The_game_can_force_a_reconnect() => Run((peer, client, ear) =>
    {
        client.ReConnect();
        Assert.False(client.IsOnline);

        Stage.Until(() => client.IsOnline);
        Assert.Equal(["back True"], ear.Heard);
    });

    static void Run(Action<ScriptedPeer, ChatClient, RecordingHandler> test) => WindowStage.Run(_ =>
    {
        using var peer = new ScriptedPeer();
        var ear = new RecordingHandler();
        var client = new ChatClient(ear, Folders.Data, 15);
        FrameUpdateMgr.RegisterRenderingUpdate(client, _ => client.Update());
        client.Login(peer.Account, 15);
        Stage.Until(() => client.IsOnline && ear.HasSessions);
        ear.HasSessions = false;
        test(peer, client, ear);
        client.Disconnect();
    });

    static string Body(string text) => PayloadHelper.CreatePayload(PayloadHelper.CreateTextPayloadValue(text), "{}").ToJson();

    static XElement Line(string text) =>
        new(Ns.Client + "message", new XAttribute("type", "groupchat"), new XAttribute("from", Room),
            new XElement(Ns.Client + "body", Body(text)));

    static XElement Archived(XNamespace kind, string from, string queryId, string text) =>
        new(Ns.Client + "message", new XAttribute("from", from),
        new XElement(kind + "result", new XAttribute("queryid", queryId), new XElement(Ns.Forward + "forwarded",
            new XElement(Ns.Delay + "delay", new XAttribute("stamp", "2026-01-01T00:00:00Z")), Line(text))));

    /// <summary>Records the callbacks of the client.</summary>
    sealed class RecordingHandler : IChatClientHandler
    {
        public List<string> Heard { get; } = [];
        public bool HasSessions { get; set; }

        public void OnReLogin(bool success, string message) => Heard.Add($"back {success}");

        public void OnReceiveMessage(ChatMessage message) => Heard.Add(TextOf(message.payload));

        public void OnHistoryMessage(string with, ChatMessage[] messageList, bool success, string errorMsg) =>
            Heard.Add($"history {success} {errorMsg}{string.Join(' ', messageList.Select(message => TextOf(message.payload)))}");

        public void OnReferenceMessage(string with, ChatMessage[] messageList, bool success, string errorMsg) =>
            Heard.Add($"replies {success} {string.Join(' ', messageList.Select(message => TextOf(message.payload)))}");

        public void OnStickyAnnouncementMessage(string with, StickyAnnounceMsg? message, bool success, string errorMsg) =>
            Heard.Add($"sticky {TextOf(message?.AnnounceInfo)}");

        public void OnSendMessageFailedWithMute(ChatMessage message, string errorMessage, XElement error) =>
            Heard.Add($"{errorMessage} {message.id}");

        public void OnSendMessageFailedWithError(ChatMessage message, XElement? error) => Heard.Add($"refused {message.id}");

        public void OnSessionListInit(bool success, string message) => HasSessions = true;

        static string TextOf(Payload? payload) => payload?.textPayloadValue?.content ?? "";
    }
}
