using Dizi.UI;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceInvitations AllianceInvitations;

    public bool canUnionInviteTimer => AllianceInvitations.IsInviting;

    public void SetCanUnionInviteTimerState(bool state) => AllianceInvitations.SetCanUnionInviteTimerState(state);
}

/// <summary>
/// Shows invitations to players without an alliance: from alliances that have invited them, or from one that the server recommends.
/// </summary>
public sealed class HudAllianceInvitations(SceneObject root) : HudPart(root)
{
    /// <summary>In seconds.</summary>
    const float FirstInvitationDelay = 2;

    /// <summary>
    /// Storage key for the time, in seconds, at which the player last declined. Kept on the device, so that they aren't asked at every
    /// login.
    /// </summary>
    const string DeclinedKey = "UnionInviteDeclined";

    /// <summary>Seconds until the next offer. New invitations don't wait for it. Null after the player has accepted one.</summary>
    float? secondsUntilNext = FirstInvitationDelay;

    /// <summary>The invitation to show once there is room for it.</summary>
    UIUnionInviteTipsData? waiting;

    public bool IsInviting => secondsUntilNext != null;

    /// <summary>The invitation that is currently shown.</summary>
    static UIUnionInviteTipsData? Shown =>
        WndMgr.Get<UIUnionInviteTips>() is { IsShow: true, InitData: UIUnionInviteTipsData invitation } ? invitation : null;

    static bool WasJustDeclined => GameTime.Time < GamePlayerPrefs.GetIntByRole(DeclinedKey) * 1000L + (long)MetaConfig.UnionPushCDTimes;

    public void SetCanUnionInviteTimerState(bool state) => secondsUntilNext = state ? MetaConfig.UnionPushCDTimes / 1000 : null;

    /// <summary>Called when the player has declined an invitation. For a while, only new ones are shown.</summary>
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

        // The other tabs close an invitation without an answer.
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

    /// <summary>Resumes the invitations if the player couldn't join the alliance, or has only applied.</summary>
    [PopupEvent(TEventType.AllianceJoin)]
    void OnAllianceAnswer(bool isDone, long alliance, bool isOnlyAsked)
    {
        if (!isDone || isOnlyAsked) SetCanUnionInviteTimerState(true);
    }

    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceExitSuccess() => SetCanUnionInviteTimerState(true);

    /// <summary>Called when the list of invitations has arrived. Unlike a general offer, these may interrupt the player.</summary>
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

    /// <param name="atOnce">
    /// Whether to interrupt the player. Otherwise, the invitation waits while the board or the strip of line-ups is open, and is dropped
    /// during a visit to the merge field.
    /// </param>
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
