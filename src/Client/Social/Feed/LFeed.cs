using Skeln.Social;

namespace Logic;

/// <summary>
/// The player's actions in the feed, such as liking, following, blocking and reporting. Also starts the feed's other managers.
/// </summary>
public sealed partial class LFeed : SessionIns<LFeed>
{
    public void Init()
    {
        LFeedPostMgr.I.Init();
        LFeedCommentMgr.I.Init();
        LFeedNoticeMgr.I.Init();

        MessageMgr.RegisterMsg<LikeAck>(this, OnLiked);
        MessageMgr.RegisterMsg<LikeCancelAck>(this, OnLikeCancelled);
        MessageMgr.RegisterMsg<MutePlayerAck>(this, OnBlocked);
        MessageMgr.RegisterMsg<UnFollowAck>(this, OnUnfollowed);
        MessageMgr.RegisterMsg<ReportPostAck>(this, OnReported);
        this.Forward<UnMutePlayerAck>(TEventType.EVENT_FEED_UNMUTE_PLAYER_ACK);
        this.Forward<FollowAck>(TEventType.EVENT_FEED_FOLLOW_ACK);
        this.Forward<ChangePlayerIntroAck>(TEventType.EVENT_FEED_CHANGE_INTRO_ACK);
        this.Forward<GetProfileAck>(TEventType.EVENT_FEED_GET_PROFILE_ACK);
    }

    /// <param name="likeObjectId">Id of the post itself or one of its comments.</param>
    public void Like(long postId, long likeObjectId) => MessageMgr.Send(new LikeReq { mainPostID = postId, postID = likeObjectId });

    /// <inheritdoc cref="Like"/>
    public void CancelLike(long postId, long likeCancelObjectId) =>
        MessageMgr.Send(new LikeCancelReq { mainPostID = postId, postID = likeCancelObjectId });

    public void Follow(long playerId) => MessageMgr.SendOnce(new FollowReq { followPlayerID = playerId });

    public void UnFollow(long playerId) => MessageMgr.SendOnce(new UnFollowReq { unFollowPlayerID = playerId });

    public void MutePlayer(long mutePlayerId) => MessageMgr.SendOnce(new MutePlayerReq { mutePlayerID = mutePlayerId });

    public void UnMutePlayer(long unMutePlayerId) => MessageMgr.SendOnce(new UnMutePlayerReq { unMutePlayerID = unMutePlayerId });

    public void ReportPost(long postID) => MessageMgr.Send(new ReportPostReq { postID = postID });

    public void GetProfile(long playerId) => MessageMgr.Send(new GetProfileReq { getPlayer = playerId });

    public void ChangeSelfIntro(string intro) => MessageMgr.Send(new ChangePlayerIntroReq { PlayerIntro = intro });

    public void RecordViewPostAction(long postId) => MessageMgr.Send(new ViewPostReq { postID = postId });

    /// <summary>Returns data about the player as JSON, to be sent along with a post or comment.</summary>
    internal static string CreateMeta() => MiniJSON.Serialize(new Dictionary<string, object?>
    {
        ["playerID"] = LPlayer.I.PlayerID,
        ["playerName"] = LPlayer.I.PlayerName,
    });

    /// <summary>Translates a text, and calls back with the post or comment in its wire format.</summary>
    internal static void Translate(string text, Action<string> send) =>
        LSocialHelper.Translate(text, translated =>
            send(PostContentHelper.CreatePostContent(PostContentHelper.CreateTextContent(text, translated), CreateMeta())));

    static void OnLiked(LikeAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) ShowLike(answer.mainPostID, answer.postID, isLiked: true);
        EventMgr.FireEvent(TEventType.EVENT_FEED_LIKE_ACK, answer);
    }

    static void OnLikeCancelled(LikeCancelAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) ShowLike(answer.mainPostID, answer.postID, isLiked: false);
        EventMgr.FireEvent(TEventType.EVENT_FEED_LIKE_CANCEL_ACK, answer);
    }

    static void OnUnfollowed(UnFollowAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) LFeedPostMgr.I.RemoveFollowed(answer.unFollowPlayerID);
        EventMgr.FireEvent(TEventType.EVENT_FEED_UNFOLLOW_ACK, answer);
    }

    static void OnReported(ReportPostAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) FloatTips.FloatKey("TIP_report_success");
        EventMgr.FireEvent(TEventType.EVENT_FEED_REPORT_POST_ACK, answer);
    }

    static void ShowLike(long postId, long objectId, bool isLiked)
    {
        if (postId == objectId)
            LFeedPostMgr.I.ShowLike(postId, isLiked);
        else
            LFeedCommentMgr.I.ShowLike(postId, objectId, isLiked);
    }

    static void OnBlocked(MutePlayerAck answer)
    {
        if (answer.errCode == ErrCodeSuccess)
        {
            LFriend.RemoveContentOf(answer.mutePlayerID);

            // Players blocked in the feed are also blocked in the chat, so reload the list.
            LFriend.I.GetData();
            FloatTips.FloatKey("TIP_block_success");
        }

        EventMgr.FireEvent(TEventType.EVENT_FEED_MUTE_PLAYER_ACK, answer);
    }
}
