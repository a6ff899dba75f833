namespace UI;

/// <summary>
/// The lines of one talk, the latest at the foot. The player pulls the list down for what was said before. Whatever comes meanwhile, the
/// line that he is reading stays where it is; only at the end does he follow the talk. While he holds a line or has its menu open, the talk
/// stands still, or he would report whoever has come to his finger meanwhile.
/// </summary>
public sealed partial class UIChatMessageChannel(ChatMessageMenu menu) : UISocialChannel
{
    /// <summary>A talk of fewer lines asks for what was said before.</summary>
    const int FewLines = 12;

    /// <summary>A player this near to the end of the list counts as reading the end.</summary>
    const float MoveToBottomDistance = 300;

    readonly List<ChatShowData> chatShowData = [];

    /// <summary>The size of the list in the last frame.</summary>
    float height, width;

    /// <summary>The player read the end of the list in the last frame.</summary>
    bool wasReadingTheEnd;

    /// <summary>What has changed while the talk had to stand still is shown by this; null if nothing has.</summary>
    ListViewMoveType? waitingMove;

    public string channelID { get; private set; } = "";

    /// <summary>The first row is a sign, so each entry stands one further down.</summary>
    protected override int CurrentItemCount => chatShowData.Count + 1;

    bool StandsStill =>
        menu.IsOpen || (Input.Touches is not [] && !Scroll.isDrag && UIHelper.IsUnderPointer(Scroll.SceneObject.RectTransform));

    public override bool IsReadingTheEnd =>
        UnderControl && Scrolled + List.ViewPortHeight + MoveToBottomDistance > List.ContainerTrans.Size.Y;

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        base.StartControl(rootGO, shownChannel);
        channelID = shownChannel;
        Listen();
        SetTip(LoadingTipStatus.None);
        waitingMove = null;
        RefreshDataAndShowItems(ListViewMoveType.ToBottom);
    }

    public override void StopControl()
    {
        if (!UnderControl) return;

        base.StopControl();
        menu.Close();
    }

    public override void ClearLoopListView()
    {
        chatShowData.Clear();
        base.ClearLoopListView();
    }

    public int GetChatShowDataCount() => chatShowData.Count;

    /// <summary>Once a frame. A player who reads the end still sees it when the page gives the talk another size.</summary>
    public void Watch()
    {
        if (!UnderControl) return;

        if (waitingMove is { } move) Redraw(move);
        if (width != List.ViewPortWidth) List.RefreshAllShownItem();

        bool hasOtherSize = height != List.ViewPortHeight || width != List.ViewPortWidth;
        if (wasReadingTheEnd && hasOtherSize) ScrollToBottom();
        height = List.ViewPortHeight;
        width = List.ViewPortWidth;
        wasReadingTheEnd = IsReadingTheEnd;
    }

    /// <summary>Scrolls to a line, if it is loaded.</summary>
    public void GoTo(WrapedMessage wanted)
    {
        int place = chatShowData.FindIndex(entry => entry.Message?.uniqueID == wanted.uniqueID);
        if (place >= 0) List.MovePanelToItemIndex(1 + place);
    }

    /// <summary>A talk of a few lines asks for its history by itself: they may all have come since the sign-in.</summary>
    public override void RefreshDataAndShowItems(ListViewMoveType moveType)
    {
        if (!UnderControl) return;

        Redraw(moveType);
        if (chatShowData.Count < FewLines && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID))
            PullLatestMessage(ListViewMoveType.ToBottom);
    }

    protected override bool IsReadable(int row) => LineIn(row) != null;

    /// <summary>What is said in a row of the list; null in a sign and between the lines.</summary>
    WrapedMessage? LineIn(int row) => chatShowData.ElementAtOrDefault(row - 1)?.Message;

    void Listen()
    {
        EventMgr.RegisterEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady, OnNewMessage, this);
        EventMgr.RegisterEvent(
            TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady, (int _, string channel) => OnLinesChanged(channel), this);
        EventMgr.RegisterEvent(TEventType.ChatMessageRefused, OnLinesChanged, this);
        EventMgr.RegisterEvent(TEventType.ChatCreatePreviewMessageWithAdditionalDataReady, OnOwnMessage, this);
        EventMgr.RegisterEvent(TEventType.FriendBlackListRefresh, OnPeopleSilenced, this);
        EventMgr.RegisterEvent(TEventType.EventSocialBeMuted, OnPeopleSilenced, this);
        EventMgr.RegisterEvent(
            TEventType.EventSocialEliminateMute, () => RefreshDataAndShowItems(ListViewMoveType.ToBottom), this);
        EventMgr.RegisterEvent(TEventType.ChatOnLogin, OnSignedIn, this);
    }

    /// <summary>Shows a new line. If it is the pinned one, the player has asked for it and is taken there.</summary>
    void OnNewMessage(string channel, WrapedMessage message)
    {
        if (channel != channelID) return;

        RefreshDataAndShowItems(IsReadingTheEnd && !message.pinnedMessage ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);
        if (message.pinnedMessage) GoTo(message);
    }

    /// <summary>Called when older lines have come, or an own one was refused.</summary>
    void OnLinesChanged(string channel)
    {
        if (channel == channelID) RefreshDataAndShowItems(ListViewMoveType.NoMovement);
    }

    void OnOwnMessage(WrapedMessage message)
    {
        if (message.rawMessage.to == channelID) RefreshDataAndShowItems(ListViewMoveType.ToBottom);
    }

    void OnPeopleSilenced() => RefreshDataAndShowItems(ListViewMoveType.NoMovement);

    void OnSignedIn() => PullLatestMessage(IsReadingTheEnd ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);

    void Redraw(ListViewMoveType moveType)
    {
        if (chatShowData is not [] && StandsStill)
        {
            if (waitingMove != ListViewMoveType.ToBottom) waitingMove = moveType;
            return;
        }

        waitingMove = null;
        var read = moveType == ListViewMoveType.ToBottom ? null : FindWhatIsRead();
        var line = read is { } row ? LineIn(row.Index) : null;
        RebuildShowData();

        bool isComplete = !LChat.HasMucRoomFormat(channelID) || LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID);
        EmptySign.Active = chatShowData is [] && isComplete;
        if (chatShowData is [])
        {
            ClearLoopListView();
            return;
        }

        List.SetListItemCount(CurrentItemCount, resetPos: false);
        if (read is { } before)
            KeepInPlace(line, before);
        else
            ScrollToBottom();
    }

    /// <param name="before">Where the line stood until now.</param>
    void KeepInPlace(WrapedMessage? line, RowInSight before)
    {
        int index = 1 + chatShowData.FindIndex(entry => entry.Message == line);
        bool isGone = index == 0;
        if (isGone || index == before.Index)
            List.RefreshAllShownItem();
        else
            List.MovePanelToItemIndex(index, before.Place);
    }
}
