namespace UI;

/// <summary>
/// The lines of one talk, the latest at the foot. The player pulls the list down for what was said before. Whatever comes meanwhile, the
/// line that he is reading stays where it is; only who reads the end follows the talk. While he holds a line or has its menu open, the talk
/// stands still, or he would report whoever has come to his finger meanwhile.
/// </summary>
public sealed partial class UIChatMessageChannel(ChatMessageMenu menu) : UISocialChannel
{
    /// <summary>A talk of fewer lines asks for what was said before.</summary>
    const int FewLines = 12;

    /// <summary>Who is so near to the end of the list counts as reading the end.</summary>
    const float MoveToBottomDistance = 300;

    readonly List<ChatShowData> chatShowData = [];
    SkelnLoopListView list = null!;
    SceneObject emptySign = null!;

    /// <summary>The size of the list in the last frame.</summary>
    float height, width;

    /// <summary>The player read the end of the list in the last frame.</summary>
    bool wasReadingTheEnd;

    /// <summary>What has changed while the talk had to stand still is shown by this; null if nothing has.</summary>
    ListViewMoveType? waitingMove;

    public string channelID { get; private set; } = "";

    /// <summary>The first row is the sign that older lines are loading, so each entry stands one further down.</summary>
    int CurrentItemCount => chatShowData.Count + 1;

    SkelnScrollRect Scroll => (SkelnScrollRect)list.ScrollRect;

    /// <summary>How far the list is scrolled; below 0 while it is pulled past its beginning.</summary>
    float Scrolled => list.ContainerTrans.AnchoredPosition.Y;

    bool StandsStill =>
        menu.IsOpen || (Input.Touches is not [] && !Scroll.isDrag && UIHelper.IsUnderPointer(Scroll.SceneObject.RectTransform));

    public bool IsReadingTheEnd => UnderControl && Scrolled + list.ViewPortHeight + MoveToBottomDistance > list.ContainerTrans.Size.Y;

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        base.StartControl(rootGO, shownChannel);
        channelID = shownChannel;
        list = rootGO.Get<SkelnLoopListView>("scroll_rect");
        emptySign = rootGO.Child("NoMessage");
        if (!list.ListViewInited) list.InitListView(0, MakeItem);
        Scroll.onDrag = _ => OnPulled();
        Scroll.onEndDrag = _ => OnReleased();
        Scroll.Changed = _ => OnScrolled();

        EventMgr.RegisterEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady,
            (string channel, WrapedMessage message) => OnNewMessage(channel, message), this);
        EventMgr.RegisterEvent(
            TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady, (int _, string channel) => OnHistory(channel), this);
        EventMgr.RegisterEvent(
            TEventType.ChatCreatePreviewMessageWithAdditionalDataReady, (WrapedMessage message) => OnOwnMessage(message), this);
        EventMgr.RegisterEvent(TEventType.ChatMessageRefused, (string channel) => OnHistory(channel), this);
        EventMgr.RegisterEvent(TEventType.FriendBlackListRefresh, () => RefreshDataAndShowItems(ListViewMoveType.NoMovement), this);
        EventMgr.RegisterEvent(TEventType.EventSocialBeMuted, () => RefreshDataAndShowItems(ListViewMoveType.NoMovement), this);
        EventMgr.RegisterEvent(TEventType.EventSocialEliminateMute, () => RefreshDataAndShowItems(ListViewMoveType.ToBottom), this);
        EventMgr.RegisterEvent(TEventType.ChatOnLogin,
            () => PullLatestMessage(IsReadingTheEnd ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement), this);

        SetTip(LoadingTipStatus.None);
        waitingMove = null;
        RefreshDataAndShowItems(ListViewMoveType.ToBottom);
    }

    public override void StopControl()
    {
        if (!UnderControl) return;

        base.StopControl();
        EventMgr.UnregisterEvent(this);
        menu.Close();
        ClearLoopListView();
    }

    public void ClearLoopListView()
    {
        chatShowData.Clear();
        list.SetListItemCount(0);
    }

    public int GetChatShowDataCount() => chatShowData.Count;

    /// <summary>Once a frame. Who reads the end goes on with it when the page gives the talk another size.</summary>
    public void Watch()
    {
        if (!UnderControl) return;

        if (waitingMove is { } move) Redraw(move);
        if (width != list.ViewPortWidth) list.RefreshAllShownItem();

        bool hasOtherSize = height != list.ViewPortHeight || width != list.ViewPortWidth;
        if (wasReadingTheEnd && hasOtherSize) ScrollToBottom();
        height = list.ViewPortHeight;
        width = list.ViewPortWidth;
        wasReadingTheEnd = IsReadingTheEnd;
    }

    public void ScrollToBottom() => list.MovePanelToItemIndex(CurrentItemCount - 1);

    /// <summary>Scrolls to a line, if it is loaded.</summary>
    public void GoTo(WrapedMessage wanted)
    {
        int place = chatShowData.FindIndex(entry => entry.Message?.uniqueID == wanted.uniqueID);
        if (place >= 0) list.MovePanelToItemIndex(1 + place);
    }

    /// <summary>A talk of a few lines asks for its history by itself: they may all have come since the sign-in.</summary>
    public override void RefreshDataAndShowItems(ListViewMoveType moveType)
    {
        if (!UnderControl) return;

        Redraw(moveType);
        if (chatShowData.Count < FewLines && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID))
            PullLatestMessage(ListViewMoveType.ToBottom);
    }

    /// <summary>Waits a frame, until the row has its new size. Who reads the end goes on with it.</summary>
    public override void OnItemSizeChanged(int index) => RoutineMgr.DelayFrameCall(1, () =>
    {
        if (!UnderControl || list.Alive == null) return;

        bool staysAtEnd = IsReadingTheEnd;
        list.OnItemSizeChanged(index);
        if (staysAtEnd) ScrollToBottom();
    });

    /// <summary>Shows a new line. If it is the pinned one, the player has asked for it and is taken there.</summary>
    void OnNewMessage(string channel, WrapedMessage message)
    {
        if (channel != channelID) return;

        RefreshDataAndShowItems(IsReadingTheEnd && !message.pinnedMessage ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);
        if (message.pinnedMessage) GoTo(message);
    }

    void OnHistory(string channel)
    {
        if (channel == channelID) RefreshDataAndShowItems(ListViewMoveType.NoMovement);
    }

    void OnOwnMessage(WrapedMessage message)
    {
        if (message.rawMessage.to == channelID) RefreshDataAndShowItems(ListViewMoveType.ToBottom);
    }

    void Redraw(ListViewMoveType moveType)
    {
        if (chatShowData is not [] && StandsStill)
        {
            if (waitingMove != ListViewMoveType.ToBottom) waitingMove = moveType;
            return;
        }

        waitingMove = null;
        var lineInSight = moveType == ListViewMoveType.ToBottom ? null : FindWhatIsRead();
        RebuildShowData();

        bool isComplete = !LChat.HasMucRoomFormat(channelID) || LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID);
        emptySign.Active = chatShowData is [] && isComplete;
        if (chatShowData is [])
        {
            ClearLoopListView();
            return;
        }

        list.SetListItemCount(CurrentItemCount, resetPos: false);
        if (lineInSight is { } read)
            KeepInPlace(read);
        else
            ScrollToBottom();
    }

    void KeepInPlace(LineInSight read)
    {
        int index = 1 + chatShowData.FindIndex(entry => entry.Message == read.Message);
        bool isGone = index == 0;
        if (isGone || index == read.Index)
            list.RefreshAllShownItem();
        else
            list.MovePanelToItemIndex(index, read.Place);
    }

    /// <summary>The first line that is whole in sight.</summary>
    LineInSight? FindWhatIsRead()
    {
        foreach (var row in list.ItemList)
        {
            float place = -row.TopY - Scrolled;
            if (place >= 0 && chatShowData.ElementAtOrDefault(row.ItemIndex - 1)?.Message is { } line)
                return new(line, row.ItemIndex, place);
        }

        return null;
    }

    /// <param name="Index">The line's row in the list.</param>
    /// <param name="Place">How far the line stands below the upper edge of the list.</param>
    readonly record struct LineInSight(WrapedMessage Message, int Index, float Place);
}
