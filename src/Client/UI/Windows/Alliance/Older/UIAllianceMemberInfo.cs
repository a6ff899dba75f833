namespace UI;

public sealed class UIAllianceMemberInfoData : UIData
{
    public Vector3 pot_World;
    public UnionMemberInfo? member;
}

/// <summary>An older version of a member's card. Clicking the portrait or outside the card closes it.</summary>
public sealed class UIAllianceMemberInfo : UIBase
{
    const string Card = "CentreOther/Animation/HeadInfo/";

    public override string assetPath => "Alliance/AllianceHeadSetting_q5";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    UnionMemberInfo? Member => (InitData as UIAllianceMemberInfoData)?.member;

    protected override void OnLoad()
    {
        sceneObject.Child(Card + "Head_q5/Icon").OnClick(() => Hide());
        sceneObject.Child(Card + "Black").OnClick(() => Hide());
        Bind("TopGrid/Information", member => UIOtherPlayerData.Open(member.PlayerId, overPanels: true));
        Bind("TopGrid/Message", member =>
            UIWriteMail.WriteTo(new UIWriteMail.Receiver { id = member.PlayerId, name = member.PlayerHead.name }));
        Bind("TopGrid/UpOrDown", UIAllianceMain.PromoteOrDemote);
        Bind("TopGrid/TransferOwner", UIAllianceMain.TransferLeadershipTo);
        Bind("BG/ButtomGrid/KickOut", UIAllianceMain.Remove);
    }

    protected override void OnShown()
    {
        if (Member is not { } member) return;

        new PlayerIconWidget(sceneObject.Child(Card + "Head_q5")).InitData(member.PlayerHead);
        UIHelper.SetButtonText(
            sceneObject.Child(Card + "TopGrid/UpOrDown"),
            LocalizationMgr.Get(LAllianceMgr.CanBePromoted(member) ? "Union_Member_Class_Up" : "Union_Member_Class_Down"));
    }

    void Bind(string button, Action<UnionMemberInfo> act) => sceneObject.Child(Card + button).OnClick(() =>
    {
        var member = Member;
        Hide();
        if (member != null) act(member);
    });
}
