namespace UI;

/// <summary>
/// Private conversations with one or more players: the list of them, and the open one. When players write to someone for the first time,
/// their room is created with that message.
/// </summary>
sealed class ChatPrivatePage(SceneObject root) : WindowPart<UIChat>(root)
{
    [PopupField("middle/PrivateChatCanvas/Top")] UIChatPrivateItemDetail uIChatPrivateItemDetail;
    [PopupField("middle/PrivateChatListCanvas")] UIChatPrivateListCanvas privateChatsPanel;
    [PopupField("middle/PeopleToWriteTo")] ChatPeople suggestedPeople;
    [PopupField("ContactList")] SceneObject roomButtons;
    [PopupField("RoomSetting")] ChatRoomSettingMenu roomSetting;

    /// <summary>Whether the player has started to create a room and hasn't opened another one since.</summary>
    bool shouldOpenRoom;

    /// <summary>The other player in the open conversation, or the first of several; null if there is none.</summary>
    public UIChat.PrivateChatData? Partner { get; set; }

    public bool IsOpen => Window.CurrentTab == ChatTabs.PrivateChat;

    public bool HasOpenChat => IsOpen && Window.CurrentChannel != "";

    /// <summary>The other player in the open conversation if it has no room yet; otherwise null.</summary>
    public UIChat.PrivateChatData? PartnerWithoutRoom =>
        IsOpen && !LChat.HasMucRoomFormat(Window.CurrentChannel) ? Partner : null;

    public void OnClickPrivateChatTab()
    {
        if (LChatRoomMgr.I.GetRoomInfo(Window.OpenData?.privateRoom) is { } targetRoom)
        {
            // Only open this room once.
            Window.OpenData!.privateRoom = "";
            UpdatePrivateChannel(targetRoom);
        }
        else if (Partner is { } partner)
        {
            UpdatePrivateChannel(LChatRoomMgr.I.GetTargetRoomInfo(partner.ID) ?? CreatePlaceholderRoom(partner));
        }
        else
        {
            ShowChats();
        }
    }

    public void Close()
    {
        if (!IsOpen) Partner = null;
        privateChatsPanel.SceneObject.Active = false;
        roomButtons.Active = false;
        suggestedPeople.Hide();
        roomSetting.Close();
    }

    /// <summary>Closes the open room's settings. Returns false if they weren't open.</summary>
    public bool CloseSettings()
    {
        bool isOpen = roomSetting.rootObj.Active;
        roomSetting.Close();
        return isOpen;
    }

    /// <summary>Called when the window's layout has changed.</summary>
    public void Arrange()
    {
        if (!HasOpenChat)
        {
            ShowChats();
            return;
        }

        ShowRoomButtons();
        Window.SidePanels.Arrange();
    }

    /// <summary>
    /// Shows the list of conversations. If there is room for the list beside the page, shows the latest conversation instead or, if there
    /// are none, players to write to.
    /// </summary>
    public void ShowChats()
    {
        Partner = null;
        Window.Room.PrivateChatCanvas.Active = false;
        ShowMessages(null);
        Window.SidePanels.DivideWidth();
        bool isBroad = Columns.IsBroad(rootObj);
        if (isBroad && LChatRoomMgr.I.GetCustomRoom() is [var latest, ..])
        {
            UpdatePrivateChannel(latest);
            return;
        }

        privateChatsPanel.SceneObject.Active = !isBroad;
        if (isBroad)
            SuggestPeople();
        else
            suggestedPeople.Hide();

        ShowRoomButtons();
        Window.SidePanels.Arrange();
    }

    public void UpdatePrivateChannel(ChatRoom room)
    {
        LChatRoomMgr.I.UnhideRoom(room.roomName);
        Partner = room.GetTarget() is { } partner ? UIChat.PrivateChatData.Of(partner) : null;
        shouldOpenRoom = false;
        privateChatsPanel.SceneObject.Active = false;
        suggestedPeople.Hide();
        uIChatPrivateItemDetail.InitData(room);
        ShowMessages(room.roomName);
        EventMgr.FireEvent(TEventType.OpenEntryChanged);
        ShowRoomButtons();
        Window.SidePanels.Arrange();
    }

    protected override void OnLoad()
    {
        uIChatPrivateItemDetail.btnBack.OnClick(ShowChats);
        uIChatPrivateItemDetail.HeadQ5.OnClick(() =>
        {
            if (Partner is { } partner) UIOtherPlayerData.Open(partner.ID);
        });
        suggestedPeople.Chosen = player => UIChat.StartChatWithSomeone(player);
        roomButtons.Child("btnRoomSet").OnClick(() => roomSetting.Open(Window.CurrentChannel));
        roomButtons.Child("btnAddRoom").OnClick(() =>
        {
            shouldOpenRoom = true;
            WndMgr.Show<UIChatCreatePrivateChatRoom>();
        });
    }

    protected override void OnShown() => Partner = Window.OpenData?.privateChatTarget;

    void ShowMessages(string? room)
    {
        roomSetting.Close();
        Window.Room.UpdateCurrentChannel(room, Window.Room.PrivateChatCanvas);
    }

    void ShowRoomButtons()
    {
        roomButtons.Active = true;
        roomButtons.Child("btnAddRoom").Active = Window.CurrentChannel == "" || Columns.IsBroad(rootObj);
        roomButtons.Child("btnRoomSet").Active = LChatRoomMgr.I.IsPrivateChatCustomRoom(Window.CurrentChannel);
    }

    [PopupEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady)]
    [PopupEvent(TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady)]
    [PopupEvent(TEventType.FriendsListRefresh)]
    [PopupEvent(TEventType.FriendBlackListRefresh)]
    void OnPeopleChanged()
    {
        if (suggestedPeople.rootObj.Active) SuggestPeople();
    }

    void SuggestPeople()
    {
        suggestedPeople.CardsPerRow = Window.SidePanels.PeoplePerRow;
        suggestedPeople.Show("Chat_write_to", ChatPerson.ChatSuggestions, ChatPerson.IsWorldLoading);
    }

    /// <summary>Called when the list of conversations has changed. The player may have deleted the open one.</summary>
    [PopupEvent(TEventType.ContactListUpdate)]
    void OnChatsChanged()
    {
        if (!IsOpen) return;

        if (suggestedPeople.rootObj.Active || LChatRoomMgr.I.IsHidden(Window.CurrentChannel))
            ShowChats();
        else
            Window.SidePanels.Arrange();
    }

    /// <summary>Placeholder for a room that will be created with the first message.</summary>
    static ChatRoom CreatePlaceholderRoom(UIChat.PrivateChatData partner) => new()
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

    [PopupEvent(TEventType.OnChatRoomNtf)]
    void OnRoomsChanged(ChatRoomNtf notice)
    {
        if (IsOpen) OnPartnerRoomChanged(notice);

        // Wait until the input row has switched to the room's name, or it would keep the text that has been sent.
        Window.Post.SendPendingMessages();
    }

    void OnPartnerRoomChanged(ChatRoomNtf notice)
    {
        // The open room, whether for two or for more, may have been closed while the connection was lost.
        string open = Window.CurrentChannel;
        bool isGone = LChat.HasMucRoomFormat(open) && !LChatRoomMgr.I.IsChannelChatRoom(open);
        if (isGone) ShowChats();
        if (PartnerWithoutRoom is not { } partner) return;

        if (notice.rooms.Find(room => room.members.Count == 2 && room.GetTarget()?.playerId == partner.ID) is not { } room)
            return;

        Window.Room.Input.Rename(room.roomName);
        UpdatePrivateChannel(room);
    }

    /// <summary>Opens the new room, unless the player has switched to another conversation in the meantime.</summary>
    [PopupEvent(TEventType.OnCreateChatRoomAck)]
    void OnRoomCreated(CreateChatRoomAck answer)
    {
        bool isWanted = answer.errCode == ErrCodeSuccess && IsOpen && (Partner == null || shouldOpenRoom);
        if (!isWanted || LChatRoomMgr.I.GetRoomInfo(answer.room?.roomName) is not { } room) return;

        if (room.roomName != Window.CurrentChannel) UpdatePrivateChannel(room);
    }

    [PopupEvent(TEventType.OnChatRoomDelNtf)]
    void OnRoomDeleted(ChatRoomDelNtf notice)
    {
        if (IsOpen && notice.roomName == Window.CurrentChannel) ShowChats();
    }
}
