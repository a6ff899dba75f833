namespace UI;

/// <summary>
/// Messages of a conversation, with the newest at the bottom. Pulling the list down loads older ones. When others write, the message being
/// read keeps its place, unless the player is at the end; then the list follows. While the player holds a message or has its menu open, new
/// messages wait.
/// </summary>
public sealed partial class UIChatMessageChannel(ChatMessageMenu menu) : UISocialChannel
{
    /// <summary>With fewer entries than this, older messages are loaded automatically.</summary>
    const int MinLines = 12;

    /// <summary>Distance from the end of the list within which the player counts as being at the end.</summary>
    const float MoveToBottomDistance = 300;

    readonly List<ChatShowData> chatShowData = [];

    /// <summary>Size of the list in the previous frame.</summary>
    float height, width;

    /// <summary>Whether the player was at the end of the list in the previous frame.</summary>
    bool wasAtEnd;

    /// <summary>How to move the list once it may move again; null if nothing has changed since.</summary>
    ListViewMoveType? pendingMove;

    public string channelID { get; private set; } = "";

    /// <summary>Includes the loading indicator in the first row, so each entry is one row further down.</summary>
    protected override int CurrentItemCount => chatShowData.Count + 1;

    bool IsPaused =>
        menu.IsOpen || (Input.Touches is not [] && !Scroll.isDrag && UIHelper.IsUnderPointer(Scroll.SceneObject.RectTransform));

    public override bool IsAtEnd =>
        UnderControl && ScrollOffset + List.ViewPortHeight + MoveToBottomDistance > List.ContainerTrans.Size.Y;

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        base.StartControl(rootGO, shownChannel);
        channelID = shownChannel;
        Subscribe();
        SetTip(LoadingTipStatus.None);
        pendingMove = null;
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

    /// <summary>
    /// Called every frame. Makes up for updates that had to wait, and keeps the list at its end if its size changes while the player is
    /// there.
    /// </summary>
    public void Watch()
    {
        if (!UnderControl) return;

        if (pendingMove is { } move) Redraw(move);
        if (width != List.ViewPortWidth) List.RefreshAllShownItem();

        bool hasOtherSize = height != List.ViewPortHeight || width != List.ViewPortWidth;
        if (wasAtEnd && hasOtherSize) ScrollToBottom();
        height = List.ViewPortHeight;
        width = List.ViewPortWidth;
        wasAtEnd = IsAtEnd;
    }

    /// <summary>Scrolls to a message, if it is loaded.</summary>
    public void GoTo(WrapedMessage target)
    {
        int place = chatShowData.FindIndex(entry => entry.Message?.uniqueID == target.uniqueID);
        if (place >= 0) List.MovePanelToItemIndex(1 + place);
    }

    /// <summary>Updates the list. Also loads older messages if there are only a few.</summary>
    public override void RefreshDataAndShowItems(ListViewMoveType moveType)
    {
        if (!UnderControl) return;

        Redraw(moveType);
        if (chatShowData.Count < MinLines && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID))
            PullLatestMessage(ListViewMoveType.ToBottom);
    }

    protected override bool IsReadable(int row) => MessageAt(row) != null;

    /// <summary>The message in a row of the list; null for the loading indicator and for timestamps.</summary>
    WrapedMessage? MessageAt(int row) => chatShowData.ElementAtOrDefault(row - 1)?.Message;

    void Subscribe()
    {
        EventMgr.RegisterEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady, OnNewMessage, this);
        EventMgr.RegisterEvent(
            TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady, (int _, string channel) => OnLinesChanged(channel), this);
        EventMgr.RegisterEvent(TEventType.ChatMessageRefused, OnLinesChanged, this);
        EventMgr.RegisterEvent(TEventType.ChatCreatePreviewMessageWithAdditionalDataReady, OnOwnMessage, this);
        EventMgr.RegisterEvent(TEventType.FriendBlackListRefresh, OnPlayersBlocked, this);
        EventMgr.RegisterEvent(TEventType.EventSocialBeMuted, OnPlayersBlocked, this);
        EventMgr.RegisterEvent(
            TEventType.EventSocialEliminateMute, () => RefreshDataAndShowItems(ListViewMoveType.ToBottom), this);
        EventMgr.RegisterEvent(TEventType.ChatOnLogin, OnSignedIn, this);
    }

    /// <summary>Shows a new message. If the player has been looking for it because it is pinned, scrolls to it.</summary>
    void OnNewMessage(string channel, WrapedMessage message)
    {
        if (channel != channelID) return;

        RefreshDataAndShowItems(IsAtEnd && !message.pinnedMessage ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);
        if (message.pinnedMessage) GoTo(message);
    }

    /// <summary>Called when messages from the archive have arrived, or when one of the player's own couldn't be sent.</summary>
    void OnLinesChanged(string channel)
    {
        if (channel == channelID) RefreshDataAndShowItems(ListViewMoveType.NoMovement);
    }

    void OnOwnMessage(WrapedMessage message)
    {
        if (message.rawMessage.to == channelID) RefreshDataAndShowItems(ListViewMoveType.ToBottom);
    }

    void OnPlayersBlocked() => RefreshDataAndShowItems(ListViewMoveType.NoMovement);

    void OnSignedIn() => PullLatestMessage(IsAtEnd ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);

    void Redraw(ListViewMoveType moveType)
    {
        if (chatShowData is not [] && IsPaused)
        {
            if (pendingMove != ListViewMoveType.ToBottom) pendingMove = moveType;
            return;
        }

        pendingMove = null;
        var read = moveType == ListViewMoveType.ToBottom ? null : FindFirstVisibleRow();
        var line = read is { } row ? MessageAt(row.Index) : null;
        RebuildShowData();

        bool isComplete = !LChat.HasMucRoomFormat(channelID) || LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID);
        EmptyHint.Active = chatShowData is [] && isComplete;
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

    /// <param name="before">The message's previous position.</param>
    void KeepInPlace(WrapedMessage? line, VisibleRow before)
    {
        int index = 1 + chatShowData.FindIndex(entry => entry.Message == line);
        bool isGone = index == 0;
        if (isGone || index == before.Index)
            List.RefreshAllShownItem();
        else
            List.MovePanelToItemIndex(index, before.Place);
    }
}
