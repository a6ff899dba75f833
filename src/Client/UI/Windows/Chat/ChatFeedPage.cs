using G4;

namespace UI;

/// <summary>The feed's pages: all posts, posts by players that the player follows, and notifications.</summary>
sealed class ChatFeedPage(SceneObject root) : WindowPart<UIChat>(root)
{
    [PopupField("NoticeCanvas")] UIFeedNoticePage noticePage;

    readonly UIFeedPostChannel postChannel = new();

    public bool ShowsNotices => noticePage.rootObj.Active;

    public void ShowPosts(string channelId, RedPointDesc news)
    {
        Window.Room.OpenForPosts(channelId);
        postChannel.StartControl(Window.Room.FeedCanvas, channelId);
        ClearNews(news);
    }

    public void ShowNotices()
    {
        noticePage.Show();
        ClearNews(RedPointConfigSocial.Notice);
    }

    /// <summary>Called when the window's layout has changed.</summary>
    public void Arrange()
    {
        if (Window.Room.IsOnFeed) postChannel.RefreshDataAndShowItems(ListViewMoveType.NoMovement);
    }

    public void Close()
    {
        postChannel.StopControl();
        noticePage.Hide();
    }

    /// <summary>Clears the count of new items that the player is now looking at.</summary>
    public static void ClearNews(RedPointDesc news) => LSocialRedPoint.I.SocialRedPointModule.SetRedPointNumOfNode(news.NodeName, 0);

    protected override void OnHidden() => Close();
}
