namespace UI;

public sealed class UIFeedPlayerProfileData : UIData
{
    public required long PlayerId;
}

/// <summary>A player's profile on the feed, with buttons to follow or block them unless it is the player's own.</summary>
public sealed class UIFeedPlayerProfile : UIBase
{
    [PopupField("animation/person")] FeedPerson person;
    [PopupField("animation/person/Intro")] Text introText;
    [PopupField("animation/btnFollow")] SceneObject btnFollow;
    [PopupField("animation/btnUnFollow")] SceneObject btnUnFollow;
    [PopupField("animation/btnBlock")] SceneObject btnBlock;

    /// <summary>Null until the profile has arrived.</summary>
    int? followers;

    public override string assetPath => "Chat/playerProfile";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    long playerToShow => ((UIFeedPlayerProfileData)InitData!).PlayerId;

    bool IsOwn => playerToShow == LPlayer.I.PlayerID;

    public static void Show(long playerId) => WndMgr.Show<UIFeedPlayerProfile>(new UIFeedPlayerProfileData { PlayerId = playerId });

    protected override void OnLoad()
    {
        // Until the profile has arrived, it isn't known whether the player already follows them.
        btnFollow.OnClick(() => LFeed.I.Follow(playerToShow), unless: Reason.WhilePending<GetProfileAck>);
        btnUnFollow.OnClick(() => LFeed.I.UnFollow(playerToShow));
        btnBlock.OnClick(() => LFeed.I.MutePlayer(playerToShow));
    }

    protected override void OnShown()
    {
        followers = null;
        person.Empty();
        introText.Value = "";
        btnBlock.Active = !IsOwn;
        ShowFollowState(false);
        LFeed.I.GetProfile(playerToShow);

        long requestedId = playerToShow;
        LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(requestedId, info =>
        {
            if (info == null || !IsShow || playerToShow != requestedId) return;

            person.Show(info);
            if (info.biography != "") introText.Value = Text.Plain(info.biography);
        });
    }

    [PopupEvent(TEventType.EVENT_FEED_GET_PROFILE_ACK)]
    void OnProfileReceived(GetProfileAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || answer.profile.playerID != playerToShow) return;

        person.Show(answer.profile);
        followers = answer.profile.followerCount;
        if (answer.profile.playerIntro != "") introText.Value = Text.Plain(answer.profile.playerIntro);
        ShowFollowState(answer.profile.isFollowed);
    }

    [PopupEvent(TEventType.EVENT_FEED_FOLLOW_ACK)]
    void OnFollowed(FollowAck answer) => OnFollowChanged(answer.errCode, answer.followPlayerID, isFollowed: true);

    [PopupEvent(TEventType.EVENT_FEED_UNFOLLOW_ACK)]
    void OnUnfollowed(UnFollowAck answer) => OnFollowChanged(answer.errCode, answer.unFollowPlayerID, isFollowed: false);

    [PopupEvent(TEventType.EVENT_FEED_MUTE_PLAYER_ACK)]
    void OnBlocked(MutePlayerAck answer)
    {
        if (answer.errCode == ErrCodeSuccess && answer.mutePlayerID == playerToShow) CloseSelf();
    }

    void OnFollowChanged(ErrCode err, long playerId, bool isFollowed)
    {
        if (err != ErrCodeSuccess || playerId != playerToShow) return;

        FloatTips.FloatKey(isFollowed ? "Feed_followed_him" : "Feed_unfollowed_him");
        ShowFollowState(isFollowed);
        if (followers is not { } count) return;

        int change = isFollowed ? 1 : -1;
        followers = Math.Max(0, count + change);
        person.ShowFollowers(followers.Value);
    }

    void ShowFollowState(bool isFollowed)
    {
        btnFollow.Active = !IsOwn && !isFollowed;
        btnUnFollow.Active = !IsOwn && isFollowed;
    }
}
