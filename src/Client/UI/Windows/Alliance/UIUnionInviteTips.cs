namespace UI;

public sealed class UIUnionInviteTipsData : UIData
{
    public long unionID;
    public UnifyPlayerHead? leaderHead;
    public string leaderName = "", unionName = "";

    /// <summary>The invitation doesn't wait until the player has closed other windows.</summary>
    public bool isOverAll;
}

/// <summary>A leader invites the player into his alliance. One tap, and he is in it.</summary>
[OverTab(TRAIN, WORLD, StaysFor = [TRAIN, WORLD])]
public sealed class UIUnionInviteTips : UIBase
{
    /// <summary>How far below the top of a narrow window the bubble hangs.</summary>
    const float FromTop = 380;

    /// <summary>How far above the bottom it hangs on the map, where whatever the player has chosen stands further up.</summary>
    const float FromBottomOnMap = 437;

    [PopupField("Root")] SceneObject bubble;
    [PopupField("Root/Msg/Bg/Text")] Text desc;
    [PopupField("Root/Head/Bg/Mask/Head_q5")] PlayerIconWidget leader;

    public override string assetPath => "MainCity/UIMainAllianceInviteMsg";

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    UIUnionInviteTipsData Invitation => (UIUnionInviteTipsData)InitData!;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Msg/Bg/CheckBtn").OnClick(Accept);
        sceneObject.Child("Root/Msg/Bg/CloseBtn").OnClick(Decline);
    }

    protected override void OnShown()
    {
        desc.Value =
            LocalizationMgr.Format("Union_Push_Desc", UIHelper.PlainName(Invitation.leaderName), UIHelper.PlainName(Invitation.unionName));
        leader.InitData(Invitation.leaderHead);
        UpdateEnable = true;
    }

    /// <summary>Shows the bubble only while the player has nothing else open. It can wait.</summary>
    protected override void Update(float deltaTime)
    {
        bool hasRoom = UIHelper.CheckUIOpenCountExceptUIMain() && UIOverview.I is not { IsInTheWay: true };
        bubble.Active = Invitation.isOverAll || hasRoom;
        if (Screen.IsWide) return;

        var place = bubble.RectTransform;
        float fromTop = MainTabs.Current == WORLD ? sceneObject!.RectTransform.Rect.Height - FromBottomOnMap : FromTop;
        place.AnchoredPosition = place.AnchoredPosition with { Y = -fromTop };
    }

    void Accept()
    {
        UIMainPopup.I?.SetCanUnionInviteTimerState(false);
        if (LAllianceMgr.I.JoinUnionReq(Invitation.unionID)) CloseSelf();
    }

    /// <summary>Puts the invitation off: somebody asks again later.</summary>
    void Decline()
    {
        CloseSelf();
        UIMainPopup.I?.AllianceInvitations.PutInvitationOff();
    }
}
