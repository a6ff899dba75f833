namespace UI;

// Loads older messages, and shows the loading indicator at the top of the list.
public sealed partial class UIChatMessageChannel
{
    LoadingTipStatus status;

    enum LoadingTipStatus { None, WaitRelease, WaitLoad }

    /// <summary>Loads the page before the oldest message, then refreshes the list.</summary>
    public void PullLatestMessage(ListViewMoveType moveType)
    {
        if (!UnderControl || !LChat.I.IsOnline || status == LoadingTipStatus.WaitLoad) return;

        SetTip(LoadingTipStatus.WaitLoad);
        LChatMessageMgr.I.PullNextHistoryMessage(channelID, (channel, _) =>
        {
            if (!UnderControl || channel != channelID) return;

            SetTip(LoadingTipStatus.None);
            Redraw(moveType);
        });
    }

    protected override bool IsLoading(int row) => status != LoadingTipStatus.None;

    protected override void OnPulled()
    {
        menu.Close();
        if (status == LoadingTipStatus.WaitLoad || List.GetShownItemByItemIndex(0) == null) return;

        status = ScrollOffset < -LoadingTipItemHeight ? LoadingTipStatus.WaitRelease : LoadingTipStatus.None;
    }

    protected override void OnReleased()
    {
        if (status != LoadingTipStatus.WaitRelease) return;

        SetTip(LoadingTipStatus.None);
        PullLatestMessage(ListViewMoveType.NoMovement);
    }

    protected override void OnStartReached()
    {
        if (status == LoadingTipStatus.None && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID))
            PullLatestMessage(ListViewMoveType.NoMovement);
    }

    void SetTip(LoadingTipStatus now)
    {
        status = now;
        RefreshTipRow(0);
    }
}
