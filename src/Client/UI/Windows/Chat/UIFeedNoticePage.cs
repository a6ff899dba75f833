namespace UI;

/// <summary>The player's own page on the feed, with their profile, biography and notifications.</summary>
public sealed class UIFeedNoticePage(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("layoutRoot/row1")] FeedPerson person;
    [PopupField("layoutRoot/row1/Biography")] SkelninputField inputField;
    [PopupField("layoutRoot/row3/canvas")] SceneObject scrollListRoot;

    readonly UIFeedNoticeChannel noticeChannel = new();

    static LPlayer Player => LPlayer.I;

    public void Show()
    {
        rootObj.Active = true;
        person.Empty();
        inputField.Value = Player.Biography;
        LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(Player.PlayerID, info =>
        {
            if (info != null && rootObj.Alive != null) person.Show(info);
        });
        noticeChannel.StartControl(scrollListRoot, "");
        RequestCounts();
        MessageMgr.RegisterMsg<LiveFeedDingDongNtf>(this, _ => RequestCounts());

        // If the server refuses the new text, restore the current one.
        MessageMgr.RegisterMsg<ChangeBiographyAck>(this, answer =>
        {
            if (answer.errCode != ErrCodeSuccess) ShowBiography();
        });
    }

    public void Hide()
    {
        MessageMgr.UnregisterMsg(this);
        noticeChannel.StopControl();
        rootObj.Active = false;
    }

    protected override void OnInit() => inputField.Ended = OnBiographyEdited;

    /// <summary>Requests the player's numbers of likes and followers.</summary>
    static void RequestCounts() => LFeed.I.GetProfile(Player.PlayerID);

    [PopupEvent(TEventType.EVENT_FEED_FOLLOW_ACK)]
    [PopupEvent(TEventType.EVENT_FEED_UNFOLLOW_ACK)]
    void OnFollowChanged()
    {
        if (rootObj.Active) RequestCounts();
    }

    [PopupEvent(TEventType.EVENT_FEED_GET_PROFILE_ACK)]
    void OnProfileReceived(GetProfileAck answer)
    {
        if (answer.errCode == ErrCodeSuccess && answer.profile.playerID == Player.PlayerID)
            person.Show(answer.profile);
    }

    [PopupEvent(TEventType.PlayerChangeBiography)]
    void ShowBiography() => inputField.Alive?.Value = Player.Biography;

    void OnBiographyEdited(string text)
    {
        if (!rootObj.Active) return;

        if (text == Player.Biography)
        {
            FloatTips.FloatKey("Feed_same_bio");
            return;
        }

        if (text.Trim() == "")
        {
            FloatTips.FloatKey("MAIL_neet_content");
            ShowBiography();
            return;
        }

        UIFeedChangeBioPopUp.ShowPinMessagePopUp(() => Player.DoChangeBiographyReq(text), ShowBiography);
    }
}
