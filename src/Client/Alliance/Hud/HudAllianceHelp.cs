using Dizi.UI;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudAllianceHelp AllianceHelp;

    public bool isNeedShowUnionMoveCityTips { get; internal set; }

    public bool canUnionInviteTimer { get; internal set; }

    /// <inheritdoc cref="HudAllianceHelp.SetShowUnionMoveCityTipsState"/>
    public void SetShowUnionMoveCityTipsState(bool state) => AllianceHelp.SetShowUnionMoveCityTipsState(state);

    public void SetCanUnionInviteTimerState(bool state) => AllianceHelp.SetCanUnionInviteTimerState(state);

    public void CheckShowUnionMoveCityTips() => AllianceHelp.CheckShowUnionMoveCityTips();
}

/// <summary>
/// Helping the alliance's members, their rallies, the invitation to move to them, and invitations for a player who has none.
/// </summary>
public sealed class HudAllianceHelp(SceneObject root) : HudPart(root)
{
    const int AllianceHelpSwitch = 17;

    /// <summary>In seconds: so long after the first show of the main screen a leader invites.</summary>
    const float FirstInvitation = 2;

    /// <summary>When the player has last declined, in seconds. Kept on this device, or each login would ask anew.</summary>
    const string DeclinedKey = "UnionInviteDeclined";

    [PopupField("MassBtn")] public SceneObject Rallies;
    [PopupField("AllianceHelpBtn")] SceneObject allianceHelpBtn;
    [PopupField("AllianceHelpBtn/red/Text")] Text allianceHelpRedPointNum;

    UIRallyTroopTips? rallyTroopTips;
    UIUnionInviteTipsData? invitation;
    bool isInvitationWaiting;
    float curUnionInviteTimer = FirstInvitation;

    static string MoveCityTipKey => $"UnionMoveCity_{LPlayer.I.PlayerID}_{LPlayer.I.UnionID}";

    static bool WasJustDeclined => GameTime.Time < GamePlayerPrefs.GetIntByRole(DeclinedKey) * 1000L + (long)MetaConfig.UnionPushCDTimes;

    public void CheckUnionHelpState()
    {
        bool isOn = LSwitchMgr.I.IsFunctionOpen(AllianceHelpSwitch) && LPlayer.I.IsPlayerInUnion();
        int requests = isOn ? LAllianceHelp.I.HelpListCount : 0;
        Hud.RefreshBtns();
        ShowHelpButton(requests > 0 && Tab is (TRAIN or WORLD));
        ShowCount(allianceHelpRedPointNum, requests);
    }

    /// <summary>Whether the player is still to be asked to move to the alliance. It is kept on this device.</summary>
    public void SetShowUnionMoveCityTipsState(bool state)
    {
        Hud.isNeedShowUnionMoveCityTips = state;
        GamePlayerPrefs.Set(MoveCityTipKey, state ? 1 : 0);
        CheckShowUnionMoveCityTips();
    }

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

    [PopupEvent(TEventType.CityTeleportStep)]
    public void CheckShowUnionMoveCityTips()
    {
        bool isWanted = Hud.isNeedShowUnionMoveCityTips && LPlayer.I.IsPlayerInUnion()
            && WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD;

        // The tip would lie over the strip of line-ups or the areas of the alliances, or under the window that moves the city.
        if (!isWanted || Hud.LineUp.IsChoosing || Hud.Map.IsParchment || CityTeleportManager.I.IsProcessing)
            WndMgr.Hide<UIUnionMoveCityTips>();
        else if (!LAllianceMgr.I.IsUnionLeader() && Tab != ALLIANCE && !WndMgr.IsUIShow<UIUnionMoveCityTips>())
            WndMgr.Show<UIUnionMoveCityTips>();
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

    public override void Refresh() => SetShowUnionMoveCityTipsState(GamePlayerPrefs.GetInt(MoveCityTipKey) == 1);

    public override void OnTab()
    {
        if (Tab == WORLD) CheckShowUnionMoveCityTips();
        CheckUnionHelpState();
    }

    protected override void OnLoad()
    {
        Hud.canUnionInviteTimer = true;
        allianceHelpBtn.OnClick(() =>
        {
            LAllianceHelp.I.ReqHelpAll();
            ShowHelpButton(false);
        });
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<UnionQuickRecommendAck>(this, answer =>
        {
            if (answer.union is { leaderHead: not null } alliance) ShowUIUnionInviteTips(alliance);
        });
        rallyTroopTips = new UIRallyTroopTips { isMainBtn = true };
        rallyTroopTips.Init(Rallies, Hud.Name, hide: true);
    }

    protected override void OnHidden()
    {
        rallyTroopTips?.Dispose();
        rallyTroopTips = null;
    }

    [PopupEvent(TEventType.AllianceJoining)]
    void OnAllianceJoining()
    {
        WndMgr.Hide<UIUnionInviteTips>();
        isInvitationWaiting = false;
        SetShowUnionMoveCityTipsState(true);
        CheckUnionHelpState();
    }

    /// <summary>Who has accepted an invitation and isn't in yet may get another one.</summary>
    [PopupEvent(TEventType.AllianceJoin)]
    void OnAllianceAnswer(bool isDone, long alliance, bool isOnlyAsked)
    {
        if (!isDone || isOnlyAsked) SetCanUnionInviteTimerState(true);
    }

    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceExitSuccess()
    {
        SetShowUnionMoveCityTipsState(false);
        SetCanUnionInviteTimerState(true);
        CheckUnionHelpState();
        rallyTroopTips?.Refresh();
    }

    [PopupEvent(TEventType.UnionHelpListAck)]
    [PopupEvent(TEventType.UnionHelpNtf)]
    [PopupEvent(TEventType.UnionHelpDelNtf)]
    [PopupEvent(TEventType.UnionHelpAck)]
    [PopupEvent(TEventType.UnionHelpStateChange)]
    void OnUnionHelpStateChange() => CheckUnionHelpState();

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

    /// <summary>The button shares its bar with the rallies, and an empty bar takes no room.</summary>
    void ShowHelpButton(bool shown)
    {
        allianceHelpBtn.Active = shown;
        rootObj.Active = shown || rallyTroopTips is { Visable: true };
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
