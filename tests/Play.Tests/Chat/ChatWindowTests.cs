using System.Text.Json;
using Plorn.Chat;

namespace Testing;

/// <summary>The chat window, as a player uses it.</summary>
public sealed class ChatWindowTests
{
    const int BottlePost = 4000000;
    const string Strip = "Root/ChatButton/Button", Middle = "animation/middle/";
    const string Input = Middle + "cont_input/inputRoot/row/lab_describe", Send = Middle + "cont_input/btn_send";

    /// <summary>The place or picture that is attached to the next message.</summary>
    const string Held = Middle + "cont_input/inputRoot/Share";

    static IReadOnlyList<WrapedMessage> World => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfWorldChatRoomID!);

    [Fact]
    public void A_greeting_in_the_world_chat_is_answered_twice() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        Tour.Add("chat-world");

        game.Keys("Enter");
        game.Type("Hello all 😀 ");
        game.Click(Middle + "cont_input/btn_smiley");
        game.Seconds(1);
        game.Click(game.All("emojiIconItem(Clone)")[17]);
        Tour.Add("chat-emoji");
        game.Click(Send);
        game.Within(40, () => World.SkipWhile(line => !line.isSelfSend).Count() >= 3);

        Assert.Equal("", game.Text(Input));
        game.Seconds(1);
        Tour.Add("chat-answered");

        // A text of the maximum length can still take an emoji.
        game.Type(Input, new string('i', 300));
        Assert.Equal(280, game.Text(Input).Length);
        game.Click(Middle + "cont_input/btn_smiley");
        game.Seconds(1);
        game.Click(game.All("emojiIconItem(Clone)")[17]);
        Assert.Equal(281, game.Text(Input).Length);
    }, window: true);

    [Fact]
    public void Escape_leads_from_the_chat_to_where_it_was_opened() => Play.AtStage(16, game =>
    {
        game.ChooseName();
        foreach (string tab in (string[])[MainMenuConst.WORLD, MainMenuConst.CITY])
        {
            MainTabs.Switch(tab);
            game.Seconds(2);
            game.Click(Strip);
            game.Within(5, () => WndMgr.IsUIShow<UIChat>());
            game.Seconds(1);

            // The emoji drawer covers the messages, and the back key closes it first.
            game.Click(Middle + "cont_input/btn_smiley");
            game.Seconds(.5f);
            game.Back();
            game.Seconds(.5f);
            Assert.True(WndMgr.IsUIShow<UIChat>());

            game.Back();
            game.Within(3, () => !WndMgr.IsUIShow<UIChat>());
            Assert.Equal(tab, MainTabs.Current);
        }
    });

    [Fact]
    public void Opening_the_chat_late_shows_messages_from_before_the_login() => Play.AtStage(16, game =>
    {
        game.UntilHud();
        game.Within(60, () => LChatRoomMgr.I.SelfWorldChatRoomID != null && World is [_, ..]);
        long login = World[0].rawMessage.timeStamp;

        OpenChat(game);

        game.Within(10, () => World.Count(line => line.rawMessage.timeStamp < login) >= 10);
    });

    [Fact]
    public void The_friend_list_starts_at_the_top_each_time() => Play.AtStage(16, game =>
    {
        const string title = "Root/List/Viewport/Content/Template(Clone)/addBtn";
        for (int i = 0; i < 30; i++) game.Player.Friendships.Friends[NeighbourFeature.FirstId + i] = new();
        Open();
        game.Wheel("Root/List", -12);
        Assert.False(game.IsShown(title));

        game.Back();
        game.Seconds(1);
        Open();

        Assert.True(game.IsShown(title));

        void Open()
        {
            PopupManager.I.ShowPanel<UIFriendList>();
            game.Within(10, () => LFriend.I.MyFriends.Count == 30);
            game.WaitFor<UIFriendList>();
        }
    });

    [Fact]
    public void A_player_accepts_a_friend_request_and_gets_a_private_reply() => Play.AtStage(16, game =>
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
        Assert.True(Private[0].isSelfSend);
        Assert.False(Private[1].isSelfSend);
        Assert.Equal(0, LChatMessageMgr.I.UnReadOf(LChatRoomMgr.I.GetCustomRoom()[0].roomName).num);
        Assert.Contains(name, game.Text(Middle + "PrivateChatCanvas/Top/mName"));

        // A wide screen shows the list beside the conversation.
        if (game.IsShown("btnBack")) game.Click("btnBack");
        game.Seconds(1);
        Tour.Add("chat-talks");
    }, window: true);

    [Fact]
    public void A_picture_is_sent_smaller_and_seen_by_all_and_a_message_can_be_copied_and_reported() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        using (new Photo(1920, 1200)) ChoosePicture(game);
        game.Type(Input, "Where is this?");
        game.Seconds(1);
        Tour.Add("chat-picture-held");
        game.Click(Send);
        game.Within(20, () => World.Any(line => line.isSelfSend));
        Assert.False(game.IsShown(Held));
        Assert.Equal("", game.Text(Input));

        var picture = World.Last(line => line.isSelfSend).rawMessage.payload!.imagePayloadValue!;
        Assert.Equal("Where is this?", picture.title);
        string address = picture.mediaUrl!;
        Texture? seen = null;
        SharedPictures.Get(address, came => seen = came);
        game.Within(10, () => seen != null);
        Assert.Equal((1280, 800), (seen!.Width, seen.Height));
        game.Seconds(1);
        Tour.Add("chat-picture");

        game.Hold(game.All("cont_left_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Seconds(.2f);
        Tour.Add("chat-menu");
        game.Tap(game.PositionOf("leftBarTitle/titleText"));
        game.Frames();
        Assert.False(game.IsShown("animation/msgMenu"));
        game.Hold(game.All("cont_left_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Click("animation/msgMenu/copyBtn");
        Assert.NotEmpty(App.Clipboard);
        game.Hold(game.All("cont_left_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Click("animation/msgMenu/reportBtn");
        game.Seconds(1);
        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(10, () => game.Recorder.Names.Contains("PlayerMuteReq"));
    }, window: true);

    [Fact]
    public void A_long_press_selects_the_message_under_the_finger_even_if_new_ones_arrive() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        game.Within(20, () => World.Count > 20);
        game.Seconds(2);
        var held = game.All("cont_left_head(Clone)/sp_qipao")[^2];
        string words = held.Get<Platform.Text>("lab").Value;

        game.Press(held);
        game.Seconds(.5f);
        var speaker = new { playerID = game.Feature<NeighbourFeature>().All[3].Id, uniqueMessageID = "meanwhile" };
        game.Feature<ChatFeature>().Announce(LChatRoomMgr.I.SelfWorldChatRoomID!, ChatLine.Write("Anybody here?", [], speaker));
        game.Seconds(1);
        game.Release();
        game.Click("animation/msgMenu/copyBtn");
        game.Seconds(.5f);

        Assert.Equal(words, App.Clipboard);
        Assert.Contains(game.All("cont_left_head(Clone)/sp_qipao/lab"), label => label.Get<Platform.Text>().Value == "Anybody here?");
    });

    [Fact]
    public void Coordinates_in_a_copied_message_become_a_link_again_when_pasted() => Play.AtStage(16, game =>
    {
        const string words = "The old mill at [-1#3412,3733]";
        OpenChat(game);
        var speaker = new { playerID = game.Feature<NeighbourFeature>().All[3].Id, uniqueMessageID = "mill" };
        game.Feature<ChatFeature>().Announce(LChatRoomMgr.I.SelfWorldChatRoomID!, ChatLine.Write(words, [], speaker));
        game.Seconds(2);

        game.Hold(game.All("cont_left_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Click("animation/msgMenu/copyBtn");
        game.Type(Input, App.Clipboard);
        game.Click(Send);

        game.Within(10, () => World.Any(line => line.isSelfSend));
        Assert.Equal(words, World.Last(line => line.isSelfSend).rawMessage.payload!.textPayloadValue!.content);
    });

    [Fact]
    public void Shared_coordinates_wait_for_the_text_that_goes_with_them() => Play.AtStage(16, game =>
    {
        game.UntilHud();
        game.ChooseName();
        game.Within(60, () => LChatRoomMgr.I.SelfWorldChatRoomID != null);
        UIChat.StartShareProcess(
            ShareHelper.CreateShareCoordinateData("", 0, "The old mill", 512, 733, ShareDataTypeEnum.FavoritesPos));
        game.Within(10, () => game.IsShown(Held));
        game.Type(Input, "Let's meet here");
        game.Seconds(1);
        Tour.Add("chat-place-held");

        game.Click(Send);
        game.Within(10, () => World.Any(line => line.isSelfSend));
        game.Seconds(1);

        Assert.Equal("Let's meet here", game.All("cont_right_head(Clone)/sp_qipao/lab")[^1].Get<Platform.Text>().Value);
        Assert.False(game.IsShown(Held));
        Tour.Add("chat-place");
    }, window: true);

    [Fact]
    public void The_first_private_message_can_be_a_picture_and_unread_replies_survive_restarts() => Play.AtStage(18, game =>
    {
        var partner = OpenPrivateChat(game);
        using (new Photo(600, 400)) ChoosePicture(game);
        game.Click(Send);
        game.Within(20, () => Private.Any(line => line.isSelfSend));
        game.Seconds(3);
        Tour.Add("chat-first-picture");

        game.Type(Input, "Are you there?");
        game.Click(Send);
        game.Click("animation/btn_close");
        game.Within(60, () => Private.Any(line => !line.isSelfSend));
        game.Seconds(30);
        int answers = Private.Count(line => !line.isSelfSend);
        for (int start = 0; start < 3; start++)
        {
            Assert.Equal(answers, LChatMessageMgr.I.UnReadOf(LChatRoomMgr.I.GetCustomRoom()[0].roomName).num);
            game.Restart();
            game.UntilHud();
            game.Within(20, () => Private.Count >= answers + 2);
            game.Seconds(2);
        }

        Assert.Equal($"{answers}", game.Text($"{Strip}/Unread"));
        game.Click(Strip);
        game.Seconds(1);
        Assert.Equal($"{answers}", game.Text("tabs/tab7/mText"));
        game.Click("tabs/tab7");
        game.Seconds(1);
        OpenLatestPrivateChat(game);
        game.Seconds(1);
        Assert.False(game.IsShown("tabs/tab7/redPointGa"));
        game.Click("animation/btn_close");
        game.Within(5, () => !game.IsShown($"{Strip}/Unread/redPointGa"));
    }, window: true);

    [Fact]
    public void A_first_private_message_reaches_only_its_receiver_even_after_switching_to_world() => Play.AtStage(18, game =>
    {
        OpenPrivateChat(game);
        game.Type(Input, "Between you and me");

        game.Script.Delay<ChatRoomNtf>(2);
        game.Click(Send);
        game.Click("tabs/tab1");
        game.Within(20, () => Private.Any(line => line.isSelfSend));

        Assert.DoesNotContain(World, line => line.isSelfSend);
        Assert.Equal("", game.Text(Input));
    });

    [Fact]
    public void A_first_private_message_sent_while_disconnected_is_delivered_later() => Play.AtStage(18, game =>
    {
        OpenPrivateChat(game);
        game.Type(Input, "Are you there?");

        game.ResumeWithoutConnection(meanwhile: () => game.Click(Send));

        game.Within(20, () => Private.Any(line => line.isSelfSend));
    });

    [Fact]
    public void A_room_closed_while_disconnected_accepts_no_more_messages() => Play.AtStage(18, game =>
    {
        var rooms = game.Feature<ChatRoomFeature>();
        OpenChat(game);
        var three = rooms.Create(game.Player, new()
        {
            memberIDs = [.. game.Feature<NeighbourFeature>().All.Take(2).Select(neighbour => neighbour.Id)],
            title = "Three",
        }).room;
        game.Click("tabs/tab7");
        game.Seconds(1);
        OpenLatestPrivateChat(game);
        game.Within(5, () => game.IsShown(Send));

        game.ResumeWithoutConnection(meanwhile: () => rooms.Delete(game.Player, new() { roomName = three.roomName }));

        game.Within(5, () => !game.IsShown(Send) && game.IsShown(Screen.IsWide ? "PeopleToWriteTo" : "PrivateChatListCanvas"));
    });

    [Fact]
    public void Beside_a_profile_the_contact_list_keeps_room_for_its_names() => Play.AtStage(18, game =>
    {
        const string card = "PeopleToWriteTo/List/Content/Person";
        game.Resize(1920, 1080);
        OpenChat(game);
        game.Click("tabs/tab7");
        game.Within(5, () => game.IsShown(card));
        float width = game.Node(card).RectTransform.Rect.Width;

        UIOtherPlayerData.Open(game.Feature<NeighbourFeature>().All[0].Id);
        game.WaitFor<UIOtherPlayerData>();

        Assert.InRange(game.Node(card).RectTransform.Rect.Width, .9f * width, 2 * width);
    });

    [Fact]
    public void A_draft_stays_in_its_own_channel() => Play.AtStage(18, game =>
    {
        const string world = "tabs/tab1", news = "tabs/tab5";
        OpenChat(game);
        game.Type(Input, "Has anybody seen");

        game.Click(news);
        game.Seconds(1);
        Assert.Equal("", game.Text(Input));
        game.Type(Input, "A fine day");

        game.Click(world);
        game.Seconds(1);
        Assert.Equal("Has anybody seen", game.Text(Input));
        game.Click(Send);
        game.Within(10, () => World.Any(line => line.isSelfSend));

        game.Click(news);
        game.Seconds(1);
        Assert.Equal("A fine day", game.Text(Input));
    });

    [Fact]
    public void Reading_old_messages_continues_at_the_same_place_after_a_reconnect() => Play.AtStage(18, game =>
    {
        OpenChat(game);
        game.Within(20, () => World.Count > 20);
        game.Seconds(2);
        var talk = game.Node("chatCanvas/scroll_rect").Get<SkelnLoopListView>();
        talk.MovePanelToItemIndex(8);
        game.Seconds(1);
        string read = FirstVisibleLine();

        game.StopServer();
        game.Within(30, () => !LChat.I.IsOnline);
        game.StartServer();
        game.Within(60, () => LChat.I.IsOnline && LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfWorldChatRoomID));
        game.Seconds(5);

        Assert.Equal(read, FirstVisibleLine());

        string FirstVisibleLine() => string.Concat(
            talk.ItemList.First(row => -row.TopY >= talk.ContainerTrans.AnchoredPosition.Y)
                .SceneObject.AllBelow<Text>().Select(text => text.Value));
    });

    [Fact]
    public void A_new_alliance_member_can_chat_there_at_once() => Play.AtStage(18, game =>
    {
        game.UntilHud();
        game.ChooseName();
        var leader = game.Feature<NeighbourFeature>().All.First(neighbour => neighbour.Alliance != null);
        LAllianceMgr.I.JoinUnionReq(leader.Alliance!.Id);
        game.Within(20, () => LPlayer.I.IsPlayerInUnion() && LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfUnionChatRoomID));
        UIMainPopup.I!.TrySwitch("Alliance", new UIChatData { CurrChatTab = ChatTabs.Alliance });
        game.Seconds(1);

        game.Type(Input, "Good evening");
        game.Click(Send);
        game.Within(60, () =>
            LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfUnionChatRoomID!).SkipWhile(line => !line.isSelfSend).Count() >= 2);
        game.Seconds(1);
        Tour.Add("chat-alliance");

        // The message pinned by the leader is above the others, below the alliance's home.
        string room = LChatRoomMgr.I.SelfUnionChatRoomID!;
        var line = LChatMessageMgr.I.GetChannelRecord(room)[0].rawMessage;
        MessageMgr.Notify(typeof(PinMessageNtf), new PinMessageNtf { RoomName = room, PinedMessage = Payload.Write(line) });
        game.Seconds(1);
        Tour.Add("chat-alliance-pinned");
        Assert.NotNull(game.TouchPoint("pinnedMessage/bg/bgForeground"));

        // The emoji drawer takes up the rest of the space for messages.
        game.Click(Middle + "cont_input/btn_smiley");
        game.Seconds(1);
        Tour.Add("chat-alliance-pinned-smileys");
        game.Back();
        game.Seconds(1);

        // By now, the pinned message is far up in the list.
        var talk = game.Node("normalChatCanvas/scroll_rect").Get<SkelnLoopListView>().ContainerTrans;
        float end = talk.AnchoredPosition.Y;
        game.Click("pinnedMessage/bg/bgForeground");
        game.Within(3, () => talk.AnchoredPosition.Y < end - 100);
    }, window: true);

    [Fact]
    public void A_room_of_three_can_be_opened_renamed_and_left_and_its_messages_survive_a_restart() => Play.AtStage(18, game =>
    {
        OpenChat(game);
        var leader = game.Feature<NeighbourFeature>().All.First(neighbour => neighbour.Alliance != null);
        LAllianceMgr.I.JoinUnionReq(leader.Alliance!.Id);
        game.Within(20, () => LPlayer.I.IsPlayerInUnion());
        game.Seconds(2);

        game.Click("tabs/tab7");
        game.Seconds(1);
        Tour.Add("chat-no-talks");
        game.Click("ContactList/btnAddRoom");
        game.Seconds(1);
        game.Click("Content/BtnAdd");
        game.Seconds(1);
        game.Click("Content/Tabs/Tab2");
        game.Seconds(1);
        Tour.Add("chat-choose-people");
        foreach (var box in game.All("ItemBox").SelectMany(group => group.AllBelow<Toggle>()).Take(2).ToArray())
            game.Click(box.SceneObject);
        game.Click("board/BtnConfirm");
        game.Seconds(1);
        Tour.Add("chat-new-room");
        game.Click("Content/BtnChat");
        game.Within(20, () => LChatRoomMgr.I.GetCustomRoom() is [{ members.Count: 3 }] && game.IsShown(Send));
        game.Seconds(2);

        game.Type(Input, "Shall we march together tonight?");
        game.Click(Send);
        game.Within(90, () => Private.Count >= 2);
        game.Seconds(1);
        game.Hold(game.All("cont_left_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Click("animation/msgMenu/pinBtn");
        game.Click("animation/btnYes", within: 10);
        game.Within(10, () => game.IsShown("pinnedMessage"));
        game.Seconds(1);
        Tour.Add("chat-pinned");
        game.Click("pinnedMessage/unpin");
        game.Within(10, () => !game.IsShown("pinnedMessage"));

        game.Hold(game.All("cont_right_head(Clone)/sp_qipao")[^1], 1.2f);
        game.Seconds(.2f);
        Tour.Add("chat-own-menu");
        game.Click("animation/msgMenu/pinBtn");
        game.Click("animation/btnYes");
        game.Within(10, () => game.Text("pinnedMessage/text").Contains("tonight"));

        game.Click("ContactList/btnRoomSet");
        game.Within(10, () => game.IsShown("RoomSetting"));
        game.Seconds(1);
        Tour.Add("chat-room-menu");
        game.Type("RoomSetting/Top/InputText/Num", "Nightmarch");
        game.Click("RoomSetting/Top/BtnClose");
        game.Within(10, () => LChatRoomMgr.I.GetCustomRoom()[0].title == "Nightmarch");
        game.Seconds(1);
        Assert.True(game.IsShown(Send));
        Tour.Add("chat-room");

        int lines = Private.Count;
        game.Restart();
        game.UntilHud();
        game.Within(20, () => LChatRoomMgr.I.GetCustomRoom() is [{ title: "Nightmarch" }] && Private.Count >= lines);
        game.Click(Strip);
        game.Seconds(1);
        game.Click("tabs/tab7");
        game.Seconds(1);
        Tour.Add("chat-talks-again");
        OpenLatestPrivateChat(game);
        game.Seconds(1);
        game.Click("ContactList/btnRoomSet");
        game.Seconds(1);
        game.Click("RoomSetting/Bottom/BtnQuit");
        game.Within(10, () => LChatRoomMgr.I.GetCustomRoom() is []);
        game.Seconds(1);
        Tour.Add("chat-room-closed");
    }, window: true);

    /// <summary>Opens the chat between servers, in which each message costs a bottle. The player gets two.</summary>
    static void OpenCrossServerChat(PlayDriver game)
    {
        OpenChat(game);
        game.Grant(Amount.Item(BottlePost, 2));
        game.Within(20, () => LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfCrossServerChatRoomID) && Bottles == 2);
        game.Click("tabs/tab9");
        game.Seconds(1);
    }

    [Fact]
    public void Cross_server_messages_are_charged_only_when_sent_and_go_nowhere_else() => Play.AtStage(46, game =>
    {
        OpenCrossServerChat(game);
        string room = LChatRoomMgr.I.SelfCrossServerChatRoomID!;
        game.Type(Input, "Ahoy over there");

        LChatRoomMgr.I.OnLeaveMucRoom(room);
        game.Click(Middle + "cont_input/btn_send_world");
        game.Seconds(1);
        Assert.Equal(2, Bottles);

        LChatRoomMgr.I.OnEnterMucRoom(room, success: true);
        game.Click(Input);
        game.Keys("Enter");
        game.Click("tabs/tab1");
        game.Within(20, () => LChatMessageMgr.I.GetChannelRecord(room).Any(line => line.isSelfSend));
        Assert.Equal(1, Bottles);
        Assert.DoesNotContain(World, line => line.isSelfSend);
    });

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void In_the_cross_server_chat_only_players_on_the_same_server_can_be_looked_up(int serversAway, bool isKnown) =>
        Play.AtStage(46, game =>
    {
        OpenChat(game);
        game.Within(20, () => LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfCrossServerChatRoomID));
        game.Click("tabs/tab9");
        game.Seconds(1);
        var card = new
        {
            serverID = LoginMgr.I.loginData.serverid + serversAway,
            playerID = game.Feature<NeighbourFeature>().All[3].Id,
            playerName = "Maud",
        };
        var speaker = new { card.playerID, uniqueMessageID = "ahoy", chatServerPlayer = JsonSerializer.Serialize(card) };
        game.Feature<ChatFeature>().Announce(LChatRoomMgr.I.SelfCrossServerChatRoomID!, ChatLine.Write("Ahoy", [], speaker));
        game.Within(10, () => game.All("cont_left_head(Clone)/sp_qipao/lab").Any(label => label.Get<Platform.Text>().Value == "Ahoy"));
        game.Seconds(1);

        var line = game.All("cont_left_head(Clone)/sp_qipao/lab").First(label => label.Get<Platform.Text>().Value == "Ahoy").Parent!;
        game.Click(line.Child("cont/sp_bk/Head"));
        game.Seconds(1);

        Assert.Equal(isKnown, PopupManager.I.IsOnTop<UIPlayerHeadPop>());
    });

    [Fact]
    public void Cross_server_messages_with_a_lost_receipt_are_charged_once() => Play.AtStage(46, game =>
    {
        OpenCrossServerChat(game);
        game.Type(Input, "Ahoy again");

        game.Script.Drop<CrossChatAck>();
        game.Click(Middle + "cont_input/btn_send_world");
        game.Seconds(6);
        Tour.Add("chat-cross-server");
        game.Click(Middle + "cont_input/btn_send_world");
        game.Within(20, () => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfCrossServerChatRoomID!).Any(line => line.isSelfSend));

        Assert.Equal(1, Bottles);
    }, window: true);

    [Fact]
    public void Cross_server_messages_are_sent_even_if_the_chat_is_closed_before_they_are_charged() => Play.AtStage(46, game =>
    {
        OpenCrossServerChat(game);
        game.Type(Input, "Ahoy, and farewell");
        game.Script.Delay<CrossChatAck>(2);
        game.Click(Middle + "cont_input/btn_send_world");
        game.Click("Menu/Train");

        game.Within(20, () => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfCrossServerChatRoomID!).Any(line => line.isSelfSend));
        game.Click(Strip);
        game.Click("tabs/tab9");
        game.Seconds(1);
        Assert.Equal("", WndMgr.Get<UIChat>()!.Room.Input.Words);
    });

    [Fact]
    public void Deleting_a_conversation_from_the_list_beside_it_opens_the_latest_one() => Play.AtStage(18, game =>
    {
        OpenChat(game);
        game.Resize(1920, 1080);
        foreach (var neighbour in game.Feature<NeighbourFeature>().All.Skip(5).Take(3))
            LChatRoomMgr.I.CreatePrivateChatRoom([neighbour.Id], "");
        game.Within(20, () => LChatRoomMgr.I.GetCustomRoom().Count == 3);
        game.Click("tabs/tab7");
        game.Seconds(1);
        Assert.Equal(LChatRoomMgr.I.GetCustomRoom()[0].roomName, WndMgr.Get<UIChat>()!.CurrentChannel);
        Tour.Add("chat-talks-beside");

        game.Click(Beside("TalksBeside")[1].SceneObject);
        game.Seconds(1);
        string open = WndMgr.Get<UIChat>()!.CurrentChannel;
        Assert.Equal(LChatRoomMgr.I.GetCustomRoom()[1].roomName, open);

        game.Click(Beside("TalksBeside")[1].delBtn);
        game.Seconds(1);
        Tour.Add("chat-talks-delete");
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(1);
        Tour.Add("chat-talks-deleted");

        Assert.Equal(2, LChatRoomMgr.I.GetCustomRoom().Count);
        Assert.Equal(LChatRoomMgr.I.GetCustomRoom()[0].roomName, WndMgr.Get<UIChat>()!.CurrentChannel);

        IReadOnlyList<UIChatPrivateListCanvasItem> Beside(string list) =>
            [.. game.All(list).Single().AllBelow<UIChatPrivateListCanvasItem>()];
    }, window: true);

    [Fact]
    public void A_wide_window_lists_the_speakers_and_their_profile_beside_the_chat_and_keeps_a_draft() => Play.AtStage(16, game =>
    {
        const string people = "PeopleBeside/People/List/Content/Person(Clone)";
        OpenChat(game);
        game.Type(Input, "Has anybody seen");
        game.Resize(1920, 1080);
        game.Seconds(1);
        var speakers = World.Where(line => !line.isSelfSend).Select(line => line.SenderID).Distinct();
        Assert.Equal(speakers.Count(), game.All(people).Count());

        game.Click(game.All(people).ElementAt(1));
        game.WaitFor<UIOtherPlayerData>();
        game.Seconds(1);
        Tour.Add("chat-person");
        Assert.True(game.IsShown(people));

        game.Click(Middle + "cont_input/btn_smiley");
        game.Seconds(1);
        Tour.Add("chat-person-emoji");
        var sheet = Sides(game.Node("emojiListPopup/animation/emojiList"));
        Assert.All(game.All("emojiIconItem(Clone)/icon"), emoji =>
        {
            var (left, right) = Sides(emoji);
            Assert.True(left >= sheet.Left && right <= sheet.Right);
        });

        game.Resize(1080, 1920);
        game.Seconds(1);
        game.Back();
        game.Seconds(1);
        Assert.False(game.IsShown(people));
        Assert.Equal("Has anybody seen", game.Text(Input));
    }, window: true);

    [Fact]
    public void The_member_list_returns_when_the_window_that_replaced_it_closes() => Play.AtStage(18, game =>
    {
        OpenAlliancePage(game);
        game.Click("BtnList/Group1/RewardBtn");
        game.WaitFor<UIAllianceGift>();
        game.Seconds(1);

        game.Back();
        game.WaitFor<UIAllianceMain>();
        game.Seconds(1);

        game.Back();
        game.Seconds(2);
        Assert.Null(PopupManager.I.FindPopup<UIAllianceMain>());
        Assert.True(WndMgr.IsUIShow<UIChat>());

        // If the player closes the members' window, it doesn't come back after the next window they open, either.
        game.Click("BtnList/Group1/RewardBtn");
        game.WaitFor<UIAllianceGift>();
        game.Seconds(1);
        game.Back();
        game.Seconds(2);
        Assert.Null(PopupManager.I.FindPopup<UIAllianceMain>());
    }, life: Life.New);

    [Fact]
    public void The_window_beside_the_alliance_home_closes_with_it() => Play.AtStage(18, game =>
    {
        OpenAlliancePage(game);
        game.Click("BtnList/Group1/RewardBtn");
        game.WaitFor<UIAllianceGift>();
        game.Seconds(1);

        game.Click("animation/left/skeln_tab_group/tabs/tab7");
        game.Seconds(2);

        Assert.Equal(ChatTabs.PrivateChat, WndMgr.Get<UIChat>()!.CurrentTab);
        Assert.False(PopupManager.I.AnyPopup);
    }, life: Life.New);

    [Fact]
    public void The_emoji_list_covers_the_alliance_home_and_closes_before_the_member_list() => Play.AtStage(18, game =>
    {
        OpenAlliancePage(game);

        game.Click(Middle + "cont_input/btn_smiley");
        game.Seconds(.5f);
        game.Click(game.All("emojiIconItem(Clone)")[0]);
        Assert.NotEqual("", game.Text(Input));

        game.Back();
        game.Seconds(.5f);
        Assert.False(game.IsShown("emojiList"));
        Assert.NotNull(PopupManager.I.FindPopup<UIAllianceMain>());
    }, life: Life.New);

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1080, 1920)]
    public void The_two_help_options_appear_above_the_other_buttons(int width, int height) => Play.AtStage(18, game =>
    {
        game.CloseOffers();
        game.JoinAlliance();
        game.Resize(width, height);
        LAllianceMain.ShowHome();
        game.Seconds(2);
        if (!game.IsShown("BtnList")) game.Click("Top/ListBtn/Btn");
        game.Click("BtnList/Group1/IntegrationBtn");
        game.Seconds(.5f);
        Tour.Add($"alliance-help-{width}");

        game.Click("IntegrationList/AssistanceBtn");
        game.WaitFor<UIUnionHelpPanel>();
        var helpAll = PopupManager.I.FindPopup<UIUnionHelpPanel>()!.SceneObject.Child("Root/Button");
        game.Within(5, () => LAllianceHelp.I.HelpListCount > 0);

        game.Seconds(1);
        game.Click(helpAll);
        game.Within(5, () => LAllianceHelp.I.HelpListCount == 0);
    }, life: Life.New, window: true);

    static (float Left, float Right) Sides(SceneObject node)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        node.RectTransform.WorldCorners(corners);
        return (corners[0].X, corners[2].X);
    }

    /// <summary>Opens the latest conversation. On a wide screen, it is already open beside the list.</summary>
    static void OpenLatestPrivateChat(PlayDriver game)
    {
        if (!game.IsShown(Send))
            game.Click(game.All("PrivateChatListCanvas").Single().AllBelow<UIChatPrivateListCanvasItem>()[0].SceneObject);
    }

    static long Bottles => PlayerAssetsMgr.I.GetItemCountByID(BottlePost);

    static IReadOnlyList<WrapedMessage> Private =>
        LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.GetCustomRoom().FirstOrDefault()?.roomName ?? "");

    /// <summary>Attaches a picture to the next message.</summary>
    static void ChoosePicture(PlayDriver game)
    {
        game.Click(Middle + "cont_input/btn_capture");
        game.Within(20, () => game.IsShown(Held));
    }

    /// <summary>Opens a new conversation with a neighbour.</summary>
    static Neighbour OpenPrivateChat(PlayDriver game)
    {
        OpenChat(game);
        var partner = game.Feature<NeighbourFeature>().All[5];
        PopupManager.I.ShowPanel<UIOtherPlayerData>(new UIOtherPlayerIdData { PlayerID = partner.Id });
        game.Seconds(1);
        game.Click("Buttom/CallOnBtn");
        game.Within(10, () => game.IsShown(Send));
        return partner;
    }

    /// <summary>Opens the alliance's page, with the members beside it.</summary>
    static void OpenAlliancePage(PlayDriver game)
    {
        game.CloseOffers();
        game.JoinAlliance();
        game.Resize(1920, 1080);
        LAllianceMain.ShowHome();
        game.WaitFor<UIAllianceMain>();
        game.Seconds(1);
    }

    static void OpenChat(PlayDriver game)
    {
        game.UntilHud();
        game.Within(10, () => game.IsShown(Strip) && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.ChooseName();
        game.Click(Strip);
        game.Seconds(1);
    }
}
