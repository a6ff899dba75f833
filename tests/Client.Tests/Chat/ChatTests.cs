using Net.Xmpp;

namespace Client.Tests;

/// <summary>The game's chat, with the local service and with a full server.</summary>
public sealed class ChatTests
{
    static readonly string World = LocalServer.ChatAddress.World;

    /// <summary>The players' messages in the world room, without those of the neighbours.</summary>
    static WrapedMessage[] Lines => [.. LChatMessageMgr.I.GetChannelRecord(World).Where(line => line.SenderID < 1_000_000)];

    static string[] Texts => [.. Lines.Select(line => line.rawMessage.payload!.textPayloadValue!.content!)];

    public static TheoryData<bool> Services => Prosody.IsInstalled ? new(false, true) : new(false);

    [Theory, MemberData(nameof(Services))]
    public void Everyone_in_a_room_receives_each_message_once(bool isFull) => Run(isFull, (service, me) =>
    {
        Enter();
        using var other = new ChatUser(service.AccountOf(service.Players[1]), World);

        string theirs = other.Say("Hello");
        LChatMessageMgr.I.SendTextMessage(World, MsgType.PeerToGroup, "Hello <b>you</b>");
        Stage.Until(() => Lines.Length == 2);

        Assert.Equal(["Hello", "Hello you"], Texts);
        Assert.Equal([(theirs, false), (Lines[1].uniqueID, true)], Lines.Select(line => (line.uniqueID, line.isSelfSend)));
        Assert.Empty(LChatMessageMgr.I.GetUnAckedMessages(World));
        other.Next(stanza => stanza.Value.Contains("Hello you"));
    });

    [Theory, MemberData(nameof(Services))]
    public void History_loads_page_by_page_back_to_the_first_message(bool isFull) => Run(isFull, (service, me) =>
    {
        using var other = new ChatUser(service.AccountOf(service.Players[1]), World);
        for (int i = 0; i < 45; i++)
        {
            // For a message stamped with a full second, the client requests that whole second again, which must fit on one page.
            if (i % 9 == 0) Thread.Sleep(1000);
            other.Say($"{i}");
        }

        Host.SetDate(DateTime.UtcNow);
        Enter();
        ReadWholeHistory();

        Assert.Equal(Enumerable.Range(0, 45).Select(i => $"{i}"), Texts);
    });

    /// <summary>As after the alliance has removed the player overnight: its room refuses their requests.</summary>
    [Fact]
    public void A_room_that_no_longer_exists_doesnt_block_the_others() => Run(isFull: false, (_, _) =>
    {
        string lost = LocalServer.ChatAddress.OfAlliance(7);
        LChatMessageMgr.I.OnReceiveMessage(new ChatMessage { from = lost, timeStamp = DateTime.UtcNow.Ticks });
        LChatMessageMgr.I.CatchUp(lost);

        Enter();
        bool hasHistory = false;
        LChatMessageMgr.I.PullNextHistoryMessage(World, (_, isAnswered) => hasHistory = isAnswered);

        // Sleep for the length of real frames, so that the lost room would have time to refuse a request before the next one is sent.
        Stage.Until(() =>
        {
            Thread.Sleep(30);
            return hasHistory;
        }, seconds: 10);
    });

    [Theory, MemberData(nameof(Services))]
    public void A_player_removed_from_a_room_rejoins_and_keeps_receiving_messages(bool isFull) => Run(isFull, (service, me) =>
    {
        using var owner = new ChatUser(service.AccountOf(service.Players[2]), World);
        Enter();
        using var other = new ChatUser(service.AccountOf(service.Players[1]), World);

        ReadWholeHistory();

        // The message is sent before the player can be back.
        service.RemoveFromRoom(me, World);
        other.Say("Still there?");

        Stage.Until(() => Texts.Contains("Still there?"));
    });

    [Theory, MemberData(nameof(Services))]
    public void A_lost_connection_neither_loses_nor_duplicates_messages(bool isFull) => Run(isFull, (service, me) =>
    {
        using var cable = new BreakableConnection(service.AccountOf(me).Port);
        Enter(service.AccountOf(me) with { Port = cable.Port });
        using var other = new ChatUser(service.AccountOf(service.Players[1]), World);
        other.Say("Before");
        Stage.Until(() => Lines.Length == 1);

        cable.Cut();
        Stage.Until(() => !LChat.I.IsOnline);
        other.Say("Meanwhile");
        LChatMessageMgr.I.SendTextMessage(World, MsgType.PeerToGroup, "Unheard");
        cable.Restore();

        Stage.Until(() => Texts.Contains("Unheard") && Texts.Contains("Meanwhile"));
        Stage.Pass(5);
        Assert.Equal(["Before", "Meanwhile", "Unheard"], Texts.Order());
    });

    [Theory, MemberData(nameof(Services))]
    public void Private_messages_reach_their_recipient(bool isFull) => Run(isFull, (service, me) =>
    {
        Enter();
        string account = service.AccountOf(service.Players[1]).Address;
        using var other = new ChatUser(service.AccountOf(service.Players[1]));

        other.Say("Psst", service.AccountOf(me).Address);
        Stage.Until(() => LChatMessageMgr.I.GetChannelRecord(account).Count == 1);
        LChatMessageMgr.I.SendTextMessage(account, MsgType.PeerToPeer, "Yes?");
        other.Next(stanza => stanza.Value.Contains("Yes?"));

        Stage.Until(() => LChatMessageMgr.I.GetChannelRecord(account).Count == 2);
        Assert.Equal([false, true], LChatMessageMgr.I.GetChannelRecord(account).Select(line => line.isSelfSend));
    });

    static void ReadWholeHistory()
    {
        for (int pages = 0; !LChatMessageMgr.I.HasPulledAllHistoryForChannel(World); pages++)
        {
            // The test's clock runs faster than real time, so requests can time out and have to be repeated.
            Assert.True(pages < 200, "The history has no end.");
            bool hasEnded = false;
            LChatMessageMgr.I.PullNextHistoryMessage(World, (_, _) => hasEnded = true);
            Stage.Until(() => hasEnded);
        }
    }

    /// <summary>Prepares the first player's login, without a running game.</summary>
    static void Run(bool isFull, Action<IChatService, long> test) => WindowStage.Run(_ =>
    {
        using IChatService service = isFull ? new ProsodyChatService(3) : new GameChatService(3);
        LPlayer.I.PlayerID = service.Players[0];
        login = service.AccountOf(service.Players[0]);
        try
        {
            test(service, service.Players[0]);
        }
        finally
        {
            SessionManagers.LogOut();
        }
    });

    static XmppAccount? login;

    /// <summary>Signs in as the game does after its login: the server has named the rooms, and the character has a token.</summary>
    static void Enter(XmppAccount? by = null)
    {
        LSocial.Init();
        MessageMgr.Notify(typeof(ChatRoomNtf), new ChatRoomNtf { rooms = [new() { roomName = World, groupType = ChatRoomType.server }] });
        LChat.I.Login(by ?? login!);
        Stage.Until(() => LChatRoomMgr.I.IsRoomConnected(World));
    }
}
