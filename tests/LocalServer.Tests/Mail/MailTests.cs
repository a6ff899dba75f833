/*
 * Tests the mailbox through both of its entrances: game messages that claim gifts, and web
 * requests under /plorn/Mail that send, list, read and delete letters. The helper Send puts a
 * letter from the game straight into a mailbox through MailFeature, while Letter builds the form
 * body that a client posts to write to others. Tests with several people create them from the
 * first player with Another or Ally. Time passes through Pass during a session or through Restart,
 * which also shows what is saved and what a login changes.
 */
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

public sealed class MailTests
{
    const int Ferrywoman = 17111001;

    /// <summary>
    /// The web requests below address this same box by its number, 4.
    /// </summary>
    static readonly MailBoxType News = MailBoxTypeSystem;

    /// <summary>
    /// Without rewards this sends a letter that has no gift, which several tests need beside those
    /// with one.
    /// </summary>
    static void Send(TestPlayer receiver, params Amount[] rewards) =>
        receiver.Feature<MailFeature>().Send(receiver.Player, Ferrywoman, rewards: rewards);

    /// <summary>
    /// Keeps the order of the page, as the paging test compares positions. A missing node throws
    /// and so fails the test.
    /// </summary>
    static long[] Ids(JsonNode page) => [.. page["info"]!.AsArray().Select(letter => (long)letter!["base"]!["nmid"]!)];

    static string Letter(string title, string text, int box, params long[] receivers)
    {
        // Title and body travel as Base64 text of the serialized message inside the JSON.
        static string Pack(IMessage message) => Convert.ToBase64String(message.ToBytes());
        static MailText Words(string words) => new() { fallbackText = words };

        // Besides the text, each posted letter claims to bring a million diamonds. The test of a
        // player's letter relies on this to show that the attachment is dropped on delivery.
        var body = new MailModules
        {
            items =
            [
                new() { mailModuleCfgID = MailFeature.TextModule, text = Words(text) },
                new() { mailModuleCfgID = MailFeature.RewardModule, reward = new() { attachment = [Amount.Diamonds(1_000_000)] } },
            ],
        };
        var payload = new JsonObject
        {
            ["receivers"] = new JsonArray([.. receivers.Select(id => new JsonObject { ["id"] = id })]),
            ["mail"] = new JsonObject
            {
                ["base"] = new JsonObject { ["box_id"] = box },
                ["brief"] = Pack(new MailTitle { subhead = Words(title), mailCfgID = Ferrywoman }),
                ["body"] = Pack(body),
            },
        };
        // Base64 may contain +, / and =, which have a meaning of their own in form data, so the
        // JSON must be escaped.
        return $"payload={Uri.EscapeDataString($"{payload}")}";
    }

    [Fact]
    public void A_letter_reaches_an_offline_player_and_survives_a_restart()
    {
        var player = TestPlayer.New();
        // Logging out first makes the letter arrive while the player is offline. The restart then
        // shows that it was saved.
        player.Send(new LogoutReq());
        player.Feature<MailFeature>()
            .Send(player.Player, Ferrywoman, ["Rowan", 12, new Coord { X = 5000, Z = 7000 }], [Amount.Diamonds(20)]);
        player = player.Restart();

        var letter = Assert.Single(player.Player.Mailbox.In(News));
        // Each argument is stored in the field for its type, so strv is filled for the name only
        // and stays empty for the number and the coordinate.
        Assert.Equal(["Rowan", "", ""], letter.title.headline.args.Select(arg => arg.strv));
        Assert.Equal(7000, letter.content.items[0].text.args[2].coordv.Z);
        Assert.Equal(20, letter.content.items[1].reward.attachment.Single().val);
    }

    [Fact]
    public void A_neighbour_who_saw_the_player_in_the_chat_writes_once()
    {
        var player = TestPlayer.New();
        player.Player.Raise(new EnteredChat());
        player.Pass(200);

        var letter = Assert.Single(player.Player.Mailbox.In(MailBoxTypePersonal));
        // The sender must be a neighbour that the server knows, so that the player can look the
        // writer up.
        Assert.NotNull(player.Feature<NeighbourFeature>().Find(letter.from.id));
        Assert.Equal("Letter_seen_in_chat_text", letter.content.items[0].text.args[0].strv);
    }

    [Fact]
    public void A_gift_can_be_claimed_once()
    {
        var player = TestPlayer.New();
        Send(player, Amount.Diamonds(20));
        var claim = new GetAttachmentReq { mailID = player.Player.Mailbox.Letters[0].mailID };
        // Read after the letter has arrived, since the gift is paid only when it is claimed.
        long before = player.Player.Assets.Diamonds;

        player.Send(claim);
        Assert.Equal(["AssetNtf", "GetAttachmentAck"], player.Names);
        Assert.Equal(before + 20, player.Player.Assets.Diamonds);
        // Repeats the very same request: the letter still exists, so the code differs from the one
        // for an unknown id below.
        player.AssertRefused(claim, ErrCodeMailAlreadyCollected);
        player.AssertRefused(new GetAttachmentReq { mailID = 1 }, ErrCodeMailNotFound);
    }

    [Fact]
    public void Claiming_a_mailbox_pays_all_pending_gifts_and_marks_everything_read()
    {
        var player = TestPlayer.New();
        // The gifts are worth 1 + 2 + ... + 10 = 55 diamonds. An eleventh letter without a gift
        // follows, which must be marked read too.
        for (int gift = 1; gift <= 10; gift++) Send(player, Amount.Diamonds(gift));
        Send(player);
        // Letters starts with the oldest one, so this claims the gift of 1 diamond in advance. 9
        // gifts worth 54 remain for the request below.
        player.Send(new GetAttachmentReq { mailID = player.Player.Mailbox.Letters[0].mailID });
        long before = player.Player.Assets.Diamonds;

        Assert.Equal(9, player.Ask(new GetAttachmentAllReq { boxID = News }).num);
        Assert.Equal(before + 54, player.Player.Assets.Diamonds);
        Assert.All(player.Player.Mailbox.Letters, letter => Assert.True(letter.isRead));
        Assert.Equal(0, player.Ask(new GetAttachmentAllReq { boxID = News }).num);
    }

    [Fact]
    public void Letters_expire_only_at_a_login_and_only_once_their_gifts_are_claimed()
    {
        var player = TestPlayer.New();
        Send(player, Amount.Diamonds(20));
        Send(player, Amount.Diamonds(30));
        Send(player, Amount.Diamonds(40));
        // One second more than 30 days makes the three letters old enough to expire, but nothing
        // is removed while the session lasts.
        player.Pass(TimeSpan.FromDays(30).TotalSeconds + 1);
        // Read before the first claim, so the final sum covers the three gifts: 20 + 30 + 40 = 90.
        long before = player.Player.Assets.Diamonds;

        player.Ask(new GetAttachmentReq { mailID = player.Player.Mailbox.Letters[0].mailID });
        Assert.Contains(player.Player.Mailbox.Letters, letter => letter.isGetAttachment);
        // The restart removes the claimed letter. The other two are just as old but stay, because
        // their gifts are still pending.
        player = player.Restart();
        Assert.DoesNotContain(player.Player.Mailbox.Letters, letter => letter.isGetAttachment);

        Assert.Equal(2, player.Ask(new GetAttachmentAllReq { boxID = News }).num);
        Assert.Equal(before + 90, player.Player.Assets.Diamonds);
        // Now that these gifts are claimed as well, the next restart removes their letters.
        Assert.DoesNotContain(player.Restart().Player.Mailbox.Letters, letter => letter.haveAttachment);
    }

    [Fact]
    public void Pages_lead_from_any_letter_to_both_ends()
    {
        var player = TestPlayer.New();
        for (int count = 0; count < 50; count++) Send(player);
        // In lists the newest letter first, whereas Letters ends with it. The expected ranges
        // below depend on this order.
        long[] all = [.. player.Player.Mailbox.In(News).Select(letter => letter.mailID)];
        // A page holds up to 20 letters and leaves out the one it starts from. A start of 0 means
        // the newest end of the box.
        long[] Page(long start, bool newer) =>
            Ids(player.Web("GET", $"/plorn/Mail/mail/list/detail?box_id=4&start_nmid={start}&direction={(newer ? "true" : "false")}"));

        Assert.Equal(all[..20], Page(0, newer: false));
        Assert.Equal(all[40..], Page(all[39], newer: false));
        // Going towards newer letters, the page holds the 20 next to the start, not the 20 newest,
        // and still lists the newest first.
        Assert.Equal(all[10..30], Page(all[30], newer: true));
        // Only ten letters are newer than this one, so the page is shorter.
        Assert.Equal(all[..10], Page(all[10], newer: true));
    }

    [Fact]
    public void Reading_and_deleting_change_the_counts_and_keep_letters_with_gifts()
    {
        var player = TestPlayer.New();
        Send(player);
        Send(player, Amount.Diamonds(20));
        Send(player);
        long[] ids = [.. player.Player.Mailbox.Letters.Select(letter => letter.mailID)];

        player.Web("PUT", "/plorn/Mail/mail/read", $"nmid={ids[2]}&mark_read=true");
        // Asks to delete the first two letters, but the second still has its gift and must stay.
        // With the third one marked read, 2 letters remain and 1 of them is unread.
        player.Web("DELETE", $"/plorn/Mail/mail?nmid_list={ids[0]},{ids[1]}");

        var counts = player.Web("GET", "/plorn/Mail/login")["box_info"]!.AsArray();
        Assert.Equal(7, counts.Count);
        // The boxes are listed by number starting at 1, so box 4 has the index 3.
        Assert.Equal((2, 1), ((int)counts[3]!["total"]!, (int)counts[3]!["unread"]!));
    }

    [Fact]
    public void Another_player_cant_flood_the_mailbox_of_an_offline_player()
    {
        var reader = TestPlayer.New();
        var writer = reader.Another().LogIn();
        // This letter is older than the flood, so it would be the first to go if age alone
        // decided.
        Send(reader, Amount.Diamonds(5));
        int before = reader.Player.Mailbox.Letters.Count;

        for (int i = 0; i < 320; i++)
            writer.Web("POST", "/plorn/Mail/new/mail", Letter($"{i}", "Buy gold!", box: 2, reader.Id));

        var letters = reader.Player.Mailbox.Letters;
        // Of the 320 letters 300 remain, and the last one sent is among them. A new letter
        // therefore pushes out an earlier one instead of being turned away.
        Assert.Equal(before + 300, letters.Count);
        Assert.Contains(letters, letter => letter.haveAttachment);
        Assert.Equal("319", letters[^1].title.subhead.fallbackText);
    }

    [Fact]
    public void A_players_letter_contains_only_text_under_the_writers_own_name()
    {
        var writer = TestPlayer.New();
        var reader = writer.Another().LogIn();

        // An empty object is the answer to a letter that was accepted; a refusal carries "err".
        Assert.Empty(writer.Web("POST", "/plorn/Mail/new/mail", Letter("Hello", "How is your castle?", box: 2, reader.Id)).AsObject());

        var letter = Assert.Single(reader.Player.Mailbox.In(MailBoxTypePersonal));
        // The payload names no writer, so the server must take id and name from the player who
        // posts it.
        Assert.Equal((writer.Id, writer.Player.Head.name), (letter.from.id, letter.title.headline.args[1].strv));
        Assert.Equal(
            ("Hello", "How is your castle?"), (letter.title.subhead.fallbackText, letter.content.items.Single().text.fallbackText));
        // The title was posted with the template of the ferrywoman. It must be replaced, or a
        // player could write in the name of a character.
        Assert.Equal(MailFeature.PersonalTemplate, letter.title.mailCfgID);
        Assert.False(letter.haveAttachment);
    }

    [Fact]
    public void Characters_of_the_story_write_once_each_as_days_and_stages_pass()
    {
        const int herbWife = 17111003, lamplighter = 17111004, neighbours = 17111009;
        var player = TestPlayer.New();
        // Identifies the letters by their template, in the order of arrival.
        int[] Letters() => [.. player.Player.Mailbox.Letters.Select(letter => letter.title.mailCfgID)];

        player.Player.Raise(new FightLost());
        // A lost fight alone brings no letter to a new player.
        Assert.Empty(Letters());

        player.Player.Progress.Stage = 5;
        player.Player.Raise(new StageWon(4));
        // By the time stage 4 is won and another fight is lost, two letters have arrived. The
        // later assertions repeat them to show that neither is sent again.
        player.Player.Raise(new FightLost());
        Assert.Equal([Ferrywoman, herbWife], Letters());

        // Half an hour past midnight is still too early for the next letter. It has arrived after
        // the restart four hours later.
        var pastMidnight = DayTasks.MidnightAfter(player.Player.Now).AddMinutes(30);
        player = player.Restart((pastMidnight - player.Player.Now).TotalSeconds);
        Assert.Equal([Ferrywoman, herbWife], Letters());
        player = player.Restart(secondsDown: 4 * 3600);
        Assert.Equal([Ferrywoman, herbWife, lamplighter], Letters());

        player.Player.Progress.Stage = 9;
        player.Player.Raise(new StageWon(8));
        Assert.Equal([Ferrywoman, herbWife, lamplighter, neighbours], Letters());
    }

    [Fact]
    public void A_neighbour_answers_within_half_a_minute()
    {
        var player = TestPlayer.New();

        player.Web("POST", "/plorn/Mail/new/mail", Letter("Hello", "How are you?", box: 2, NeighbourFeature.FirstId));
        player.Pass(30);

        var answer = Assert.Single(player.Player.Mailbox.In(MailBoxTypePersonal));
        Assert.Equal((NeighbourFeature.FirstId, "Hello"), (answer.from.id, answer.title.subhead.fallbackText));
        // The posted text is a question, and the answer refers to a text key for questions. Only
        // the beginning is compared, as the key may end differently.
        Assert.StartsWith("Letter_answer_question", answer.content.items.Single().text.args.Single().strv);
    }

    [Fact]
    public void Letters_from_blocked_players_are_not_delivered()
    {
        var player = TestPlayer.New();
        var other = player.Another().LogIn();
        // The receiver blocks the writer, not the other way round.
        other.Ask(new PlayerChatBlockReq { targetId = player.Id, action = ChatBlockAction.ChatBlockAdd });
        player.Web("POST", "/plorn/Mail/new/mail", Letter("Hello", "Why so silent?", box: 2, other.Id));
        Assert.Empty(other.Player.Mailbox.In(MailBoxTypePersonal));

        other.Ask(new PlayerChatBlockReq { targetId = player.Id, action = ChatBlockAction.ChatBlockRm });
        player.Web("POST", "/plorn/Mail/new/mail", Letter("Hello", "Why so silent?", box: 2, other.Id));
        // Exactly one letter shows that the earlier one was dropped and not merely held back until
        // the block ended.
        Assert.Single(other.Player.Mailbox.In(MailBoxTypePersonal));
    }

    [Fact]
    public void Letters_are_dated_by_their_event_and_expire_by_their_arrival()
    {
        // 40 days, which is beyond the 30 days after which letters may expire.
        const int longerThanLettersLast = 40 * 24 * 3600;
        var player = TestPlayer.New();
        player.Web("POST", "/plorn/Mail/new/mail", Letter("Hello", "How are you?", box: 2, NeighbourFeature.FirstId));
        long written = player.Player.NowMilliseconds;

        // The server stops before the neighbour has answered, so the answer falls due during the
        // downtime and is delivered at the restart.
        player = player.Restart(longerThanLettersLast);

        // The letter carries the time at which it was due, within 30 seconds of the writing. It
        // must still be there although that date is 40 days old, so its age is counted from the
        // arrival.
        Assert.InRange(Assert.Single(player.Player.Mailbox.In(MailBoxTypePersonal)).createdAt, written, written + 30_000);
    }

    [Theory]
    [InlineData("", "text", 2, ErrCodeMailNilContent)]
    [InlineData("title", " ", 2, ErrCodeMailNilContent)]
    [InlineData("title", "text", 3, ErrCodeWrongParam)] // the box of the player's sent copies
    [InlineData("title", "text", 4, ErrCodeWrongParam)] // the game's own box
    public void A_letter_that_must_not_be_sent_is_refused(string title, string text, int box, ErrCode expected)
    {
        var writer = TestPlayer.New();
        var reader = writer.Another().LogIn();
        int before = reader.Player.Mailbox.Letters.Count;

        Assert.Equal((int)expected, (int)writer.Web("POST", "/plorn/Mail/new/mail", Letter(title, text, box, reader.Id))["err"]!);
        // The refusal must also leave the receiver's mailbox as it was.
        Assert.Equal(before, reader.Player.Mailbox.Letters.Count);
    }

    [Fact]
    public void Only_a_leader_can_write_to_the_whole_alliance()
    {
        var leader = TestPlayer.Founder();
        var friend = leader.Ally();

        leader.Web("POST", "/plorn/Mail/new/mail", Letter("Tonight", "Rally at eight.", box: 6, friend.Id));
        // Box 6 holds the letters to the alliance and is addressed by its number here.
        Assert.Equal("Tonight", Assert.Single(friend.Player.Mailbox.In((MailBoxType)6)).title.subhead.fallbackText);
        // The letter just sent counts as one; the refused ones below are posted after this check.
        Assert.Equal(1, leader.Ask(new SendUnionMailTimesReq()).times);

        Assert.Equal(
            (int)ErrCodeUnionMailNotPermit, (int)friend.Web("POST", "/plorn/Mail/new/mail", Letter("a", "b", box: 6, leader.Id))["err"]!);
        // The leader has the right to write, but the neighbour isn't a member, so the receivers
        // are checked as well as the writer.
        Assert.Equal((int)ErrCodeTargetNotInUnion,
            (int)leader.Web("POST", "/plorn/Mail/new/mail", Letter("a", "b", box: 6, NeighbourFeature.FirstId))["err"]!);
    }

    [Fact]
    public void A_letter_with_an_unknown_receiver_is_delivered_to_nobody()
    {
        var writer = TestPlayer.New();

        // The first receiver exists and the second doesn't. The last assertion finds the writer's
        // own mailbox empty, so the known receiver gets nothing either and there is no partial
        // delivery.
        Assert.Equal(
            (int)ErrCodePlayerNotFound, (int)writer.Web("POST", "/plorn/Mail/new/mail", Letter("a", "b", box: 2, writer.Id, 77))["err"]!);
        Assert.Equal((int)ErrCodeMailNilReceivers, (int)writer.Web("POST", "/plorn/Mail/new/mail", Letter("a", "b", box: 2))["err"]!);
        // A payload without mail or receivers must lead to an error code, not to an exception.
        Assert.Equal((int)ErrCodeWrongParam, (int)writer.Web("POST", "/plorn/Mail/new/mail", "payload={}")["err"]!);
        Assert.Empty(writer.Player.Mailbox.Letters);
    }
}
