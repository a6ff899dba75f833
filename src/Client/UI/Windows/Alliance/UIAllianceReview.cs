namespace UI;

/// <summary>Who would like to join the own alliance, and which members would like a higher rank. An officer says yes or no.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/UI5023AllianceApprovalsList_q5")]
public sealed class UIAllianceReview : HistoricPopup
{
    [PopupField("Animation/Cont1")] SceneObject listPage;
    [PopupField("Animation/Cont2")] SceneObject emptyPage;
    [PopupField("Animation/Cont1/ScrollRect/Grid")] SceneObject rows;

    float lastClickTime;

    public override bool PopBackEnabled => true;

    protected override void OnShown() => ShowAll();

    [PopupEvent(TEventType.AllianceInfoChange)]
    [PopupEvent(TEventType.AllianceAgree)]
    void ShowAll()
    {
        var applicants = LAllianceMgr.I.GetUnionApplies();
        var members = LAllianceMgr.I.GetOfficerApplies();
        int count = applicants.Count + members.Count;
        listPage.Active = count > 0;
        emptyPage.Active = count == 0;
        UIHelper.FillList(rows, count, (row, index) =>
        {
            if (index < applicants.Count)
                FillApplicant(row, applicants[index]);
            else
                FillMember(row, members[index - applicants.Count]);
        });
    }

    void FillApplicant(SceneObject row, UnifyPlayerInfo applicant)
    {
        string name = UIHelper.PlainName(applicant.head?.name);
        if (applicant.unionID != 0) name = UIHelper.Tagged(applicant.unionNickName, name);
        string power = UIStringUtils.ExchangeCostValue(applicant.powers.Sum(power => power.val));
        Fill(
            row, applicant.ID, applicant.head, name,
            note: LocalizationMgr.Format("UNION_power", power), AlliancePermissionEnum.UpdateJoinApply,
            answer: isAgreed => LAllianceMgr.I.HandleUnionApplyReq(applicant.ID, isAgreed));
    }

    /// <summary>Shows a member who would like a higher rank. If he is turned down, he is given the rank that he has.</summary>
    void FillMember(SceneObject row, (UnionMemberInfo Member, CUnionClass Rank) wish)
    {
        var (member, rank) = wish;
        Fill(
            row, member.PlayerId, member.PlayerHead, UIHelper.PlainName(member.PlayerHead.name),
            note: LocalizationMgr.Format("Alliance_Requests_Rank", rank.Class), AlliancePermissionEnum.SetClass,
            answer: isAgreed => LAllianceMgr.I.UnionMemberClassAdjustReq(member.PlayerId, isAgreed ? rank.Id : member.ClassCfgId));
    }

    /// <param name="right">Who loses it while he looks at the list can no longer answer.</param>
    void Fill(
        SceneObject row, long id, UnifyPlayerHead? head, string name, string note, AlliancePermissionEnum right, Action<bool> answer)
    {
        new PlayerIconWidget(row.Child(LAllianceMgr.HeadName)).InitData(head);
        row.Child(LAllianceMgr.HeadName).OnClick(() => UIOtherPlayerData.Open(id, overPanels: true));
        row.Get<Text>("Title1").Value = name;
        row.Get<Text>("Power").Value = note;
        row.Child("Wrong").OnClick(() => Answer(false), unless: () => LAllianceMgr.I.ReasonAgainst(right));
        row.Child("CH").OnClick(() => Answer(true), unless: () => LAllianceMgr.I.ReasonAgainst(right));

        // The next one moves up at once, and the second half of a double click isn't meant for him.
        void Answer(bool isAgreed)
        {
            if (UIHelper.CheckClick(ref lastClickTime)) answer(isAgreed);
        }
    }
}
