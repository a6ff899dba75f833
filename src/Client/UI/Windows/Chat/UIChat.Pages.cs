namespace UI;

// The page of each channel, and what lies around them.
public sealed partial class UIChat
{
    [PopupField(Middle + "emojiListPopup")] EmojiDrawer emojis;
    [PopupField(Middle + "CloseEmojiListBG")] SceneObject besideEmojis;

    /// <summary>Where the lines end above the row to write in.</summary>
    const float CanvasFoot = 24;

    bool isBeltOut;

    SceneObject[] Canvases => [mainChatCanvas, chatCanvasCrossServer, normalChatCanvas, privateChatCanvas, feedCanvas];

    void ShowPage(ChatTabs tab, bool mainMenuChange)
    {
        HideAllPages();
        FitWidth();
        if (tab != ChatTabs.PrivateChat) privateChatTarget = null;
        switch (tab)
        {
            case ChatTabs.World:
                leftBarTitleText.Value = LocalizationMgr.Get("Chat_Channel_World");
                UpdateCurrentChannel(LChatRoomMgr.I.SelfWorldChatRoomID, mainChatCanvas);
                TellMainMenu(UIMainPopup.ChatState.World);
                break;

            case ChatTabs.Alliance:
                OnClickAllianceTab();
                TellMainMenu(UIMainPopup.ChatState.Alliance);
                break;

            case ChatTabs.PrivateChat:
                OnClickPrivateChatTab();
                TellMainMenu(UIMainPopup.ChatState.Private);
                break;

            case ChatTabs.CrossServer:
                leftBarTitleText.Value = LocalizationMgr.Get("Chat_Channel_CrossServer");
                UpdateCurrentChannel(LChatRoomMgr.I.SelfCrossServerChatRoomID, chatCanvasCrossServer);
                TellMainMenu(UIMainPopup.ChatState.CrossServer);
                break;

            case ChatTabs.Hot:
                ShowPosts(LFeedHelper.liveFeedHotChannel, "Feed_hot", RedPointConfigSocial.LiveFeedHot);
                break;

            case ChatTabs.Follow:
                ShowPosts(LFeedHelper.liveFeedFollowChannel, "Feed_follow", RedPointConfigSocial.LiveFeedMain);
                break;

            case ChatTabs.Notifications:
                ShowNotices();
                break;
        }

        ShowBeside();

        void TellMainMenu(UIMainPopup.ChatState state)
        {
            if (mainMenuChange) EventMgr.FireEvent(TEventType.ChangeChatTypeByChatMenu, (int)state);
        }
    }

    void HideAllPages()
    {
        emojis.Toggle(false);
        CloseFeed();
        foreach (var canvas in Canvases) canvas.Active = false;
        privateChatsPanel.SceneObject.Active = roomButtons.Active = false;
        peopleToWriteTo.Hide();
        middleRoot.Active = true;
        home.SetRootVisible(false);
        setBtn.Active = false;
        joinAllianceBtn.Active = false;
        UpdateCurrentChannel(null, mainChatCanvas);
    }

    /// <summary>Shows a room's lines on that canvas, with the row to write in. Without a room there is neither.</summary>
    void UpdateCurrentChannel(string? channelId, SceneObject canvas)
    {
        messageChannel.StopControl();
        roomSetting.Close();
        CurrentChannel = channelId ?? "";
        CurrentCanvas = canvas;
        chatTopBG.Active = false;
        input.Open(CurrentChannel, isCrossServer: canvas == chatCanvasCrossServer);
        pinnedMessage.Show(CurrentChannel, canvas);
        if (CurrentChannel == "") return;

        canvas.Active = true;
        chatTopBG.Active = canvas == privateChatCanvas;
        messageChannel.StartControl(canvas, CurrentChannel);
        LSocialRedPoint.I.SocialRedPointModule.SetRedPointNumOfNode(CurrentChannel, 0);
        LChatMessageMgr.I.ClearUnRead(CurrentChannel);
    }

    void OnClickAllianceTab()
    {
        leftBarTitleText.Value = LocalizationMgr.Get("SOCIAL_channel_name_alliance");
        bool isMember = LPlayer.I.IsPlayerInUnion();
        joinAllianceBtn.Active = !isMember;
        setBtn.Active = isMember;
        if (!isMember) return;

        home.Open();
        UpdateCurrentChannel(LChatRoomMgr.I.SelfUnionChatRoomID, normalChatCanvas);
    }

    void MoveAllianceTalk(float top)
    {
        var rect = normalChatCanvas.RectTransform;
        rect.OffsetMax = rect.OffsetMax with { Y = -top };
    }

    /// <summary>The rooms are known, or other ones; or the player has joined or left an alliance.</summary>
    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnAllianceRoom()
    {
        if (IsShow && CurrentTab == ChatTabs.Alliance && CurrentChannel != (LChatRoomMgr.I.SelfUnionChatRoomID ?? ""))
            ShowPage(CurrentTab, mainMenuChange: false);
    }

    [PopupEvent(TEventType.AllianceJoinSuccess)]
    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceChanged()
    {
        PopupManager.I.ClosePopup<UIAllianceWel_q5>();
        if (CurrentTab != ChatTabs.Alliance) return;

        ShowPage(CurrentTab, mainMenuChange: false);
        FitMembers(CurrentTab);
    }

    [PopupEvent(TEventType.OnChatRoomNtf)]
    void OnRooms(ChatRoomNtf notice)
    {
        if (CurrentTab == ChatTabs.World && CurrentChannel == "") ShowPage(CurrentTab, mainMenuChange: false);
        if (CurrentTab == ChatTabs.PrivateChat) OnPartnersRoom(notice);
        SendFirstWords();
    }

    [PopupEvent(TEventType.ChangeChatTypeByMainMenu)]
    void OnMainMenu(ChatTabs tab)
    {
        SwitchTab(tab);
        if (tab == ChatTabs.Alliance && !LPlayer.I.IsPlayerInUnion()) FloatTips.FloatKey("UNION_not_joined_union");
    }

    [PopupEvent(TEventType.ChatUpdatePinnedMsg)]
    void CheckAndShowPinnedMessage()
    {
        bool isAtEnd = messageChannel.IsReadingTheEnd;
        pinnedMessage.Show(CurrentChannel, CurrentCanvas);
        if (isAtEnd) messageChannel.ScrollToBottom();
    }

    void BindEmojis()
    {
        emojis.Row = input.rootObj;
        emojis.Chosen = input.Write;
        emojis.Moved = MakeRoomForEmojis;
        besideEmojis.OnClick(() => emojis.Toggle(false));
        input.rootObj.Child("btn_smiley").OnClick(() =>
        {
            if (LSocialReportMgr.I.ImIReported)
                FloatTips.FloatMsg(ChatInput.MuteNotice);
            else
                emojis.Toggle(!emojis.IsOpen);
        });
    }

    [PopupEvent(TEventType.ChatInputCustomizedEmoji)]
    void WriteEmoji(string tag) => input.Write(tag);

    void MakeRoomForEmojis(float height)
    {
        besideEmojis.Active = emojis.IsOpen;
        foreach (var canvas in Canvases) canvas.RectTransform.OffsetMin = canvas.RectTransform.OffsetMin with { Y = CanvasFoot + height };
        if (CurrentChannel != "" && !IsOnFeed) messageChannel.ScrollToBottom();
    }

    /// <summary>The belt shows the names of the channels, and everything else makes room.</summary>
    void SlideBelt(bool isOut)
    {
        if (isBeltOut == isOut) return;

        isBeltOut = isOut;
        float way = leftTabRoot.RectTransform.Size.X * (isOut ? 1 : -1);
        foreach (var part in new[] { middleRoot, leftRoot, home.rootObj }) part.Transform.LocalPosition += new Vector3(way, 0, 0);
    }
}
