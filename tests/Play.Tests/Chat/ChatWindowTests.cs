using DeepUI;
using LocalServer;
using Logic;
using UI;

namespace Testing.Chat;

/// <summary>The chat window, as a player meets it.</summary>
public sealed class ChatWindowTests
{
    const string Strip = "Root/ChatButton/Button", Middle = "animation/middle/";
    const string Input = Middle + "cont_input/inputRoot/row/lab_describe", Send = Middle + "cont_input/btn_send";

    static IReadOnlyList<WrapedMessage> World => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfWorldChatRoomID!);

    [Fact]
    public void Who_says_hello_in_World_is_answered_twice() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        Tour.Add("chat-world");

        game.Type(Input, "Hello all 😀 ");
        game.Click(Middle + "cont_input/btn_smiley");
        game.Seconds(1);
        game.Click(game.All("emojiIconItem(Clone)")[17]);
        Tour.Add("chat-emoji");
        game.Click(Send);
        game.Within(40, () => World.SkipWhile(line => !line.isSelfSend).Count() >= 3);

        Assert.Equal("", game.Text(Input));
        game.Seconds(1);
        Tour.Add("chat-answered");
    }, window: true);

    [Fact]
    public void Somebody_wants_to_be_a_friend_and_answers_in_private() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        game.Within(200, () => LFriend.I.MyApplyList is [_]);
        string name = LFriend.I.MyApplyList[0].summary.head.name;
        PopupManager.I.ShowPanel<UIFriendList>();
        game.Within(10, () => game.IsShown("Root/List/Viewport/Content/Member(Clone)/btnAgreen"));
        game.Seconds(1);
        Tour.Add("friends");

        game.Click("btnAgreen");
        game.Within(10, () => LFriend.I.MyFriends is [_]);
        game.Seconds(1);
        game.Click("btnChat");
        game.Within(10, () => game.IsShown(Send));
        game.Seconds(1);
        game.Type(Input, "Are you there?");
        game.Click(Send);

        game.Within(60, () => Private.Count >= 2);
        game.Seconds(1);
        Tour.Add("chat-private");
        Assert.Equal((true, false), (Private[0].isSelfSend, Private[1].isSelfSend));
        Assert.Contains(name, game.Text(Middle + "PrivateChatCanvas/Top/mName"));

        game.Click("btnBack");
        game.Seconds(1);
        Tour.Add("chat-talks");
    }, window: true);

    [Fact]
    public void A_picture_goes_out_smaller_and_is_seen_by_all_and_a_line_can_be_copied_and_reported() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        using (new Photo(1920, 1200))
        {
            game.Click(Middle + "cont_input/btn_capture");
            game.Within(20, () => World.Any(line => line.isSelfSend));
        }

        string address = World.Last(line => line.isSelfSend).rawMessage.payload!.imagePayloadValue!.mediaUrl!;
        Texture? seen = null;
        SharedPictures.Get(address, came => seen = came);
        game.Within(10, () => seen != null);
        Assert.Equal((1280, 800), (seen!.Width, seen.Height));
        game.Seconds(1);
        Tour.Add("chat-picture");

        game.Hold(game.All("cont_left_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Seconds(.2f);
        Tour.Add("chat-menu");
        game.Click("animation/msgMenu/copyBtn");
        Assert.NotEmpty(App.Clipboard);
        game.Hold(game.All("cont_left_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Click("animation/msgMenu/reportBtn");
        game.Seconds(1);
        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(10, () => game.Recorder.Names.Contains("PlayerMuteReq"));
    }, window: true);

    [Fact]
    public void Who_joins_an_alliance_talks_there_at_once() => Play.AtStage(18, game =>
    {
        game.UntilHud();
        var leader = game.Feature<NeighbourFeature>().All.First(neighbour => neighbour.Alliance != null);
        LAllianceMgr.I.JoinUnionReq(leader.Alliance!.Id);
        game.Within(20, () => LPlayer.I.IsPlayerInUnion() && LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfUnionChatRoomID));
        UIMainPopup.I!.TrySwitch("Alliance", new UIChatData { CurrChatTab = ChatTabs.Alliance });
        ChooseName(game);
        game.Seconds(1);

        game.Type(Input, "Good evening");
        game.Click(Send);
        game.Within(60, () => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfUnionChatRoomID!).SkipWhile(line => !line.isSelfSend).Count() >= 2);
        game.Seconds(1);
        Tour.Add("chat-alliance");
    }, window: true);

    static IReadOnlyList<WrapedMessage> Private => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.GetCustomRoom().FirstOrDefault()?.roomName ?? "");

    /// <summary>From the strip on the main screen, and through the question for a name.</summary>
    static void OpenChat(PlayDriver game)
    {
        game.UntilHud();
        game.Within(10, () => game.IsShown(Strip) && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.Click(Strip);
        ChooseName(game);
    }

    static void ChooseName(PlayDriver game)
    {
        game.Within(10, () => game.IsShown("Root/Content/FreeBtn"));
        game.Type("Root/Content/Input", "Marigold");
        game.Click("Root/Content/FreeBtn");
        game.Within(10, () => LPlayer.I.PlayerName == "Marigold");
        game.Seconds(1);
    }
}
