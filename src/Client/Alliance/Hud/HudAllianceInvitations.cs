using Dizi.UI;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceInvitations AllianceInvitations;

    public bool canUnionInviteTimer => AllianceInvitations.IsInviting;

    public void SetCanUnionInviteTimerState(bool state) => AllianceInvitations.SetCanUnionInviteTimerState(state);
}

/// <summary>Invites a player without an alliance: for those who have asked for him, or from time to time for any that has room.</summary>
public sealed class HudAllianceInvitations(SceneObject root) : HudPart(root)
{
    /// <summary>In seconds: this long after the first show of the main screen a leader invites.</summary>
    const float FirstInvitation = 2;

    /// <summary>When the player has last declined, in seconds. Kept on this device, or each login would ask anew.</summary>
    const string DeclinedKey = "UnionInviteDeclined";

    /// <summary>The seconds until a leader invites. Null once the player has agreed to an invitation.</summary>
    float? untilNext = FirstInvitation;

    /// <summary>What the player will be asked when there is room for it again.</summary>
    UIUnionInviteTipsData? waiting;

    public bool IsInviting => untilNext != null;

    /// <summary>The invitation that the player has before him.</summary>
    static UIUnionInviteTipsData? Shown =>
        WndMgr.Get<UIUnionInviteTips>() is { IsShow: true, InitData: UIUnionInviteTipsData invitation } ? invitation : null;

    static bool WasJustDeclined => GameTime.Time < GamePlayerPrefs.GetIntByRole(DeclinedKey) * 1000L + (long)MetaConfig.UnionPushCDTimes;

    public void SetCanUnionInviteTimerState(bool state) => untilNext = state ? MetaConfig.UnionPushCDTimes / 1000 : null;

    /// <summary>Leaves a player who doesn't want to join now in peace for a while.</summary>
    public void PutInvitationOff()
    {
        GamePlayerPrefs.SetByRole(DeclinedKey, (int)(GameTime.Time / 1000));
        SetCanUnionInviteTimerState(true);
    }

    /// <summary>An invitation would lie over the strip of line-ups, or over the board. It comes back when that closes.</summary>
    public void MakeRoom(bool isNeeded)
    {
        if (isNeeded && Shown is { } shown)
        {
            WndMgr.Hide<UIUnionInviteTips>();
            waiting = shown;
        }
        else if (!isNeeded && waiting is { } invitation)
        {
            waiting = null;
            if (!LPlayer.I.IsPlayerInUnion()) WndMgr.Show<UIUnionInviteTips>(invitation);
        }
    }

    public override void OnSecond()
    {
        if (!IsInviting) return;

        // One may have come while the player was on another page.
        if (Tab is (TRAIN or WORLD) && Shown == null) ShowOwnInvitation(atOnce: false);

        if (--untilNext > 0) return;

        SetCanUnionInviteTimerState(true);
        if (CanInvite()) InviteForAnybody();
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<UnionQuickRecommendAck>(this, answer =>
    {
        if (answer.union is { leaderHead: not null } alliance) ShowUIUnionInviteTips(alliance, atOnce: false);
    });

    [PopupEvent(TEventType.AllianceJoining)]
    void OnAllianceJoining()
    {
        WndMgr.Hide<UIUnionInviteTips>();
        waiting = null;
    }

    /// <summary>A player who has accepted an invitation and isn't in yet may get another one.</summary>
    [PopupEvent(TEventType.AllianceJoin)]
    void OnAllianceAnswer(bool isDone, long alliance, bool isOnlyAsked)
    {
        if (!isDone || isOnlyAsked) SetCanUnionInviteTimerState(true);
    }

    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceExitSuccess() => SetCanUnionInviteTimerState(true);

    /// <summary>Shows an invitation to this very player at once, unless alliances are still closed to him.</summary>
    [PopupEvent(TEventType.AllianceBeInvitedRecordList)]
    void OnInvited() => ShowOwnInvitation(atOnce: true);

    void ShowOwnInvitation(bool atOnce)
    {
        if (!MenuOepnUtils.UnionInviteState) return;

        int declined = GamePlayerPrefs.GetIntByRole(DeclinedKey);
        if (LAllianceBeInvitedRecord.I.Invitations.Find(alliance => alliance.TS > declined) is not { } oldest)
            return;

        // An invitation takes the place of what anybody without an alliance is offered.
        if (Shown is { } shown && shown.unionID != oldest.ID) WndMgr.Hide<UIUnionInviteTips>();
        ShowUIUnionInviteTips(oldest, atOnce);
    }

    /// <summary>A player who is busy in another window is left alone.</summary>
    bool CanInvite()
    {
        bool mayJoin = MenuOepnUtils.UnionInviteState && !LPlayer.I.IsPlayerInUnion();
        bool isBusy = PopupManager.I.AnyPopup || Game.Level.FieldVisit.I.IsOn;
        return mayJoin && !WasJustDeclined && !isBusy && Tab is (TRAIN or WORLD);
    }

    void InviteForAnybody()
    {
        if (LAllianceMgr.I.TryGetBeUnionInvited() is { } alliance)
            ShowUIUnionInviteTips(alliance, atOnce: false);
        else
            MessageMgr.Send(new UnionQuickRecommendReq());
    }

    /// <param name="atOnce">Shows it whatever the player is doing. Else he is asked when he is back on the main screen.</param>
    void ShowUIUnionInviteTips(UnionInfo alliance, bool atOnce)
    {
        bool isVisiting = Game.Level.FieldVisit.I.IsOn;
        if (LPlayer.I.IsPlayerInUnion() || Shown != null || isVisiting && !atOnce) return;

        UIUnionInviteTipsData invitation = new()
        {
            unionID = alliance.ID,
            unionName = alliance.name,
            leaderHead = alliance.leaderHead,
            leaderName = alliance.leaderHead?.name ?? alliance.leaderName,
            isOverAll = atOnce,
        };
        bool hasRoom = !Hud.LineUp.IsChoosing && !WndMgr.IsUIShow<UILevel>();
        if (atOnce || hasRoom)
        {
            waiting = null;
            WndMgr.Show<UIUnionInviteTips>(invitation);
        }
        else
        {
            waiting = invitation;
        }
    }
}
