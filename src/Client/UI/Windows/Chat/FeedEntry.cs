namespace UI;

/// <summary>A post or comment, as displayed in a row.</summary>
/// <param name="Post">The post itself, or the one that the comment belongs to.</param>
public sealed record FeedEntry(Post Post, Comment? Comment)
{
    public long Id => Comment?.commentID ?? Post.postID;
    public long Author => Comment?.creatorID ?? Post.creatorID;
    public long Time => Comment?.createTime ?? Post.createTime;
    public string Content => Comment?.content ?? Post.content;
    public int Likes => Comment?.likeCount ?? Post.likeCount;
    public bool IsLiked => Comment?.isLiked ?? Post.isLiked;

    /// <summary>Number of comments on a post; 0 for a comment, since the server doesn't count replies to it.</summary>
    public int CommentCount => Comment == null ? Post.commentCount : 0;

    /// <summary>Whether the server hasn't confirmed the post yet.</summary>
    public bool IsPreview => Post.postID < 0;
}
