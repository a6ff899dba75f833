using G4;
using Skeln.Social;

namespace UI;

// The pages of the feed: what everybody posts, what those post whom the player follows, and what concerns himself.
public sealed partial class UIChat
{
    [PopupField(Middle + "FeedCanvas")] SceneObject feedCanvas;
    [PopupField(Middle + "NoticeCanvas")] UIFeedNoticePage noticePage;

    readonly UIFeedPostChannel postChannel = new();

    bool IsOnFeed => LFeedHelper.IsPostChannel(CurrentChannel);

    void BindFeed()
    {
        foreach (int tab in new[] { (int)ChatTabs.Notifications, (int)ChatTabs.Hot, (int)ChatTabs.Follow })
            sceneObject.Child($"{Belt}/tabs/tab{tab}").Active = true;
    }

    void ShowPosts(string channelId, string titleKey, RedPointDesc news)
    {
        leftBarTitleText.Value = LocalizationMgr.Get(titleKey);
        CurrentChannel = channelId;
        feedCanvas.Active = true;
        input.OpenForPosts();
        postChannel.StartControl(feedCanvas, channelId);
        ForgetNews(news);
    }

    void ShowNotices()
    {
        leftBarTitleText.Value = LocalizationMgr.Get("SOCIAL_channel_name_notification");
        noticePage.Show();
        ForgetNews(RedPointConfigSocial.Notice);
    }

    /// <summary>The player sees them now.</summary>
    static void ForgetNews(RedPointDesc news) => LSocialRedPoint.I.SocialRedPointModule.SetRedPointNumOfNode(news.NodeName, 0);

    void CloseFeed()
    {
        postChannel.StopControl();
        noticePage.Hide();
        feedCanvas.Active = false;
    }

    static void PostFile(PayloadType type, byte[] file) =>
        LFeedPostMgr.I.SendFileTypePost(type == PayloadType.ImageType ? PostContentType.ImageType : PostContentType.AudioType, file);
}
