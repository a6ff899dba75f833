namespace Client.Tests;

public sealed class ChatWindowTests
{
    const string Home = "animation/middle_left/", World = "reserved|world|1@muc.chat.localhost";

    [Fact]
    public void The_alliance_chat_collapses_to_make_room_for_the_alliance_menus() => RunInAlliance(stage =>
    {
        stage.Resize(1080, 1920);
        float top = stage.PositionOf(Home + "bg/AllianceBtnPanel/NoticeBtn").Y;

        stage.Click(Home + "bg/Button_flex");
        stage.Frames();
        Assert.False(stage.IsShown(Home + "bg/Menu_flex"));
        Assert.True(stage.PositionOf(Home + "bg/AllianceBtnPanel/NoticeBtn").Y > top);

        stage.Click(Home + "bg/Top/ListBtn/Btn");
        stage.Frames();
        Assert.True(stage.IsShown(Home + "BtnList/ExitBtn"));
        Assert.False(stage.IsShown("animation/middle"));
    });

    [Fact]
    public void The_alliance_rallies_button_shows_the_open_rally_and_its_troops() => RunInAlliance(stage =>
    {
        const string wars = "AllianceScrollView/Content/Cell(Clone)/Item/";
        stage.Resize(1080, 1920);
        RallyGameData.I.Init();
        MessageMgr.Notify(typeof(RallyListAck), new RallyListAck { rally = [new() { rallyTroopID = 1, troops = [new(), new()] }] });

        // The other counters are updated once a second.
        stage.Seconds(1.5f);
        Assert.Equal(("2/5", "1"), (stage.Text(wars + "Text"), stage.Text(wars + "redPoint/Num")));
        Assert.True(stage.IsShown(wars + "redPoint"));
    });

    [Fact]
    public void The_list_follows_new_messages_only_at_its_end_and_creates_only_visible_rows() => RunInWorld(lines: 5000, stage =>
    {
        Assert.InRange(Rows(stage).Length, 5, 40);
        Assert.Contains("Line 5000", Rows(stage));

        stage.Wheel("animation/middle/chatCanvas", 12);
        stage.Seconds(1);
        var read = stage.PositionOf(RowWith(stage, Rows(stage)[4]));
        string words = Rows(stage)[4];
        Assert.DoesNotContain("Line 5000", Rows(stage));

        Say(5001);
        stage.Seconds(.5f);
        Assert.Equal(read.Y, stage.PositionOf(RowWith(stage, words)).Y, 1f);

        stage.Wheel("animation/middle/chatCanvas", -30);
        stage.Seconds(2);
        Say(5002);
        stage.Seconds(.5f);
        Assert.Contains("Line 5002", Rows(stage));
    });

    [Fact]
    public void The_messages_of_a_blocked_player_disappear_and_return_after_unblocking() => RunInWorld(lines: 6, stage =>
    {
        MessageMgr.RegisterMsg<PlayerChatBlockInfoListAck>(stage, _ => { });
        LFriend.I.Init();
        MessageMgr.Notify(typeof(PlayerChatBlockInfoListAck),
            new PlayerChatBlockInfoListAck { players = [new() { summary = new() { playerId = 2, head = new() } }] });
        stage.Seconds(.5f);
        Assert.Equal(["Line 2", "Line 4", "Line 6"], Rows(stage));

        MessageMgr.Notify(typeof(PlayerChatBlockInfoListAck), new PlayerChatBlockInfoListAck());
        stage.Seconds(.5f);
        Assert.Equal(6, Rows(stage).Length);
    });

    static string[] Rows(WindowStage stage) =>
        [.. stage.All("cont_left_head(Clone)/sp_qipao/lab").Select(label => label.Get<Text>().Value)];

    static SceneObject RowWith(WindowStage stage, string words) =>
        stage.All("cont_left_head(Clone)/sp_qipao/lab").First(label => label.Get<Text>().Value == words);

    /// <summary>Receives a message. Two other players take turns in writing.</summary>
    static void Say(int number)
    {
        var message = new ChatMessage
        {
            from = World,
            timeStamp = DateTime.UtcNow.Date.Ticks + number,
            messageType = MsgType.PeerToGroup,
            payload = PayloadHelper.CreatePayload(
                PayloadHelper.CreateTextPayloadValue($"Line {number}"),
                $"{{\"playerID\":{3 - number % 2},\"uniqueMessageID\":\"{number}\"}}"),
        };
        LChatMessageMgr.I.OnReceiveMessage(message);
        EventMgr.FireEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady, World, new WrapedMessage(message));
    }

    static void RunInWorld(int lines, Action<WindowStage> test) => WindowStage.Run(stage =>
    {
        LPlayer.I.PlayerID = 1;
        LChatRoomMgr.I.Init();
        MessageMgr.Notify(typeof(ChatRoomNtf), new ChatRoomNtf { rooms = [new() { roomName = World, groupType = ChatRoomType.server }] });
        for (int i = 1; i <= lines; i++) Say(i);
        stage.OpenWindow<UIChat>(new UIChatData { CurrChatTab = ChatTabs.World });
        test(stage);
    });

    [Fact]
    public void Tour() => RunInAlliance(stage =>
    {
        Testing.Tour.Add("alliance-alone");
        if (Screen.IsWide) return; // Everything is visible already.

        stage.Click(Home + "bg/AllianceBtnPanel/NoticeBtn");
        stage.Settle();
        Testing.Tour.Add("alliance-notice");
        stage.Click(Home + "bg/Top/ListBtn/Btn");
        stage.Settle();
        Testing.Tour.Add("alliance-menu");
    }, window: true);

    [Fact]
    public void Tour_of_the_chat_room_windows() => WindowStage.Run(stage =>
    {
        const int recruits = 18110001, leaders = 18110005;
        var room = new ChatRoom
        {
            roomName = "reserved|union|1|1@muc.chat.localhost",
            title = "Officers",
            isCustom = true,
            groupType = ChatRoomType.union,
            authority = { [recruits] = 4, [recruits + 1] = 6, [leaders] = 7 },
        };
        LChatRoomMgr.I.Init();
        MessageMgr.Notify(typeof(GetAllUnionChatRoomsAck), new GetAllUnionChatRoomsAck { ChatRooms = [room] });
        stage.OpenWindow<UIChatModerationSetting>(new UIData());
        stage.Settle();
        Testing.Tour.Add("chat-alliance-rooms");

        stage.Click("rows/canRead");
        stage.Settle();
        Assert.True(Chosen("canPost/rows/R2"));
        Assert.False(Chosen("canPost/rows/R1"));
        stage.Click("canPost/rows/R3");
        stage.Frames();
        Assert.True(Chosen("canRead/rows/R3"));
        Testing.Tour.Add("chat-room-ranks");
        stage.Click("TitleBar/BtnClose");

        UIChatPinMessagePopUp.ShowPinMessagePopUp(World, new WrapedMessage(new ChatMessage()));
        stage.Settle();
        Testing.Tour.Add("chat-pin");
        stage.Click("animation/btnCancel");

        stage.OpenWindow<UIChatCreatePrivateChatRoom>(new UIData());
        stage.Settle();
        Testing.Tour.Add("chat-new-alliance-room");
        stage.Click("TitleBar/BtnClose");

        string? chosen = null;
        EventMgr.RegisterEvent(TEventType.ChatInputCustomizedEmoji, (string tag) => { chosen = tag; }, stage);
        stage.OpenWindow<UISocialEmojiListPopup>(new UIData());
        stage.Settle();
        Testing.Tour.Add("chat-emoji-window");
        stage.Click(stage.All("emojiIconItem(Clone)")[0]);
        stage.Settle();
        Assert.Equal(EmojiPacks.TagOf(EmojiPacks.Pictures[0].Tag), chosen);
        EventMgr.UnregisterEvent(stage);

        bool Chosen(string toggle) => stage.Node("Content/" + toggle).Get<Toggle>().On;
    }, window: true);

    [Fact]
    public void A_message_full_of_emoji_is_shown_whole_and_a_longer_one_is_cut_between_them() => WindowStage.Run(_ =>
    {
        const int mostTyped = 175;
        string emoji = EmojiPacks.TagOf(EmojiPacks.Pictures[8].Tag);
        string line = string.Concat(Enumerable.Repeat(emoji, mostTyped));

        Assert.Equal(line, UIChatHelper.ConvertToDisplayText(line));
        Assert.EndsWith($"{emoji}…", UIChatHelper.ConvertToDisplayText(line + line));
    });

    static void RunInAlliance(Action<WindowStage> test, bool window = false) => WindowStage.Run(stage =>
    {
        LPlayer.I.PlayerID = 1;
        LPlayer.I.UnionID = 1001;
        stage.OpenWindow<UIChat>(new UIChatData { CurrChatTab = ChatTabs.Alliance });
        test(stage);
    }, window);
}
