namespace UI;

public sealed class UIUnionInviteTipsData : UIData
{
    public long unionID;
    public UnifyPlayerHead? leaderHead;
    public string leaderName = "", unionName = "";

    /// <summary>Whether to show the invitation immediately, even if other windows are open.</summary>
    public bool isOverAll;
}

/// <summary>Invitation to an alliance, in its leader's name.</summary>
[OverTab(TRAIN, WORLD, KeepOpenFor = [TRAIN, WORLD])]
public sealed class UIUnionInviteTips : UIBase
{
    /// <summary>Distance of the bubble from the top of a narrow window.</summary>
    const float TopOffset = 380;

    /// <summary>Distance from the bottom on the map, which keeps the bubble below the selected object.</summary>
    const float MapBottomOffset = 437;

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

    /// <summary>
    /// Hides the bubble while another window is open, unless the invitation is to be shown immediately. On a narrow screen, also places it.
    /// </summary>
    protected override void Update(float deltaTime)
    {
        bool hasRoom = UIHelper.CheckUIOpenCountExceptUIMain() && UIOverview.I is not { IsOverlay: true };
        bubble.Active = Invitation.isOverAll || hasRoom;
        if (Screen.IsWide) return;

        var place = bubble.RectTransform;
        float fromTop = MainTabs.Current == WORLD ? sceneObject!.RectTransform.Rect.Height - MapBottomOffset : TopOffset;
        place.AnchoredPosition = place.AnchoredPosition with { Y = -fromTop };
    }

    void Accept()
    {
        UIMainPopup.I?.SetCanUnionInviteTimerState(false);
        if (LAllianceMgr.I.JoinUnionReq(Invitation.unionID)) CloseSelf();
    }

    void Decline()
    {
        CloseSelf();
        UIMainPopup.I?.AllianceInvitations.PostponeInvitation();
    }
}
