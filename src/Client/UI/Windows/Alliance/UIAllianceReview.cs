namespace UI;

/// <summary>Who would like to join the own alliance. An officer lets them in or turns them away.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/UI5023AllianceApprovalsList_q5")]
public sealed class UIAllianceReview : HistoricPopup
{
    [PopupField("Animation/Cont1")] SceneObject listPage;
    [PopupField("Animation/Cont2")] SceneObject emptyPage;
    [PopupField("Animation/Cont1/ScrollRect/Grid")] SceneObject rows;

    public override bool PopBackEnabled => true;

    protected override void OnShown() => ShowAll();

    [PopupEvent(TEventType.AllianceInfoChange)]
    [PopupEvent(TEventType.AllianceAgree)]
    void ShowAll()
    {
        var applicants = LAllianceMgr.I.GetUnionApplies();
        listPage.Active = applicants.Count > 0;
        emptyPage.Active = applicants.Count == 0;
        UIHelper.FillList(rows, applicants.Count, null, (index, row, _) => Fill(row, applicants[index]));
    }

    static void Fill(SceneObject row, UnifyPlayerInfo applicant)
    {
        new PlayerIconWidget(row.Child(LAllianceMgr.HeadName)).InitData(applicant.head);
        row.Child(LAllianceMgr.HeadName).OnClick(() =>
            UIOtherPlayerData.Open(applicant.ID, overPanels: true));

        string name = UIHelper.PlainName(applicant.head?.name);
        row.Get<Text>("Title1").Value = applicant.unionID == 0 ? name : $"[{applicant.unionNickName}]{name}";
        row.Get<Text>("Power").Value =
            LocalizationMgr.Format("UNION_power", UIStringUtils.ExchangeCostValue(applicant.powers.Sum(power => power.val)));
        row.Child("Wrong").OnClick(() => LAllianceMgr.I.HandleUnionApplyReq(applicant.ID, isAgree: false));
        row.Child("CH").OnClick(() => LAllianceMgr.I.HandleUnionApplyReq(applicant.ID, isAgree: true));
    }
}
