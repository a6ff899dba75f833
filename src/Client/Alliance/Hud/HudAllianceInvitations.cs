using Dizi.UI;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceInvitations AllianceInvitations;

    public bool canUnionInviteTimer => AllianceInvitations.IsInviting;

    public void SetCanUnionInviteTimerState(bool state) => AllianceInvitations.SetCanUnionInviteTimerState(state);
}

/// <summary>
/// Shows invitations to players without an alliance: from alliances that have invited them and, from time to time, from any that has room.
/// </summary>
public sealed class HudAllianceInvitations(SceneObject root) : HudPart(root)
{
    /// <summary>Seconds between the first display of the main screen and the first invitation.</summary>
    const float FirstInvitationDelay = 2;

    /// <summary>
    /// Storage key for the time, in seconds, at which the player last declined. Kept on the device, so that they aren't asked at every
    /// login.
    /// </summary>
    const string DeclinedKey = "UnionInviteDeclined";

    /// <summary>Seconds until the next invitation. Null once the player has accepted one.</summary>
    float? secondsUntilNext = FirstInvitationDelay;

    /// <summary>The invitation to show once there is room for it.</summary>
    UIUnionInviteTipsData? waiting;

    public bool IsInviting => secondsUntilNext != null;

    /// <summary>The invitation that is currently shown.</summary>
    static UIUnionInviteTipsData? Shown =>
        WndMgr.Get<UIUnionInviteTips>() is { IsShow: true, InitData: UIUnionInviteTipsData invitation } ? invitation : null;

    static bool WasJustDeclined => GameTime.Time < GamePlayerPrefs.GetIntByRole(DeclinedKey) * 1000L + (long)MetaConfig.UnionPushCDTimes;

    public void SetCanUnionInviteTimerState(bool state) => secondsUntilNext = state ? MetaConfig.UnionPushCDTimes / 1000 : null;

    /// <summary>Stops invitations for a while, after the player has declined one.</summary>
    public void PostponeInvitation()
    {
        GamePlayerPrefs.SetByRole(DeclinedKey, (int)(GameTime.Time / 1000));
        SetCanUnionInviteTimerState(true);
    }

    /// <summary>Hides the invitation while it would cover the strip of line-ups or the board, and shows it again afterwards.</summary>
    public void SetSuspended(bool isSuspended)
    {
        if (isSuspended && Shown is { } shown)
        {
            WndMgr.Hide<UIUnionInviteTips>();
            waiting = shown;
        }
        else if (!isSuspended && waiting is { } invitation)
        {
            waiting = null;
            if (!LPlayer.I.IsPlayerInUnion()) WndMgr.Show<UIUnionInviteTips>(invitation);
        }
    }

    public override void OnSecond()
    {
        if (!IsInviting) return;

        // An invitation may have arrived while the player was on another tab.
        if (Tab is (TRAIN or WORLD) && Shown == null) ShowOwnInvitation(atOnce: false);

        if (--secondsUntilNext > 0) return;

        SetCanUnionInviteTimerState(true);
        if (CanInvite()) ShowAnyInvitation();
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

    /// <summary>Resumes the invitations if the player has accepted one but isn't a member yet.</summary>
    [PopupEvent(TEventType.AllianceJoin)]
    void OnAllianceAnswer(bool isDone, long alliance, bool isOnlyAsked)
    {
        if (!isDone || isOnlyAsked) SetCanUnionInviteTimerState(true);
    }

    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceExitSuccess() => SetCanUnionInviteTimerState(true);

    /// <summary>
    /// Called when the list of invitations has arrived, at login or after a new one. Shows an invitation immediately, unless alliances are
    /// still locked.
    /// </summary>
    [PopupEvent(TEventType.AllianceBeInvitedRecordList)]
    void OnInvited() => ShowOwnInvitation(atOnce: true);

    void ShowOwnInvitation(bool atOnce)
    {
        if (!MenuOepnUtils.UnionInviteState) return;

        int declined = GamePlayerPrefs.GetIntByRole(DeclinedKey);
        if (LAllianceBeInvitedRecord.I.Invitations.Find(alliance => alliance.TS > declined) is not { } oldest)
            return;

        // An actual invitation replaces the general offer for players without an alliance.
        if (Shown is { } shown && shown.unionID != oldest.ID) WndMgr.Hide<UIUnionInviteTips>();
        ShowUIUnionInviteTips(oldest, atOnce);
    }

    /// <summary>Whether to show a general offer. Players who are busy in another window aren't interrupted.</summary>
    bool CanInvite()
    {
        bool mayJoin = MenuOepnUtils.UnionInviteState && !LPlayer.I.IsPlayerInUnion();
        bool isBusy = PopupManager.I.AnyPopup || Game.Level.FieldVisit.I.IsOn;
        return mayJoin && !WasJustDeclined && !isBusy && Tab is (TRAIN or WORLD);
    }

    void ShowAnyInvitation()
    {
        if (LAllianceMgr.I.TryGetBeUnionInvited() is { } alliance)
            ShowUIUnionInviteTips(alliance, atOnce: false);
        else
            MessageMgr.Send(new UnionQuickRecommendReq());
    }

    /// <param name="atOnce">Whether to interrupt the player. Otherwise, the invitation waits until they are back on the main
    /// screen.</param>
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
        bool hasRoom = !Hud.LineUp.IsSelecting && !WndMgr.IsUIShow<UILevel>();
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
