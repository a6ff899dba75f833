namespace UI;

// Loading what was said before, and the sign that tells of it at the top of the list.
public sealed partial class UIChatMessageChannel
{
    /// <summary>How far the list must be pulled for older lines, and the room that their sign takes.</summary>
    const float LoadingTipItemHeight = 100;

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

    void SetTip(LoadingTipStatus now)
    {
        status = now;
        var tip = list.GetShownItemByItemIndex(0);
        if (tip == null) return;

        ShowTip(tip);
        list.OnItemSizeChanged(0);
    }

    SkelnLoopListViewItem ShowTip(SkelnLoopListViewItem tip)
    {
        bool isShown = status != LoadingTipStatus.None;
        tip.SceneObject.Children[0].Active = isShown;
        tip.RectTransform.SizeDelta = tip.RectTransform.SizeDelta with { Y = isShown ? LoadingTipItemHeight : 0 };
        return tip;
    }

    void OnPulled()
    {
        menu.Close();
        if (status == LoadingTipStatus.WaitLoad || list.GetShownItemByItemIndex(0) == null) return;

        // The sign comes when the list is let go, so it isn't shown yet.
        status = Scrolled < -LoadingTipItemHeight ? LoadingTipStatus.WaitRelease : LoadingTipStatus.None;
    }

    /// <summary>
    /// Loads older lines at the list's beginning, since a wheel can't pull it down further. It stops a hair's breadth before it.
    /// </summary>
    void OnScrolled()
    {
        if (!UnderControl || status != LoadingTipStatus.None) return;

        bool isAtBeginning = !Scroll.isDrag && Scrolled < 1 && list.ContainerTrans.Size.Y > list.ViewPortHeight;
        if (isAtBeginning && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(channelID))
            PullLatestMessage(ListViewMoveType.NoMovement);
    }

    void OnReleased()
    {
        if (status != LoadingTipStatus.WaitRelease) return;

        SetTip(LoadingTipStatus.None);
        PullLatestMessage(ListViewMoveType.NoMovement);
    }
}
