namespace UI;

/// <summary>Who would like to join the player's alliance, and which members would like a higher rank. An officer says yes or no.</summary>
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
        List<Request> requests =
        [
            .. LAllianceMgr.I.GetUnionApplies().Select(RequestToJoin),
            .. LAllianceMgr.I.GetOfficerApplies().Select(wish => RequestForRank(wish.Member, wish.Rank)),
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

    /// <summary>A member who is turned down is given the rank that he has.</summary>
    static Request RequestForRank(UnionMemberInfo member, CUnionClass rank)
    {
        return new(member.PlayerId, member.PlayerHead, UIHelper.PlainName(member.PlayerHead.name))
        {
            Note = LocalizationMgr.Format("Alliance_Requests_Rank", rank.Class),
            Right = AlliancePermissionEnum.SetClass,
            Answer = GiveRank,
        };

        void GiveRank(bool isAgreed)
        {
            int given = isAgreed ? rank.Id : member.ClassCfgId;
            LAllianceMgr.I.UnionMemberClassAdjustReq(member.PlayerId, given);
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

        // An officer may lose the right while he looks at the list.
        Reason? ReasonAgainst() => LAllianceMgr.I.ReasonAgainst(request.Right);

        // The next one moves up at once, and the second half of a double click isn't meant for him.
        void Answer(bool isAgreed)
        {
            if (UIHelper.CheckClick(ref lastClickTime)) request.Answer(isAgreed);
        }
    }

    sealed record Request(long PlayerId, UnifyPlayerHead? Head, string Name)
    {
        public required string Note { get; init; }

        /// <summary>What an officer needs for an answer.</summary>
        public required AlliancePermissionEnum Right { get; init; }

        public required Action<bool> Answer { get; init; }
    }
}
