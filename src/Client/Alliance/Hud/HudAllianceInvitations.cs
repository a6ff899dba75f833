using Dizi.UI;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceInvitations AllianceInvitations;

    public bool canUnionInviteTimer { get; internal set; }

    public void SetCanUnionInviteTimerState(bool state) => AllianceInvitations.SetCanUnionInviteTimerState(state);
}

/// <summary>Invites a player without an alliance: for those who have asked for him, or from time to time for any that has room.</summary>
public sealed class HudAllianceInvitations(SceneObject root) : HudPart(root)
{
    /// <summary>In seconds: so long after the first show of the main screen a leader invites.</summary>
    const float FirstInvitation = 2;

    /// <summary>When the player has last declined, in seconds. Kept on this device, or each login would ask anew.</summary>
    const string DeclinedKey = "UnionInviteDeclined";

    UIUnionInviteTipsData? invitation;
    bool isInvitationWaiting;
    float curUnionInviteTimer = FirstInvitation;

    static bool WasJustDeclined => GameTime.Time < GamePlayerPrefs.GetIntByRole(DeclinedKey) * 1000L + (long)MetaConfig.UnionPushCDTimes;

    public void SetCanUnionInviteTimerState(bool state)
    {
        Hud.canUnionInviteTimer = state;
        ResetUnionInviteTimer();
    }

    /// <summary>Leaves a player who doesn't want to join now in peace for a while.</summary>
    public void PutInvitationOff()
    {
        GamePlayerPrefs.SetByRole(DeclinedKey, (int)(GameTime.Time / 1000));
        SetCanUnionInviteTimerState(true);
    }

    /// <summary>An invitation would lie over the strip of line-ups, or over the board. It comes back when that closes.</summary>
    public void MakeRoom(bool isNeeded)
    {
        if (isNeeded && WndMgr.IsUIShow<UIUnionInviteTips>())
        {
            WndMgr.Hide<UIUnionInviteTips>();
            isInvitationWaiting = true;
        }
        else if (!isNeeded && isInvitationWaiting)
        {
            isInvitationWaiting = false;
            if (!LPlayer.I.IsPlayerInUnion()) WndMgr.Show<UIUnionInviteTips>(invitation);
        }
    }

    /// <summary>From time to time a leader invites a player who has no alliance.</summary>
    public override void OnSecond()
    {
        if (!Hud.canUnionInviteTimer) return;

        // One may have come while the player was on another page.
        if (Tab is (TRAIN or WORLD) && !WndMgr.IsUIShow<UIUnionInviteTips>())
            ShowOwnInvitation(atOnce: false);
        if (--curUnionInviteTimer > 0) return;

        ResetUnionInviteTimer();
        if (!CanInvite()) return;

        if (LAllianceMgr.I.TryGetBeUnionInvited() is { } alliance)
            ShowUIUnionInviteTips(alliance);
        else
            MessageMgr.Send(new UnionQuickRecommendReq());
    }

    protected override void OnLoad() => Hud.canUnionInviteTimer = true;

    protected override void OnShown() => MessageMgr.RegisterMsg<UnionQuickRecommendAck>(this, answer =>
    {
        if (answer.union is { leaderHead: not null } alliance) ShowUIUnionInviteTips(alliance);
    });

    [PopupEvent(TEventType.AllianceJoining)]
    void OnAllianceJoining()
    {
        WndMgr.Hide<UIUnionInviteTips>();
        isInvitationWaiting = false;
    }

    /// <summary>Who has accepted an invitation and isn't in yet may get another one.</summary>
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
        if (invitation?.unionID != oldest.ID) WndMgr.Hide<UIUnionInviteTips>();
        ShowUIUnionInviteTips(oldest, atOnce);
    }

    void ResetUnionInviteTimer() => curUnionInviteTimer = MetaConfig.UnionPushCDTimes / 1000;

    /// <summary>A player who is busy in another window is left alone.</summary>
    bool CanInvite()
    {
        bool mayJoin = MenuOepnUtils.UnionInviteState && !LPlayer.I.IsPlayerInUnion();
        bool isBusy = PopupManager.I.AnyPopup || Game.Level.FieldVisit.I.IsOn;
        return mayJoin && !WasJustDeclined && !isBusy && Tab is (TRAIN or WORLD);
    }

    /// <param name="atOnce">Shows it whatever the player is doing. Else he is asked when he is back on the main screen.</param>
    void ShowUIUnionInviteTips(UnionInfo alliance, bool atOnce = false)
    {
        if (LPlayer.I.IsPlayerInUnion() || WndMgr.IsUIShow<UIUnionInviteTips>()) return;
        if (Game.Level.FieldVisit.I.IsOn && !atOnce) return;

        invitation = new()
        {
            unionID = alliance.ID,
            unionName = alliance.name,
            leaderHead = alliance.leaderHead,
            leaderName = alliance.leaderHead?.name ?? alliance.leaderName,
            isOverAll = atOnce,
        };
        isInvitationWaiting = !atOnce && (Hud.LineUp.IsChoosing || WndMgr.IsUIShow<UILevel>());
        if (!isInvitationWaiting) WndMgr.Show<UIUnionInviteTips>(invitation);
    }
}
