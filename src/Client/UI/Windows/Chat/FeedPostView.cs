namespace UI;

/// <summary>A post with its comments in a thread: only the latest until the player requests older ones or writes one.</summary>
public sealed class FeedPostView(SceneObject root, SceneObject answerPrototype, Action<FeedEntry> liking) : UIWidgetBase(root)
{
    const float MaxPostWidth = 752, MaxAnswerWidth = 640;

    [PopupField("cont/Sending")] SceneObject sending;
    [PopupField("cont_btn/btnMoreComment")] SceneObject olderButton;
    [PopupField("commentShowRoot")] SceneObject answerRoot;
    [PopupField("verticalLine")] RectTransform thread;

    /// <summary>Created once and hidden while not needed.</summary>
    readonly List<FeedBubble> answers = [];

    FeedBubble bubble = null!;

    /// <inheritdoc cref="FeedBubble.IsWriting"/>
    public bool IsWriting => bubble.IsWriting || answers.Where((_, index) => RootOf(index).Active).Any(answer => answer.IsWriting);

    /// <param name="extra"><inheritdoc cref="SocialContentView.Extra"/></param>
    public void Show(Post post, float extra, Action sizeChanged)
    {
        bubble.Show(new(post, null), extra, sizeChanged);
        sending.Active = post.postID < 0;

        var shown = LFeedCommentMgr.I.GetAllComments(post.postID).Reverse().ToArray();
        if (shown is [] && post.lastComment is { } last) shown = [last];

        olderButton.Active = shown.Length < post.commentCount;
        olderButton.OnClick(() => LFeedCommentMgr.I.PullHistoryComment(post.postID));
        while (answers.Count < shown.Length) AddAnswer();
        for (int i = 0; i < answers.Count; i++)
        {
            RootOf(i).Active = i < shown.Length;
            if (i < shown.Length) answers[i].Show(new(post, shown[i]), extra, sizeChanged);
        }

        DrawThread(shown.Length);
    }

    protected override void OnInit() =>
        bubble = new(rootObj.Child("cont/cont_qipao/sp_qipao"), rootObj.Child("cont/Head"), MaxPostWidth) { LikeClicked = liking };

    SceneObject RootOf(int answer) => answerRoot.Children[answer];

    void AddAnswer()
    {
        var row = answerPrototype.Clone(answerRoot);
        answers.Add(new(row.Child("cont_qipao/sp_qipao"), row.Child("Head"), MaxAnswerWidth) { LikeClicked = liking });
    }

    /// <summary>Draws the line from the author's portrait down to the last comment.</summary>
    void DrawThread(int answerCount)
    {
        thread.SceneObject.Active = answerCount > 0;
        if (answerCount == 0) return;

        rootObj.RectTransform.LayoutNow();
        var end = RootOf(answerCount - 1).Child("horizontalLine").Transform.Position;
        thread.Size = thread.Size with { Y = -thread.ToLocal(end).Y + thread.Size.X / 2 };
    }
}
