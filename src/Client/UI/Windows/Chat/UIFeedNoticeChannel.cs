namespace UI;

/// <summary>Notifications about other players' actions on the feed that concern the player.</summary>
public sealed class UIFeedNoticeChannel : UIFeedChannel
{
    readonly List<NtfUnion> showData = [];

    protected override int Count => showData.Count;

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_RECEIVE_NOTICE,
            (PullTimming page) => OnPageLoaded(page, hasMore: LFeedNoticeMgr.I.GetAllNotices().Count > Count), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER,
            () => RefreshDataAndShowItems(ListViewMoveType.NoMovement), this);
        MessageMgr.RegisterMsg<LiveFeedDingDongNtf>(this, _ => LoadLatest());
        base.StartControl(rootGO, shownChannel);
    }

    protected override void Ask(PullTimming page)
    {
        if (page == PullTimming.History)
            LFeedNoticeMgr.I.PullHistoryNotice();
        else
            LFeedNoticeMgr.I.PullLatestNotice();
    }

    protected override void Rebuild()
    {
        showData.Clear();
        showData.AddRange(LFeedNoticeMgr.I.GetAllNotices().Reverse());
    }

    protected override SkelnLoopListViewItem CreateRow(int index)
    {
        var item = List.NewListViewItem("cont_notice")!;
        var row = (FeedNoticeView)(item.UserObjectData ??= new FeedNoticeView(item.SceneObject));
        row.Show(showData[index - 1], sizeChanged: () => OnItemSizeChanged(item.ItemIndex));
        return item;
    }
}
