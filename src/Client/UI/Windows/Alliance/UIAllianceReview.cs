namespace UI;

/// <summary>Applications to join the alliance, and members' requests for a higher rank. Officers accept or decline them.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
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
        List<Request> requests =
        [
            .. LAllianceMgr.I.GetUnionApplies().Select(RequestToJoin),
            .. LAllianceMgr.I.GetOfficerApplications().Select(wish => RequestForRank(wish.Member, wish.Rank)),
        ];
        listPage.Active = requests is not [];
        emptyPage.Active = requests is [];
        UIHelper.FillList(rows, requests, Fill);
    }

    static Request RequestToJoin(UnifyPlayerInfo applicant)
    {
        string name = UIHelper.PlainName(applicant.head?.name);
        if (applicant.unionID != 0) name = UIHelper.Tagged(applicant.unionNickName, name);
        string power = UIStringUtils.ExchangeCostValue(applicant.powers.Sum(power => power.val));
        return new(applicant.ID, applicant.head, name)
        {
            Note = LocalizationMgr.Format("UNION_power", power),
            Right = AlliancePermissionEnum.UpdateJoinApply,
            Answer = isAgreed => LAllianceMgr.I.HandleUnionApplyReq(applicant.ID, isAgreed),
        };
    }

    /// <summary>Declining a member's request sets the rank that they already have.</summary>
    static Request RequestForRank(UnionMemberInfo member, CUnionClass rank)
    {
        return new(member.PlayerId, member.PlayerHead, UIHelper.PlainName(member.PlayerHead.name))
        {
            Note = LocalizationMgr.Format("Alliance_Requests_Rank", rank.Class),
            Right = AlliancePermissionEnum.SetClass,
            Answer = AssignRank,
        };

        void AssignRank(bool isAgreed)
        {
            int newRankId = isAgreed ? rank.Id : member.ClassCfgId;
            LAllianceMgr.I.UnionMemberClassAdjustReq(member.PlayerId, newRankId);
        }
    }

    void Fill(SceneObject row, Request request)
    {
        var head = row.Child(LAllianceMgr.HeadName);
        new PlayerIconWidget(head).InitData(request.Head);
        head.OnClick(() => UIOtherPlayerData.Open(request.PlayerId, overPanels: true));
        row.Get<Text>("Title1").Value = request.Name;
        row.Get<Text>("Power").Value = request.Note;
        row.Child("Wrong").OnClick(() => Answer(false), unless: ReasonAgainst);
        row.Child("CH").OnClick(() => Answer(true), unless: ReasonAgainst);

        // The officer may lose the right while the list is open.
        Reason? ReasonAgainst() => LAllianceMgr.I.ReasonAgainst(request.Right);

        // Once the answer has arrived, the next request moves up. The second click of a double click must not count for it.
        void Answer(bool isAgreed)
        {
            if (UIHelper.CheckClick(ref lastClickTime)) request.Answer(isAgreed);
        }
    }

    sealed record Request(long PlayerId, UnifyPlayerHead? Head, string Name)
    {
        public required string Note { get; init; }

        /// <summary>Right that an officer needs to answer the request.</summary>
        public required AlliancePermissionEnum Right { get; init; }

        public required Action<bool> Answer { get; init; }
    }
}
