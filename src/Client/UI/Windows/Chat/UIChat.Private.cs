namespace UI;

// Talks with one or a few others: a list of them, and one that is open. A room comes to be with the first words that are said in it.
public sealed partial class UIChat
{
    [PopupField(Middle + "PrivateChatCanvas")] SceneObject privateChatCanvas;
    [PopupField(Middle + "PrivateChatCanvas/Top")] UIChatPrivateItemDetail uIChatPrivateItemDetail;
    [PopupField(Middle + "PrivateChatListCanvas")] UIChatPrivateListCanvas privateChatsPanel;
    [PopupField(Root + "ContactList")] SceneObject roomButtons;
    [PopupField(Root + "RoomSetting")] ChatRoomSettingMenu roomSetting;

    /// <summary>With whom to talk; null while the list is shown.</summary>
    PrivateChatData? privateChatTarget;

    /// <summary>
    /// What waits for the room with a partner to open, by his id. It gets the room's name, whatever the player looks at by then.
    /// </summary>
    readonly Dictionary<long, Action<string>> firstWords = [];

    /// <summary>The player chooses whom to ask into a new room, and goes there unless he turns to another talk first.</summary>
    bool opensRoom;

    /// <returns>The chat has opened.</returns>
    public static bool StartChatWithSomeone(UnifyPlayerInfo player) => StartChatWithSomeone(PrivateChatData.Of(player));

    /// <inheritdoc cref="StartChatWithSomeone(UnifyPlayerInfo)"/>
    public static bool StartChatWithSomeone(PlayerSummary player) => StartChatWithSomeone(PrivateChatData.Of(player));

    /// <inheritdoc cref="StartChatWithSomeone(UnifyPlayerInfo)"/>
    public static bool StartChatWithSomeone(PrivateChatData player)
    {
        bool isNew = LChatRoomMgr.I.GetTargetRoomInfo(player.ID) == null;
        if (isNew && LChatRoomMgr.I.GetCustomRoomNum() >= MetaConfig.PrivateChatCreateChatroomCntLimit)
        {
            FloatTips.FloatKey("ChatCreate_Fail");
            return false;
        }
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockChatBtn", isShowFalseTips: true)) return false;

        PopupManager.I.ClearAllDeepUI();
        if (WndMgr.IsUIShow<UIChat>())
        {
            var chat = WndMgr.Get<UIChat>()!;
            chat.privateChatTarget = player;
            chat.leftTabRoot.TurnTabOnByTag($"{(int)ChatTabs.PrivateChat}");
            chat.OnTabClick(ChatTabs.PrivateChat, mainMenuChange: true, force: true);
        }
        else
        {
            string from = MainTabs.Current;
            MainTabs.Switch(
                ALLIANCE, new UIChatData { CurrChatTab = ChatTabs.PrivateChat, privateChatTarget = player, CurrentTabKey = from });
        }

        return true;
    }

    /// <summary>Opens one of the talks.</summary>
    public void UpdatePrivateChannel(ChatRoom room)
    {
        if (LChatRoomMgr.I.ChatRedPointIngore.list.Remove(room.roomName)) LChatRoomMgr.I.SavePrefers();

        privateChatTarget = room.GetTarget() is { } partner ? PrivateChatData.Of(partner) : null;
        opensRoom = false;
        privateChatsPanel.SceneObject.Active = false;
        peopleToWriteTo.Hide();
        uIChatPrivateItemDetail.InitData(room);
        UpdateCurrentChannel(room.roomName, privateChatCanvas);
        EventMgr.FireEvent(TEventType.OpenEntryChanged);
        ShowRoomButtons();
    }

    void BindPrivate()
    {
        uIChatPrivateItemDetail.btnBack.OnClick(ShowTalks);
        uIChatPrivateItemDetail.HeadQ5.OnClick(() =>
        {
            if (privateChatTarget is { } partner) UIOtherPlayerData.Open(partner.ID);
        });
        roomButtons.Child("btnRoomSet").OnClick(() => roomSetting.Open(CurrentChannel));
        roomButtons.Child("btnAddRoom").OnClick(() =>
        {
            opensRoom = true;
            WndMgr.Show<UIChatCreatePrivateChatRoom>();
        });
    }

    void OnClickPrivateChatTab()
    {
        leftBarTitleText.Value = LocalizationMgr.Get("SOCIAL_channel_name_private_chat");
        if (LChatRoomMgr.I.GetRoomInfo(uiChatData?.privateRoom) is { } meant)
        {
            // Only the first time: then the tab shows the list again.
            uiChatData!.privateRoom = "";
            UpdatePrivateChannel(meant);
        }
        else if (privateChatTarget is not { } partner)
            ShowTalks();
        else if (LChatRoomMgr.I.GetTargetRoomInfo(partner.ID) is { } room)
            UpdatePrivateChannel(room);
        else
            UpdatePrivateChannel(RoomToCome(partner));
    }

    /// <summary>The list, or, where that stands beside them, the latest talk itself. Without any the player chooses somebody.</summary>
    void ShowTalks()
    {
        privateChatTarget = null;
        privateChatCanvas.Active = false;
        UpdateCurrentChannel(null, privateChatCanvas);
        FitWidth();
        bool isBroad = Columns.IsBroad(sceneObject);
        if (isBroad && LChatRoomMgr.I.GetCustomRoom() is [var latest, ..])
        {
            UpdatePrivateChannel(latest);
            return;
        }

        privateChatsPanel.SceneObject.Active = !isBroad;
        if (isBroad)
            peopleToWriteTo.Show("", ChatPerson.ToWriteTo);
        else
            peopleToWriteTo.Hide();
        ShowRoomButtons();
    }

    void ShowRoomButtons()
    {
        roomButtons.Active = true;
        roomButtons.Child("btnAddRoom").Active = CurrentChannel == "" || Columns.IsBroad(sceneObject);
        roomButtons.Child("btnRoomSet").Active = LChatRoomMgr.I.IsPrivateChatCustomRoom(CurrentChannel);
        ShowBeside();
    }

    /// <summary>The player may have deleted, in the list beside it, what he is looking at.</summary>
    [PopupEvent(TEventType.ContactListUpdate)]
    void OnTalksChanged()
    {
        if (CurrentTab != ChatTabs.PrivateChat) return;

        if (LChatRoomMgr.I.ChatRedPointIngore.list.Contains(CurrentChannel))
            ShowTalks();
        else
            ShowBeside();
    }

    /// <summary>Stands for a room that nobody has spoken in.</summary>
    static ChatRoom RoomToCome(PrivateChatData partner) => new()
    {
        roomName = partner.chatAccount,
        isCustom = true,
        groupType = ChatRoomType.custom,
        CustomOwnerID = LPlayer.I.PlayerID,
        CreateTime = GameTime.Time / 1000,
        members =
        [
            new()
            {
                playerId = partner.ID,
                head = partner.head ?? new(),
                unionID = partner.unionID,
                unionName = partner.unionName,
                unionNickName = partner.unionNickName,
                chatAccount = partner.chatAccount,
            },
        ],
    };

    /// <summary>False when the words stay in the row: they couldn't go out, or wait for their room.</summary>
    bool SendText(string text)
    {
        if (IsOnFeed) return LFeedPostMgr.I.SendTextPost(text);

        return !WaitsForRoom(SendFirst) && SendText(CurrentChannel, text);

        void SendFirst(string room)
        {
            if (SendText(room, text)) input.Empty(room, text);
        }
    }

    static bool SendText(string room, string text)
    {
        bool isSent = UIChatHelper.ChatMessageCheck(room) && LChatMessageMgr.I.SendTextMessage(room, MsgType.PeerToGroup, text);
        if (isSent) TellOfContact(room);
        return isSent;
    }

    /// <summary>Asks for the room with the partner if there is none yet. Then the words follow by themselves.</summary>
    bool WaitsForRoom(Action<string> words)
    {
        if (CurrentTab != ChatTabs.PrivateChat || privateChatTarget is not { } partner || LChat.HasMucRoomFormat(CurrentChannel))
            return false;

        if (!firstWords.ContainsKey(partner.ID)) LChatRoomMgr.I.CreatePrivateChatRoom([partner.ID], "");
        firstWords[partner.ID] = words;
        return true;
    }

    void SendFile(PayloadType type, byte[] file)
    {
        if (IsOnFeed)
            PostFile(type, file);
        else if (!WaitsForRoom(room => SendFile(room, type, file)))
            SendFile(CurrentChannel, type, file);
    }

    static void SendFile(string room, PayloadType type, byte[] file)
    {
        if (UIChatHelper.ChatMessageCheck(room) && LChatMessageMgr.I.SendFileTypeMessage(room, MsgType.PeerToGroup, type, file, ""))
            TellOfContact(room);
    }

    /// <summary>The list of friends says with whom the player has talked last.</summary>
    static void TellOfContact(string room)
    {
        if (!LChatRoomMgr.I.IsPrivateChatCustomRoom(room)) return;

        foreach (var member in LChatRoomMgr.I.GetRoomInfo(room)!.members)
            if (LFriend.I.IsFriend(member.playerId)) LFriend.I.FriendUpdateContactReq(member.playerId);
    }

    void OnPartnersRoom(ChatRoomNtf notice)
    {
        // While the connection was away, somebody may have closed the room, which may have held more than two.
        bool isGone = LChat.HasMucRoomFormat(CurrentChannel) && !LChatRoomMgr.I.IsChannelChatRoom(CurrentChannel);
        if (isGone) ShowTalks();
        if (privateChatTarget is not { } partner || LChat.HasMucRoomFormat(CurrentChannel)) return;

        if (notice.rooms.Find(room => room.members.Count == 2 && room.GetTarget()?.playerId == partner.ID) is not { } room) return;

        input.Rename(room.roomName);
        UpdatePrivateChannel(room);
    }

    /// <summary>What was asked while the connection was away has reached nobody. Two people have one room, however often it is wanted.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void AskForRoomsAgain()
    {
        foreach (long partner in firstWords.Keys) LChatRoomMgr.I.CreatePrivateChatRoom([partner], "");
    }

    [PopupEvent(TEventType.ChatRoomConnectSuccess)]
    void SendFirstWords()
    {
        foreach (long partner in firstWords.Keys.ToArray())
        {
            if (LChatRoomMgr.I.GetTargetRoomInfo(partner)?.roomName is not { } room || !LChatRoomMgr.I.IsRoomConnected(room)) continue;

            firstWords.Remove(partner, out var words);
            words!(room);
        }
    }

    /// <summary>The player has made a room for several, and goes there at once. Who has turned to somebody else meanwhile stays.</summary>
    [PopupEvent(TEventType.OnCreateChatRoomAck)]
    void OnRoomCreated(CreateChatRoomAck answer)
    {
        if (answer.errCode != ErrCode.ErrCodeSuccess)
            firstWords.Clear();
        else if (CurrentTab == ChatTabs.PrivateChat && (privateChatTarget == null || opensRoom) && answer.room is { } room
            && LChatRoomMgr.I.GetRoomInfo(room.roomName) is { } known && CurrentChannel != known.roomName)
            UpdatePrivateChannel(known);
    }

    [PopupEvent(TEventType.OnChatRoomDelNtf)]
    void OnRoomGone(ChatRoomDelNtf notice)
    {
        if (CurrentTab == ChatTabs.PrivateChat && notice.roomName == CurrentChannel) ShowTalks();
    }

    /// <summary>Somebody with whom one can talk in private.</summary>
    public sealed class PrivateChatData
    {
        public long ID, unionID;
        public string unionName = "", unionNickName = "", chatAccount = "";
        public UnifyPlayerHead? head;

        public static PrivateChatData Of(UnifyPlayerInfo player) => new()
        {
            ID = player.ID,
            unionID = player.unionID,
            unionName = player.unionName,
            unionNickName = player.unionNickName,
            chatAccount = player.chatAccount,
            head = player.head,
        };

        public static PrivateChatData Of(PlayerSummary player) => new()
        {
            ID = player.playerId,
            unionID = player.unionID,
            unionName = player.unionName,
            unionNickName = player.unionNickName,
            chatAccount = player.chatAccount,
            head = player.head,
        };
    }
}
