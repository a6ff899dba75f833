using Skeln.Social;

namespace UI;

/// <summary>A post or comment: its author, time and content, and the available actions.</summary>
/// <param name="headRoot">The author's portrait beside the bubble.</param>
public sealed class FeedBubble(SceneObject root, SceneObject headRoot, float widestText) : UIWidgetBase(root)
{
    const string Buttons = "bottomButtons/";
    const string Like = Buttons + "btnLike/";

    /// <summary>In bytes.</summary>
    const int CommentInputLimit = 280;

    [PopupField("lab_name")] Text nameLabel;
    [PopupField("lab_time")] Text timeLabel;
    [PopupField("bottomButtons")] SceneObject buttons;
    [PopupField(Like + "active")] SceneObject liked;
    [PopupField(Like + "deactive")] SceneObject notLiked;
    [PopupField(Like + "Text")] Text likeCount;
    [PopupField(Buttons + "btnComment")] SkelninputField answer;
    [PopupField(Buttons + "btnComment/count")] Text commentCount;

    readonly PlayerIconWidget head = new(headRoot);
    readonly ShownPlayer author = new(root);

    SocialContentView content = null!;
    FeedEntry? words;

    /// <summary>Whether the row contains an unsent answer.</summary>
    public bool IsWriting => answer.Value != "";

    /// <summary>Called when the player likes the post or comment, or removes their like.</summary>
    public required Action<FeedEntry> LikeClicked { get; init; }

    /// <param name="extra"><inheritdoc cref="SocialContentView.Extra"/></param>
    public void Show(FeedEntry shown, float extra, Action sizeChanged)
    {
        content.Extra = extra;
        if (words?.Id != shown.Id) ClearAnswer();
        words = shown;
        timeLabel.Value = Formula.CalculateSendTime(DateTimeOffset.FromUnixTimeMilliseconds(shown.Time).UtcTicks, out _);
        buttons.Active = !shown.IsPreview;
        ShowAuthor();
        ShowCounts();

        var post = PostContentHelper.DeserializePostContent(shown.Content);
        content.Show(SocialContentHelper.CreateSocialContent(post), $"{shown.Id}", isSelfSend: false, sizeChanged);
    }

    protected override void OnInit()
    {
        content = new(rootObj.Child("contentTypes"), rootObj.Get<SkelnRichText>("lab"),
            rootObj.Get<Toggle>(Buttons + "cont_translate/toggleTranslate"), rootObj, widestText);
        rootObj.Child(Like + "touch").OnClick(() => LikeClicked(words!));
        rootObj.Child(Buttons + "btnMore").OnClick(() => UIFeedPostItemPopup.Open(words!, rootObj.Child(Buttons + "btnMore")));
        headRoot.OnClick(() => UIFeedPlayerProfile.Show(words!.Author));
        answer.Check = FilterInput;
        answer.Submitted = Answer;
    }

    /// <summary>Rejects a character if the answer would become too long.</summary>
    static char FilterInput(string text, int place, char typed) =>
        UIHelper.ExceedByteLimitWithUTF8Encoding(text + typed, CommentInputLimit) ? '\0' : typed;

    void ShowCounts()
    {
        liked.Active = words!.IsLiked;
        notLiked.Active = !words.IsLiked;
        Count(likeCount, words.Likes);
        Count(commentCount, words.CommentCount);

        static void Count(Text label, int count)
        {
            label.SceneObject.Active = count > 0;
            label.Value = $"{count}";
        }
    }

    void ShowAuthor()
    {
        head.Empty();
        nameLabel.Value = "";

        // Players notice when their own data is out of date, so use the current values.
        if (words!.Author == LPlayer.I.PlayerID)
            author.ShowLatest(words.Author, Fill);
        else
            author.Show(words.Author, Fill);

        void Fill(UnifyPlayerInfo player)
        {
            nameLabel.Value = UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(player);
            head.InitData(player.head);
        }
    }

    /// <summary>Discards the unsent answer when the row is reused for another post or comment.</summary>
    void ClearAnswer()
    {
        if (answer.IsFocused) UIInput.Selected = null;
        answer.Value = "";
    }

    void Answer()
    {
        if (answer.Value.Trim() == "" || !ChatInput.EnsureCanWrite(Answer)) return;

        LFeedCommentMgr.I.Comment(words!.Post.postID, words.Id, answer.Value);
        answer.Value = "";
    }
}
