using System.Text.Json;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Net.Xmpp;

namespace LocalServer.Tests;

public sealed class ChatTests
{
    const string World = "reserved|world|1@muc.chat.localhost";

    readonly TestPlayer player = UnlockChat(TestPlayer.New());

    ChatFeature Chat => player.Feature<ChatFeature>();

    /// <summary>Puts the player at the first stage with chat and marks them as already welcomed.</summary>
    static TestPlayer UnlockChat(TestPlayer newcomer)
    {
        newcomer.Reach(16).Player.Speech.IsWelcomed = true;
        return newcomer;
    }

    [Fact]
    public void Only_a_characters_own_token_opens_the_chat()
    {
        var other = player.Another().LogIn();
        string token = player.Feature<SignInFeature>().TokenOf(player.Id);

        Assert.True(Chat.CanSignIn($"gateway2|j6|{player.Id}", token));
        Assert.False(Chat.CanSignIn($"gateway2|j6|{other.Id}", token));
        Assert.False(Chat.CanSignIn($"gateway2|j6|{player.Id}/another", token));
        Assert.False(Chat.CanSignIn($"gateway2|j6|{player.Id}", token + "0"));
        Assert.False(Chat.CanSignIn("", ""));
    }

    [Theory]
    [InlineData(World, "groupchat", 0, null)]
    [InlineData(World, "groupchat", 1, "forbidden")] // in another player's name
    [InlineData("reserved|union|7@muc.chat.localhost", "groupchat", 0, "item-not-found")]
    [InlineData("nobody@chat.localhost", "chat", 0, "item-not-found")]
    [InlineData("gateway2|j6|999999999@chat.localhost", "chat", 0, "item-not-found")]
    public void A_message_with_a_wrong_sender_or_receiver_is_refused(string to, string type, int idsOff, string? expected)
    {
        var ear = new Listener(player, World);

        ear.Say("Hello", to, type, player.Id + idsOff);

        Assert.Equal(
            expected, (string?)ear.Heard[^1].Descendants().FirstOrDefault(element => element.Name.Namespace == Ns.Stanzas)?.Name.LocalName);
    }

    [Theory]
    [InlineData("""{"imagePayloadValue":{"mediaUrl":"https://stranger/picture.png"}}""")]
    [InlineData("""{"userDefinedPayloadValue":{"data":"{\"shareMailData\":{\"m_Content\":\"LETTER\"}}"}}""")]
    [InlineData("""{"card":{"playerName":"Somebody else"}}""")]
    [InlineData("""{"card":{"kingWarOfficial":1}}""")]
    [InlineData("""{"card":{"customHead":"https://stranger/head.png"}}""")]
    [InlineData("""{"typ":2,"textPayloadValue":{"content":"The alliance is closed"}}""")]
    [InlineData("""{"textPayloadValue":{"content":"LONG"}}""")]
    public void A_message_cant_contain_foreign_files_wrong_senders_or_forged_notices(string payload)
    {
        var ear = new Listener(player, World);
        var letter = new MailModules
        {
            items = [new() { scoutPlayer = new() { head = new() { customHead = "https://stranger/head.png" } } }],
        };
        string text = payload.Replace("LETTER", Convert.ToBase64String(letter.ToBytes())).Replace("LONG", new string('a', 20_000));

        ear.Send(JsonNode.Parse(text)!.AsObject());

        Assert.True(ear.Heard[^1].IsError);
    }

    [Fact]
    public void A_message_arrives_with_the_senders_own_card_and_picture_and_without_extra_elements()
    {
        var ear = new Listener(player, World);
        string address = player.Upload(new Texture(1, 1).Encode())!;

        ear.Send(new()
        {
            ["imagePayloadValue"] = new JsonObject { ["mediaUrl"] = address },
            ["card"] = new JsonObject { ["playerName"] = player.Player.Head.name },
        },
            new XElement(Ns.Archive + "result"));

        Assert.False(ear.Heard[^1].IsError);
        Assert.Contains(address, ear.Heard[^1].Value);
        Assert.Null(ear.Heard[^1].Element(Ns.Archive + "result"));
    }

    /// <summary>After a lost connection, the client repeats messages that weren't confirmed.</summary>
    [Fact]
    public void A_message_to_other_servers_sent_twice_is_charged_and_stored_once()
    {
        player.Player.Progress.Stage = 100;
        player.Player.BottlePost.Paid = 1;
        var ear = new Listener(player, ChatAddress.CrossServer);

        ear.Say("Ahoy", ChatAddress.CrossServer, number: "1_a");
        ear.Say("Ahoy", ChatAddress.CrossServer, number: "1_a");
        Assert.Equal(["Ahoy", "Ahoy"], ear.Lines.Select(line => line.Text));

        ear.Say("Ahoy", ChatAddress.CrossServer, number: "1_b");
        Assert.True(ear.Heard[^1].IsError);
        Assert.Single(player.World.Chats.Peek<ChatLog>().In(ChatAddress.CrossServer));
    }

    [Fact]
    public void Spam_doesnt_fill_the_server()
    {
        var ear = new Listener(player, World);
        var friend = UnlockChat(player.Another().LogIn());
        string noise = new('a', 15_000);

        for (int i = 0; i < 200; i++) ear.Say(noise);
        for (int i = 0; i < 200; i++) ear.Say(noise, ChatAddress.OfPlayer(friend.Id), "chat");
        ear.Say("Hello");

        Assert.InRange(player.World.Chats.ToText().Length, 1_000_000, 2_500_000);
        Assert.Equal("Hello", ear.Lines[^1].Text);
    }

    [Fact]
    public void Five_players_who_report_someone_mute_them_for_an_hour_and_one_player_cannot()
    {
        var loud = UnlockChat(player.Another("loud").LogIn());
        var ear = new Listener(loud, World);
        for (int i = 0; i < 5; i++) player.Send(new PlayerMuteReq { targetId = loud.Id });
        Assert.DoesNotContain(nameof(ChatMuteNtf), loud.Names);

        for (int i = 0; i < 4; i++)
            UnlockChat(player.Another($"{i}").LogIn()).Send(new PlayerMuteReq { targetId = loud.Id });
        ear.Say("Hello");
        Assert.Equal(
            (nameof(ChatMuteNtf), "405"), (loud.Names[^1], (string?)ear.Heard[^1].Element(Ns.Client + "error")?.Attribute("code")));

        player.Pass(3601);
        ear.Say("Hello");
        Assert.False(ear.Heard[^1].IsError);
    }

    [Fact]
    public void Private_messages_of_a_blocked_player_dont_reach_the_blocker()
    {
        var other = UnlockChat(player.Another().LogIn());
        var ear = new Listener(player);
        string address = ChatAddress.OfPlayer(other.Id);
        void Order(XElement content) => Chat.Handle(ear.Guest, Stanza.Iq("set", "1", new XElement(Ns.Privacy + "query", content)));

        Order(new XElement(
            Ns.Privacy + "list", new XAttribute("name", "mutelist"), new XElement(Ns.Privacy + "item", new XAttribute("value", address))));
        Order(new XElement(Ns.Privacy + "active", new XAttribute("name", "mutelist")));
        new Listener(other).Say("Psst", ChatAddress.OfPlayer(player.Id), "chat");
        Assert.Empty(ear.Lines);

        Order(new XElement(Ns.Privacy + "active"));
        new Listener(other).Say("Psst", ChatAddress.OfPlayer(player.Id), "chat");
        Assert.Single(ear.Lines);
    }

    [Fact]
    public void The_alliance_room_announces_who_joins_is_promoted_and_leaves()
    {
        var leader = TestPlayer.Founder();
        var ear = new Listener(leader, ChatAddress.OfAlliance(leader.Alliance.Id));
        var friend = leader.Ally();
        friend.Ask(new ChangeNameReq { name = "Marigold" });
        leader.Ask(
            new UnionMemberClassAdjustReq { targetPlayerID = friend.Id, targetClassID = CUnionClass.IdOf(3) });
        friend.Ask(new QuitUnionReq());
        friend.Ask(new JoinUnionReq { unionID = leader.Alliance.Id });

        Assert.Equal(
            ["A new member has joined", "Marigold is now rank 3", "Marigold has left", "Marigold has joined"],
            ear.Lines.Select(line => line.Text));
        Assert.All(ear.Lines, line => Assert.Equal(friend.Id, line.Speaker));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Neighbours_chat_while_a_player_listens_and_dont_repeat_themselves_in_an_evening(bool inAlliance)
    {
        const int evening = 5 * 60;
        var player = inAlliance ? TestPlayer.InAlliance() : this.player;
        var ear = new Listener(player, inAlliance ? ChatAddress.OfAlliance(player.Alliance.Id) : World);
        var phrases = new Phrases(player.World.Tables).All.ToArray();
        Dictionary<Phrase, int> saidAt = [];
        for (int minute = 0, heard = 0; minute < 24 * 60; minute++)
        {
            player.Pass(60);
            foreach (var (_, _, text) in ear.Lines.Skip(heard))
            {
                // Skip notices of the alliance, which aren't phrases.
                if (phrases.FirstOrDefault(phrase => phrase.Match(text) != null) is not { } phrase) continue;

                if (saidAt.TryGetValue(phrase, out int last))
                    Assert.True(minute - last > evening, $"{text} after {minute - last} minutes");
                saidAt[phrase] = minute;
            }

            heard = ear.Lines.Count;
        }

        Assert.InRange(ear.Lines.Count, 24 * 60 / 8, 24 * 60 / 3);
        Assert.True(ear.Lines.Select(line => line.Speaker).Distinct().Count() > 10);
        Assert.Equal(ear.Lines.Count, ear.Lines.Select(line => line.Id).Distinct().Count());
    }

    [Fact]
    public void The_history_contains_the_received_messages_and_is_the_same_for_two_listeners()
    {
        var ear = new Listener(player, World);
        for (int minute = 0; minute < 60; minute++) player.Pass(60);
        ear.Say("Hello");
        player.Pass(30);
        var late = new Listener(player.Another().LogIn(), World);

        string[] read = [.. late.History()];

        Assert.Equal(20, read.Length);
        Assert.Equal(ear.Lines.Select(line => line.Id).TakeLast(10), read.TakeLast(10));
    }

    [Theory]
    [InlineData("Hello everybody", "greeting")]
    [InlineData("谢谢大家", "thanks")]
    [InlineData("What now?", "question")]
    public void A_players_first_message_gets_two_fitting_replies(string text, string occasion)
    {
        var ear = new Listener(player, World);

        ear.Say(text);
        player.Pass(7);
        Assert.Single(ear.Lines);
        player.Pass(8);
        player.Pass(8);

        string[] heard = [.. ear.Lines.Skip(1).Select(line => line.Text)];
        Assert.Equal(2, heard.Distinct().Count());
        var fitting = new Phrases(player.World.Tables)[occasion];
        Assert.All(heard, answer => Assert.Contains(fitting, phrase => phrase.Match(answer) != null));
    }

    [Fact]
    public void A_neighbour_answers_in_private_and_in_the_readers_language()
    {
        player.Player.Speech.Language = "cn";
        var neighbour = player.Feature<NeighbourFeature>().All[3];
        var ear = new Listener(player);

        ear.Say("I won", ChatAddress.OfPlayer(neighbour.Id), "chat");
        player.Pass(30);

        var answer = Assert.Single(ear.Lines);
        Assert.Equal(neighbour.Id, answer.Speaker);
        Assert.Contains(answer.Text, new Phrases(player.World.Tables)["private"].Select(phrase => phrase.Chinese));
    }

    [Fact]
    public void An_attacked_neighbour_mentions_it_for_a_day_and_doesnt_befriend_the_attacker()
    {
        player.Reach(30);
        player.Grant(Amount.Hero(1005001), Amount.Hero(1005003));
        player.Send(new NewMapCityReq());
        var victim = player.Feature<NeighbourFeature>().All.First(lord => lord.Dice("friendship", player.Id) < .5);
        player.Send(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(victim.Id) });
        player.Pass(600);

        Assert.Contains(Answer(), new Phrases(player.World.Tables)["raided"].Select(phrase => phrase.English));
        Assert.False(TryBefriend());

        player.Pass(24 * 3600);
        Assert.Contains(Answer(), new Phrases(player.World.Tables)["private"].Select(phrase => phrase.English));
        Assert.True(TryBefriend());

        string Answer()
        {
            var ear = new Listener(player);
            ear.Say("Nice walls", ChatAddress.OfPlayer(victim.Id), "chat");
            player.Pass(30);
            return ear.Lines[^1].Text;
        }

        bool TryBefriend()
        {
            player.Send(new FriendApplyReq { targetId = victim.Id });
            player.Pass(60);
            return player.Player.Friendships.Friends.ContainsKey(victim.Id);
        }
    }

    [Fact]
    public void The_messages_of_a_neighbour_stay_theirs_after_they_are_removed_from_a_room()
    {
        const long neighbour = NeighbourFeature.FirstId + 7;
        string room = player.Ask(new CreateChatRoomReq { memberIDs = [neighbour], title = "Two" }).room.roomName;
        var ear = new Listener(player, room);
        ear.Say("How are you?", room);
        player.Pass(60);

        var heard = ear.Lines;

        player.Send(new KickChatRoomMemberReq { roomName = room, memberIDs = [neighbour] });

        Assert.Equal([player.Id, neighbour], heard.Select(line => line.Speaker));
        Assert.Equal(heard.Select(line => line.Id), ear.History(room));
    }

    [Fact]
    public void The_messages_of_members_stay_theirs_when_others_come_or_go()
    {
        var member = TestPlayer.InAlliance();
        string room = ChatAddress.OfAlliance(member.Alliance.Id);
        var ear = new Listener(member, room);
        for (int minute = 0; minute < 60; minute++) member.Pass(60);
        long speaker = ear.Lines[^1].Speaker;
        string[] before = [.. ear.History(room)];
        var book = member.Feature<AllianceBookFeature>();

        book.RemoveMember(book.Open(member.Alliance.Id)!, speaker);
        book.Seat(member.Alliance, NeighbourFeature.FirstId + 299);

        Assert.NotEmpty(before);
        Assert.Equal(before, ear.History(room));
    }

    [Fact]
    public void The_descriptions_of_alliances_are_translated()
    {
        var manifestos = player.Feature<NeighbourFeature>().Alliances.Select(alliance => alliance.Manifesto);

        Assert.All(manifestos, manifesto => Assert.NotNull(Translate(manifesto, "en")));
        Assert.All(manifestos, manifesto => Assert.Matches(@"\p{IsCJKUnifiedIdeographs}", Translate(manifesto, "zh_CN")));
    }

    [Theory]
    [InlineData("Anyone else stuck on stage 23?", "zh_CN", "还有人卡在第23关吗？")]
    [InlineData("欢迎，Ann。我们这些邻居都是电脑玩家，不过有问题尽管问。", "en", "Welcome, Ann. We neighbours are played by the game, but ask whatever you like.")]
    [InlineData("My own words", "zh_CN", null)]
    [InlineData("Morning, all.", "de", null)]
    public void Only_messages_of_neighbours_are_translated(string text, string language, string? expected) =>
        Assert.Equal(expected, Translate(text, language));

    string? Translate(string text, string language)
    {
        var answer = player.Ask(new WebCall($"/plorn/Translate/translate?q={Uri.EscapeDataString(text)}&target={language}"));
        return answer.Status == 200 ? (string?)JsonNode.Parse(answer.Body)!["data"]!["translations"]![0]!["translatedText"] : null;
    }

    /// <summary>A player's client in the chat, without a socket.</summary>
    sealed class Listener
    {
        readonly TestPlayer player;

        public Listener(TestPlayer player, string? room = null)
        {
            this.player = player;
            Guest = player.Feature<ChatFeature>().Enter($"{ChatAddress.OfPlayer(player.Id)}/game", Heard.Add);
            if (room != null)
                Handle(new XElement(Ns.Client + "presence", new XAttribute("to", $"{room}/me")));
        }

        public ChatGuest Guest { get; }
        public List<XElement> Heard { get; } = [];

        public List<(long Speaker, string Id, string Text)> Lines =>
            [.. Heard.Where(stanza => stanza.Element(Ns.Client + "body") != null && !stanza.IsError)
                .Select(stanza => (ChatLine.Read(stanza)!.Speaker, stanza.Id!, ChatLine.Read(stanza)!.Text))];

        public void Say(string text, string to = World, string type = "groupchat", long? speaker = null, string number = "")
        {
            string meta = JsonSerializer.Serialize(new { playerID = speaker ?? player.Id, uniqueMessageID = number });
            string body = JsonSerializer.Serialize(new { meta, textPayloadValue = new { content = text } });
            Say(new XElement(Ns.Client + "body", body), to, type);
        }

        /// <summary>Moves "card" into the player's description of themselves, and "typ" into the metadata.</summary>
        public void Send(JsonObject payload, params XElement[] others)
        {
            var meta = new JsonObject { ["playerID"] = player.Id };
            if (payload.Remove("typ", out var kind)) meta["typ"] = kind;
            if (payload["card"] is JsonObject card)
            {
                card["playerID"] = player.Id;
                card["playerName"] ??= player.Player.Head.name;
                meta["chatServerPlayer"] = card.ToJsonString();
                payload.Remove("card");
            }

            payload["meta"] = meta.ToJsonString();
            Say(others.Prepend(new XElement(Ns.Client + "body", payload.ToJsonString())), World, "groupchat");
        }

        void Say(object content, string to, string type) => Handle(new XElement(Ns.Client + "message",
            new XAttribute("type", type), new XAttribute("to", to), new XAttribute("id", Stanza.NewId()), content));

        /// <summary>Returns the ids of a room's latest page.</summary>
        public IEnumerable<string> History(string room = World)
        {
            Heard.Clear();
            var question = Stanza.Iq("set", "1", new XElement(Ns.Archive + "query"));
            question.SetAttributeValue("to", room);
            Handle(question);
            return Heard.SelectMany(stanza => stanza.Descendants(Ns.Client + "message")).Select(message => message.Id!);
        }

        void Handle(XElement stanza)
        {
            player.World.Post(() => player.Feature<ChatFeature>().Handle(Guest, stanza));
            player.World.Step();
        }
    }
}
