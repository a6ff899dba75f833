namespace UI;

/// <summary>A post or a comment, as a row shows it.</summary>
/// <param name="Post">The post that it is, or that it stands under.</param>
public sealed record FeedWords(Post Post, Comment? Comment)
{
    public long Id => Comment?.commentID ?? Post.postID;
    public long Author => Comment?.creatorID ?? Post.creatorID;
    public long Time => Comment?.createTime ?? Post.createTime;
    public string Content => Comment?.content ?? Post.content;
    public int Likes => Comment?.likeCount ?? Post.likeCount;
    public bool IsLiked => Comment?.isLiked ?? Post.isLiked;

    /// <summary>Comments of comments aren't counted.</summary>
    public int Comments => Comment == null ? Post.commentCount : 0;

    /// <summary>The server doesn't know it yet.</summary>
    public bool IsPreview => Post.postID < 0;
}
