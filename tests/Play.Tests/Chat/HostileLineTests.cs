using System.Text.Json;
using System.Xml.Linq;
using Net.Xmpp;

namespace Testing;

/// <summary>Messages that a modified client could send to all players. Any error in the log fails the tests.</summary>
public sealed class HostileLineTests
{
    const string Strip = "Root/ChatButton/Button", Tabs = "animation/left/skeln_tab_group/tabs/";

    static readonly string Crowd = string.Concat(Enumerable.Repeat("😀", 1000)), Tower = string.Concat(Enumerable.Repeat("a\n", 4000)),
        Accents = new('\u0301', 2000);

    static readonly string[] Words =
    [
        "<size=900>I</size><quad size=9000 width=90/><color=#zz>", "&lt;size=900&gt;I",
        "[-1#] [-1#99999999999,1] [0#] [0#FFFFFFFF] [7#nothing] {0} {99}",
        "\u202E\u0001\u200D\uFEFF", "", Crowd, Tower, Accents,
    ];

    /// <summary>Payloads by type, with their content.</summary>
    static readonly (int Kind, string Slot)[] Payloads =
    [
        (0, "{}"), (0, """{"textPayloadValue":{}}"""),
        (0, """{"textPayloadValue":{"content":"a","contentTranslated":{"en":null,"cn":null}}}"""),
        (1, "{}"), (1, """{"imagePayloadValue":{}}"""),
        (1, """{"imagePayloadValue":{"mediaUrl":"file:///etc/passwd","title":"<size=900>I"}}"""),
        (1, """{"imagePayloadValue":{"mediaUrl":"https://[::::]/ \r\n"}}"""),
        (2, "{}"), (2, """{"audioPayloadValue":{}}"""), (3, """{"videoPayloadValue":{"mediaUrl":"no address"}}"""), (4, "{}"),
        (4, """{"userDefinedPayloadValue":{}}"""),
        (5, "{}"), (5, """{"mailAnnouncePayloadValue":{"message_type":"NewMailToGroup"}}"""), (6, "{}"),
        (99, """{"textPayloadValue":{"content":"a"}}"""), (-1, "{}"),
    ];

    static readonly string[] Shared =
    [
        "{}", """{"shareCoordinateContentValue":{"shareCoordinateData":null}}""",
        """{"shareCoordinateContentValue":{"shareCoordinateData":{"coordX":-2147483648,"coordY":2147483647,"shareType":-5}}}""",
        """{"shareCoordinateContentValue":{"shareCoordinateData":{"shareType":5,"RallyID":-1,"unitName":"<size=900>I"}}}""",
        """{"shareCoordinateContentValue":{"shareCoordinateData":{"descKey":"<size=900>{0}{7}","level":2147483647}}}""",
        """{"shareRecruitContentValue":{"shareRecruitData":null}}""",
        """{"shareRecruitContentValue":{"shareRecruitData":{"unionId":-1,"flag":4294967295,"nickName":null,"Name":"<size=900>I","""
        + """ "power":-9223372036854775808,"num":-1}}}""",
        """{"shareMailContentValue":{"shareMailData":null}}""",
        """{"shareMailContentValue":{"shareMailData":{"uIMailBattleReportPara":null}}}""",
    ];

    /// <summary>Metadata about the sender. The 0 is replaced by the sender's id.</summary>
    static readonly string[] Speakers =
    [
        "", "null", "[]", "{}", """{"playerID":-5}""", """{"playerID":"a"}""", """{"playerID":1e999}""",
        """{"playerID":0,"uniqueMessageID":[1]}""",
        """{"playerID":0,"chatServerPlayer":"null"}""",
        """{"playerID":0,"chatServerPlayer":"{\"playerName\":null,\"uniNickName\":null,\"useCustomHead\":true}"}""",
        """{"playerID":0,"chatServerPlayer":"{\"playerName\":\"<size=900>I\",\"kingWarOfficial\":99999}"}""",
    ];

    static string Line(int kind, string slot, string speaker)
    {
        string head = JsonSerializer.Serialize(new { payloadTypeInEnum = kind, meta = speaker });
        return slot == "{}" ? head : $"{head[..^1]},{slot[1..]}";
    }

    static string Text(string words) => JsonSerializer.Serialize(new { textPayloadValue = new { content = words } });

    [Fact]
    public void The_chat_survives_any_message_a_player_sends() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        var chat = game.Feature<ChatFeature>();
        long speaker = game.Feature<NeighbourFeature>().All[3].Id;
        string Known() => $$"""{"playerID":{{speaker}},"uniqueMessageID":"{{Guid.NewGuid():N}}"}""";

        string[] lines =
        [
            .. Words.Select(words => Line(0, Text(words), Known())),
            .. Payloads.Select(payload => Line(payload.Kind, payload.Slot, Known())),
            .. Shared.Select(data => Line(4, JsonSerializer.Serialize(new { userDefinedPayloadValue = new { data } }), Known())),
            .. Speakers.Select(words => Line(0, Text("Who am I?"), words.Replace(":0", $":{speaker}"))),
        ];
        foreach (string line in lines)
        {
            chat.Announce(ChatAddress.World, $"{new XElement(Ns.Client + "body", line)}");
            game.Seconds(.2f);
        }

        Tour.Add("chat-hostile");
        chat.Announce(ChatAddress.World, $"{new XElement(Ns.Client + "body", Line(0, Text("Still here"), Known()))}");
        game.Within(
            10, () => game.All("cont_left_head(Clone)/sp_qipao/lab").Any(label => label.Get<Platform.Text>().Value == "Still here"));
    }, window: true);

    [Fact]
    public void The_feed_stays_readable_whatever_is_posted() => Play.AtStage(16, game =>
    {
        var feed = game.Feature<FeedFeature>();
        foreach (string words in Words)
            Post("text", JsonSerializer.Serialize(new { textContent = new { content = words } }));
        foreach (string kind in new[] { "text", "image", "audio", "video", "userdefined" })
        {
            Post(kind, "{}");
            Post(kind, $"{{\"{kind}Content\":{{}}}}");
        }

        Post("text", """{"contentTypeInEnum":77,"meta":"[]","textContent":{"content":"a","contentTranslated":{"en":null}}}""");
        foreach (string data in Shared)
            Post("userdefined", JsonSerializer.Serialize(new { userDefinedContent = new { data } }));

        OpenChat(game);
        game.Click(Tabs + "tab5");
        game.Within(10, () => LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeHot) is [_, ..]);
        Tour.Add("feed-hostile");
        for (int page = 0; page < 12; page++)
        {
            game.Wheel("animation/middle/FeedCanvas", 12);
            game.Seconds(.5f);
        }

        Assert.True(LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeHot).Count > 40);

        void Post(string kind, string slot)
        {
            string rest = slot == "{}" ? "}" : $",{slot[1..]}";
            Assert.Equal(ErrCodeSuccess,
                feed.Write(game.Player, new() { content = $"{{\"contentTypeInString\":\"{kind}\"{rest}" }).errCode);
        }
    }, window: true);

    static void OpenChat(PlayDriver game)
    {
        game.Within(10, () => game.IsShown(Strip) && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.ChooseName();
        game.Click(Strip);
        game.Seconds(2);
    }
}
