namespace UI;

public sealed class UIOtherPlayerInfoData : PopupData
{
    public long PlayerID;
}

/// <summary>Older details of another player: biography, followers on the feed, and convoys.</summary>
[Popup("Player/ui7011PlayerDetailOther")]
public sealed class UIOtherPlayerInfo : HistoricPopup
{
    const string Panel = "CentreOther/Animation/";
    const string Middle = Panel + "Middle/";
    const string Right = Panel + "Right/";
    const string Portrait = "content/left_top_other/animation/sp_head_di";

    [PopupField(Portrait)] SceneObject portrait;
    [PopupField(Portrait + "/BG/Head_q5")] PlayerIconWidget head;
    [PopupField(Portrait + "/Flag")] Image nation;
    [PopupField(Middle + "Input1/InputTxt")] Text playerName;
    [PopupField(Middle + "TxtIntroduction")] Text introduction;
    [PopupField(Middle + "AllianceFlag/Text")] Text alliance;
    [PopupField(Middle + "Power/NumTxt")] Text power;
    [PopupField(Middle + "Row/Followed/NumTxt")] Text convoys;
    [PopupField(Middle + "Row/Likes/NumTxt")] Text stolen;
    [PopupField(Middle + "Row/Fpllowers/NumTxt")] Text kills;
    [PopupField(Right + "Row/Followed/NumTxt")] Text followed;
    [PopupField(Right + "Row/Likes/NumTxt")] Text likes;
    [PopupField(Right + "Row/Fpllowers/NumTxt")] Text followers;
    [PopupField(Right + "Cont1/Cont1/BtnFollow")] SceneObject followButton;
    [PopupField(Right + "Cont1/Cont1/BtnUnFollow")] SceneObject unfollowButton;

    long playerId;

    /// <summary>Null until the server has answered.</summary>
    UnifyPlayerInfo? playerData;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    /// <summary>Opens the window, unless no player is given.</summary>
    public static void Start(UIOtherPlayerInfoData? data)
    {
        if (data is { PlayerID: not 0 }) PopupManager.I.ShowPanel<UIOtherPlayerInfo>(data);
    }

    protected override void OnLoad()
    {
        sceneObject.Get<Text>(Panel + "Title/Txt").Value = LocalizationMgr.Get("LC_PLAYER_player_info_cap");
        (string Path, Action Click)[] buttons =
        [
            (Panel + "BtnClose", Hide),
            (Panel + "Low/Grid/Icon2", ShowAlliance),
            (Panel + "Low/Grid/Icon3", () => WithPlayer(UIWriteMail.WriteTo)),
            (Right + "Cont1/Cont1/BtnFollow", () => LFeed.I.Follow(playerId)),
            (Right + "Cont1/Cont1/BtnUnFollow", () => LFeed.I.UnFollow(playerId)),
            (Right + "Cont1/Cont1/BtnBlock", FloatTips.FloatNotOpenYet),
            (Middle + "Input1/BG", () => WithPlayer(player => App.Clipboard = player.head?.name ?? "")),
            (Middle + "TxtIntroduction/BtnTranslation", () => WithPlayer(Translate)),
        ];
        foreach (var (path, click) in buttons) sceneObject.Child(path).OnClick(click);
    }

    protected override void OnPreShown()
    {
        playerId = ((UIOtherPlayerInfoData)InitData!).PlayerID;
        playerData = null;
        portrait.Active = false;
        followButton.Active = false;
        unfollowButton.Active = false;
        foreach (var text in new[] { playerName, introduction, alliance, power, convoys, stolen, kills, followed, likes, followers })
            text.Value = "";

        LPlayer.I.TargetPlayerBaseReq(playerId, forceUpdate: true);
        LPlayer.I.DoTargetPlayerStatsReq(playerId);
        RequestFeed();
    }

    [PopupEvent(TEventType.PlayerTargetPlayerBase)]
    void OnPlayerReceived(UnifyPlayerInfo player)
    {
        if (player.ID != playerId) return;

        playerData = player;
        portrait.Active = true;
        head.InitData(player.head);
        if (CH<CNationFlag>.I(player.nationalFlag) is { } row)
            UIHelper.SetImage(nation, row.DisplayKey, "Flag");

        playerName.Value = UIHelper.PlainName(player.head?.name);
        introduction.Value = Text.Plain(player.biography);
        power.Value = $"{player.powers.Sum(kind => kind.val)}";
        kills.Value = $"{player.killNum}";
        alliance.Value = player.unionID != 0
            ? UIHelper.PlainName($"[{player.unionNickName}]{player.unionName}")
            : LocalizationMgr.Get("LC_TIP_no_alliance");
    }

    [PopupEvent(TEventType.LiveFeedProfile)]
    void OnFeedReceived(GetProfileAck answer)
    {
        if (answer.profile is not { } profile || profile.playerID != playerId) return;

        followed.Value = $"{profile.followingCount}";
        likes.Value = $"{profile.likeCount}";
        followers.Value = $"{profile.followerCount}";
        followButton.Active = !profile.isFollowed;
        unfollowButton.Active = profile.isFollowed;
    }

    [PopupEvent(TEventType.OtherStatsInfo)]
    void OnCountersReceived(PlayerCounterAck answer)
    {
        if (answer.playerID != playerId) return;

        convoys.Value = $"{answer.counter.GetValueOrDefault(ConfigID.PlayerDataCreateConvoy)}";
        stolen.Value = $"{answer.counter.GetValueOrDefault(ConfigID.PlayerDataGrabConvoy)}";
    }

    [PopupEvent(TEventType.EVENT_FEED_FOLLOW_ACK)]
    [PopupEvent(TEventType.EVENT_FEED_UNFOLLOW_ACK)]
    void RequestFeed() => LPlayer.I.DoLiveFeedProfile(playerId);

    /// <summary>Runs an action with the player's data, unless it hasn't arrived yet.</summary>
    void WithPlayer(Action<UnifyPlayerInfo> act)
    {
        if (playerData != null) act(playerData);
    }

    void ShowAlliance() => WithPlayer(player =>
    {
        if (player.unionID != 0)
            UIAllianceInfoPop.Open(player.unionID);
        else
            FloatTips.FloatKey("LC_TIP_no_alliance");
    });

    void Translate(UnifyPlayerInfo player) => TranslationMgr.TranslateMessage(player.biography, (_, answers) =>
    {
        var mine = answers.FindLast(answer => answer.destinationLanguage == TranslationMgr.GetCurrentLanguage());
        if (mine != null && player == playerData) introduction.Value = Text.Plain(mine.destinationText);
    });
}
