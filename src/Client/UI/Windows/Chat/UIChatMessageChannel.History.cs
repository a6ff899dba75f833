namespace UI;

// Loading what was said before, and the sign that tells of it at the top of the list.
public sealed partial class UIChatMessageChannel
{
    LoadingTipStatus status;

    enum LoadingTipStatus { None, WaitRelease, WaitLoad }

    /// <summary>Loads the page before the oldest line, and then shows the talk anew.</summary>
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

    protected override bool IsLoading(int sign) => status != LoadingTipStatus.None;

    protected override void OnPulled()
    {
        menu.Close();
        if (status == LoadingTipStatus.WaitLoad || List.GetShownItemByItemIndex(0) == null) return;

        // The sign comes when the list is let go, so it isn't shown yet.
        status = Scrolled < -LoadingTipItemHeight ? LoadingTipStatus.WaitRelease : LoadingTipStatus.None;
    }

    protected override void OnReleased()
    {
        if (status != LoadingTipStatus.WaitRelease) return;

        SetTip(LoadingTipStatus.None);
        PullLatestMessage(ListViewMoveType.NoMovement);
    }

    protected override void OnBeginning()
    {
        if (status == LoadingTipStatus.None && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID))
            PullLatestMessage(ListViewMoveType.NoMovement);
    }

    void SetTip(LoadingTipStatus now)
    {
        status = now;
        RefreshSign(0);
    }
}
