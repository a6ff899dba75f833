namespace UI;

/// <summary>
/// The open room: its messages, with the pinned one above them, and the input row. On the feed, posts replace the messages and are written
/// in the same row.
/// </summary>
sealed class ChatRoomView(SceneObject root) : WindowPart<UIChat>(root)
{
    const string Middle = "middle/";

    /// <summary>In seconds. Shorter interruptions of the connection aren't mentioned.</summary>
    const float ChatOfflineTimeout = 10;

    /// <summary>Gap below the messages while nothing is attached.</summary>
    const float CanvasBottom = 24;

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
    [PopupField(Middle + "CloseEmojiListBG")] SceneObject emojiBackdrop;
    [PopupField("recordingTip")] SceneObject recordingTip;
    [PopupField("msgMenu")] ChatMessageMenu messageMenu;

    UIChatMessageChannel messageChannel = null!;

    /// <summary>Real time, in seconds, at which the connection was last up or the chat was opened.</summary>
    float lastOnlineTime;

    /// <summary>Height that the open emoji drawer takes from the messages.</summary>
    float emojiHeight;

    /// <summary>Height that an attached location or picture above the input row takes from the messages.</summary>
    float attachmentHeight;

    /// <summary>
    /// Name of the open room or page of posts, or the partner's address if their room doesn't exist yet; otherwise empty.
    /// </summary>
    public string CurrentChannel
    {
        get;
        private set
        {
            field = value;
            CurrentChat.I.Channel = value;
        }
    } = "";

    /// <summary>The canvas that shows the room's messages.</summary>
    public SceneObject CurrentCanvas { get; private set; } = null!;

    public bool IsOnFeed => LFeedHelper.IsPostChannel(CurrentChannel);

    SceneObject[] Canvases => [MainChatCanvas, ChatCanvasCrossServer, NormalChatCanvas, PrivateChatCanvas, FeedCanvas];

    /// <summary>Whether the room hasn't been entered yet, or not since the last reconnect. Nothing can be sent until then.</summary>
    bool IsEntering => LChatRoomMgr.I.IsChannelChatRoom(CurrentChannel) && !LChatRoomMgr.I.IsRoomConnected(CurrentChannel);

    /// <summary>Whether the room's history hasn't arrived yet.</summary>
    bool IsHistoryLoading =>
        messageChannel.GetChatShowDataCount() == 0 && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(CurrentChannel);

    /// <summary>
    /// Shows a room's messages on the given canvas, with the input row. Without a room, clears the list and hides the row.
    /// </summary>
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

    /// <summary>Closes a message's menu or the emoji drawer. Returns false if neither is open.</summary>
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
        if (LChat.I.IsOnline) lastOnlineTime = Clock.RealTime;

        bool isOffline = !IsOnFeed && Clock.RealTime - lastOnlineTime > ChatOfflineTimeout;
        networkStateBar.Active = isOffline;
        loadingEffect.Active = !isOffline && !IsOnFeed && CurrentChannel != "" && (IsEntering || IsHistoryLoading);
    }

    protected override void OnLoad()
    {
        messageChannel = new UIChatMessageChannel(messageMenu);
        pinnedMessage.Chosen = messageChannel.GoTo;
        Input.Sending = Window.Post.SendText;
        Input.SendingShared = Window.Post.SendShared;
        Input.SendingVoice = Window.Post.SendVoice;
        Input.RecordingChanged = isOn => recordingTip.Active = isOn;

        emojis.Row = Input.rootObj;
        emojis.Chosen = Input.Write;
        emojis.Moved = height =>
        {
            emojiBackdrop.Active = emojis.IsOpen;
            emojiHeight = height;
            FitCanvases();
        };
        Input.AttachmentHeightChanged = height =>
        {
            attachmentHeight = height;
            FitCanvases();
        };
        emojiBackdrop.OnClick(CloseEmojis);
        Input.rootObj.Child("btn_smiley").OnClick(OnEmojiButtonClick);
    }

    protected override void OnShown()
    {
        lastOnlineTime = Clock.RealTime;
        LChat.I.ClearPlayerHeadInfo();
        UpdateMuteState();
        if (Window.OpenData is not { shared: { } shared } openData) return;

        openData.shared = null;
        Input.Attach(shared);
    }

    protected override void OnHidden()
    {
        messageChannel.StopControl();
        Input.CancelRecording();
        CurrentChannel = "";
        CloseEmojis();
    }

    [PopupEvent(TEventType.ChatUpdatePinnedMsg)]
    void CheckAndShowPinnedMessage()
    {
        bool isAtEnd = messageChannel.IsAtEnd;
        pinnedMessage.Show(CurrentChannel, CurrentCanvas);
        if (isAtEnd) messageChannel.ScrollToBottom();
    }

    /// <summary>Locks the input row for a muted player, who can then read but not write.</summary>
    [PopupEvent(TEventType.OnImMuted)]
    void UpdateMuteState()
    {
        bool isMuted = LSocialReportMgr.I.ImIReported;
        Input.SetInputeable(!isMuted);
        if (isMuted) FloatTips.FloatMsg(ChatInput.MuteNotice);
    }

    [PopupEvent(TEventType.CancelMyMute)]
    void OnMuteEnded() => Input.SetInputeable(true);

    void OnEmojiButtonClick()
    {
        if (LSocialReportMgr.I.ImIReported)
            FloatTips.FloatMsg(ChatInput.MuteNotice);
        else
            emojis.Toggle(!emojis.IsOpen);
    }

    [PopupEvent(TEventType.ChatInputCustomizedEmoji)]
    void InsertEmoji(string tag) => Input.Write(tag);

    void FitCanvases()
    {
        float foot = Math.Max(CanvasBottom, attachmentHeight) + emojiHeight;
        foreach (var canvas in Canvases)
            canvas.RectTransform.OffsetMin = canvas.RectTransform.OffsetMin with { Y = foot };
        Window.Alliance.SetBottomInset(attachmentHeight + emojiHeight);
        if (CurrentChannel != "" && !IsOnFeed) messageChannel.ScrollToBottom();
    }
}
