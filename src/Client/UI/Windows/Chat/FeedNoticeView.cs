using Skeln.Social;

namespace UI;

/// <summary>A notification: who did what, and below it the post or comment in question.</summary>
public sealed class FeedNoticeView(SceneObject root) : UIWidgetBase(root)
{
    const float MaxTextWidth = 740;

    [PopupField("Head")] SceneObject headRoot;
    [PopupField("intro")] Text intro;
    [PopupField("likeMarker")] SceneObject likeMarker;
    [PopupField("commentMarker")] SceneObject commentMarker;
    [PopupField("bubble")] SceneObject bubble;

    readonly ShownPlayer actor = new(root);

    PlayerIconWidget head = null!;
    SocialContentView content = null!;

    public void Show(NtfUnion notice, Action sizeChanged)
    {
        var (person, key, preview) = notice switch
        {
            { ntfNewPost: { } post } => (post.playerID, "Feed_notice_post", post.preview),
            { ntfFollow: { } follow } => (follow.followerID, "Feed_notice_follow", ""),
            { ntfComment: { } comment } => (comment.playerID, "Feed_notice_answer", comment.preview),
            { ntfLike: { } like } => (like.players.FirstOrDefault(), KeyFor(like.likeCount), like.preview),
            _ => (0, "", ""),
        };

        likeMarker.Active = notice.ntfLike != null;
        likeMarker.Get<Text>("Text").Value = $"{notice.ntfLike?.likeCount}";
        commentMarker.Active = notice.ntfComment != null;

        ShowText(preview, sizeChanged);
        ShowPerson(person, name => LocalizationMgr.Format(key, name, notice.ntfLike?.likeCount - 1));
    }

    void ShowText(string preview, Action sizeChanged)
    {
        bubble.Active = preview != "";
        if (preview == "") return;

        var postContent = SocialContentHelper.CreateSocialContent(PostContentHelper.DeserializePostContent(preview));
        content.Show(postContent, "", isSelfSend: false, sizeChanged);
    }

    /// <summary>Shows the player's portrait and action, immediately or as soon as the server has sent the player's data.</summary>
    /// <param name="format">Builds the sentence from the player's name.</param>
    void ShowPerson(long person, Func<string, string> format)
    {
        head.Empty();
        intro.Value = "";
        headRoot.OnClick(() => UIFeedPlayerProfile.Show(person));
        actor.Show(person, info =>
        {
            head.InitData(info.head);
            intro.Value = format(UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(info));
        });
    }

    static string KeyFor(int likes) => likes switch
    {
        <= 1 => "Feed_notice_like",
        2 => "Feed_notice_like_two",
        _ => "Feed_notice_likes",
    };

    protected override void OnInit()
    {
        head = new(headRoot);
        content = new(bubble.Child("contentTypes"), bubble.Get<SkelnRichText>("lab"), translateToggle: null, bubble: null, MaxTextWidth);
    }
}
