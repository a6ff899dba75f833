namespace UI;

/// <summary>
/// The room that is open: its lines, the one that is pinned above them, and the row to write in. On the feed posts take the place of the
/// lines, and are written in the same row.
/// </summary>
sealed class ChatRoomView(SceneObject root) : WindowPart<UIChat>(root)
{
    const string Middle = "middle/";

    /// <summary>In seconds: a short break of the connection isn't worth a word.</summary>
    const float ChatOfflineTimeout = 10;

    /// <summary>Where the lines end above the row to write in.</summary>
    const float CanvasFoot = 24;

    [PopupField(Middle + "chatCanvas")] public SceneObject MainChatCanvas;
    [PopupField(Middle + "chatCanvasCrossServer")] public SceneObject ChatCanvasCrossServer;
    [PopupField(Middle + "normalChatCanvas")] public SceneObject NormalChatCanvas;
    [PopupField(Middle + "PrivateChatCanvas")] public SceneObject PrivateChatCanvas;
    [PopupField(Middle + "FeedCanvas")] public SceneObject FeedCanvas;
    [PopupField(Middle + "cont_input")] public ChatInput Input;

    [PopupField(Middle + "BG")] SceneObject chatTopBG;
    [PopupField(Middle + "pinnedMessage")] PinnedLine pinnedMessage;
    [PopupField(Middle + "sp_network_di")] SceneObject networkStateBar;
    [PopupField(Middle + "loading_network")] SceneObject loadingEffect;
    [PopupField(Middle + "emojiListPopup")] EmojiDrawer emojis;
    [PopupField(Middle + "CloseEmojiListBG")] SceneObject besideEmojis;
    [PopupField("recordingTip")] SceneObject recordingTip;
    [PopupField("msgMenu")] ChatMessageMenu messageMenu;

    UIChatMessageChannel messageChannel = null!;

    /// <summary>When the connection was last there, by the real clock.</summary>
    float lastOnline;

    /// <summary>How much room the open emojis take from the lines.</summary>
    float emojiHeight;

    /// <summary>How much room a place or picture above the row to write in takes from them.</summary>
    float heldHeight;

    /// <summary>Empty while no room is open; the feed's pages have names, too.</summary>
    public string CurrentChannel
    {
        get;
        private set
        {
            field = value;
            ShownChat.I.Channel = value;
        }
    } = "";

    /// <summary>Where its lines are shown.</summary>
    public SceneObject CurrentCanvas { get; private set; } = null!;

    public bool IsOnFeed => LFeedHelper.IsPostChannel(CurrentChannel);

    SceneObject[] Canvases => [MainChatCanvas, ChatCanvasCrossServer, NormalChatCanvas, PrivateChatCanvas, FeedCanvas];

    /// <summary>The room isn't entered yet, or not again, so nothing can be said there.</summary>
    bool IsEntering => LChatRoomMgr.I.IsChannelChatRoom(CurrentChannel) && !LChatRoomMgr.I.IsRoomConnected(CurrentChannel);

    /// <summary>What was said before is on its way.</summary>
    bool IsEmptyYet =>
        messageChannel.GetChatShowDataCount() == 0 && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(CurrentChannel);

    /// <summary>Shows a room's lines on that canvas, with the row to write in. Without a room there is neither.</summary>
    public void UpdateCurrentChannel(string? channelId, SceneObject canvas)
    {
        messageChannel.StopControl();
        CurrentChannel = channelId ?? "";
        CurrentCanvas = canvas;
        chatTopBG.Active = false;
        Input.Open(CurrentChannel, isCrossServer: canvas == ChatCanvasCrossServer);
        pinnedMessage.Show(CurrentChannel, canvas);
        if (CurrentChannel == "") return;

        canvas.Active = true;
        chatTopBG.Active = canvas == PrivateChatCanvas;
        messageChannel.StartControl(canvas, CurrentChannel);
        LSocialRedPoint.I.SocialRedPointModule.SetRedPointNumOfNode(CurrentChannel, 0);
        LChatMessageMgr.I.ClearUnRead(CurrentChannel);
    }

    public void OpenForPosts(string channelId)
    {
        CurrentChannel = channelId;
        FeedCanvas.Active = true;
        Input.OpenForPosts();
    }

    public void Close()
    {
        emojis.Toggle(false);
        foreach (var canvas in Canvases) canvas.Active = false;
        UpdateCurrentChannel(null, MainChatCanvas);
    }

    public void CloseEmojis() => emojis.Toggle(false);

    /// <summary>The menu of a line, or the emojis. False when neither is open.</summary>
    public bool CloseTopmost()
    {
        bool hasMenu = messageMenu.IsOpen;
        if (!hasMenu && !emojis.IsOpen) return false;

        if (hasMenu)
            messageMenu.Close();
        else
            CloseEmojis();
        return true;
    }

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        messageMenu.Watch();
        messageChannel.Watch();
        if (LChat.I.IsOnline) lastOnline = Clock.RealTime;

        bool isOffline = !IsOnFeed && Clock.RealTime - lastOnline > ChatOfflineTimeout;
        networkStateBar.Active = isOffline;
        loadingEffect.Active = !isOffline && !IsOnFeed && CurrentChannel != "" && (IsEntering || IsEmptyYet);
    }

    protected override void OnLoad()
    {
        messageChannel = new UIChatMessageChannel(messageMenu);
        pinnedMessage.Chosen = messageChannel.GoTo;
        Input.Sending = Window.Post.SendText;
        Input.SendingShared = Window.Post.SendShared;
        Input.SendingVoice = Window.Post.SendVoice;
        Input.Recording = isOn => recordingTip.Active = isOn;

        emojis.Row = Input.rootObj;
        emojis.Chosen = Input.Write;
        emojis.Moved = height =>
        {
            besideEmojis.Active = emojis.IsOpen;
            emojiHeight = height;
            MakeRoom();
        };
        Input.Holding = height =>
        {
            heldHeight = height;
            MakeRoom();
        };
        besideEmojis.OnClick(CloseEmojis);
        Input.rootObj.Child("btn_smiley").OnClick(OnSmiley);
    }

    protected override void OnShown()
    {
        lastOnline = Clock.RealTime;
        LChat.I.ClearPlayerHeadInfo();
        SayWhetherMuted();
        if (Window.Wanted is not { shared: { } shared } wanted) return;

        wanted.shared = null;
        Input.Hold(shared);
    }

    protected override void OnHidden()
    {
        messageChannel.StopControl();
        Input.DropRecording();
        CurrentChannel = "";
        CloseEmojis();
    }

    [PopupEvent(TEventType.ChatUpdatePinnedMsg)]
    void CheckAndShowPinnedMessage()
    {
        bool isAtEnd = messageChannel.IsReadingTheEnd;
        pinnedMessage.Show(CurrentChannel, CurrentCanvas);
        if (isAtEnd) messageChannel.ScrollToBottom();
    }

    /// <summary>Locks the row for a player who was reported too often: he can read, but not write.</summary>
    [PopupEvent(TEventType.OnImMuted)]
    void SayWhetherMuted()
    {
        bool isMuted = LSocialReportMgr.I.ImIReported;
        Input.SetInputeable(!isMuted);
        if (isMuted) FloatTips.FloatMsg(ChatInput.MuteNotice);
    }

    [PopupEvent(TEventType.CancelMyMute)]
    void OnMuteEnded() => Input.SetInputeable(true);

    void OnSmiley()
    {
        if (LSocialReportMgr.I.ImIReported)
            FloatTips.FloatMsg(ChatInput.MuteNotice);
        else
            emojis.Toggle(!emojis.IsOpen);
    }

    [PopupEvent(TEventType.ChatInputCustomizedEmoji)]
    void WriteEmoji(string tag) => Input.Write(tag);

    void MakeRoom()
    {
        float foot = Math.Max(CanvasFoot, heldHeight) + emojiHeight;
        foreach (var canvas in Canvases)
            canvas.RectTransform.OffsetMin = canvas.RectTransform.OffsetMin with { Y = foot };
        Window.Alliance.EndAbove(heldHeight + emojiHeight);
        if (CurrentChannel != "" && !IsOnFeed) messageChannel.ScrollToBottom();
    }
}
