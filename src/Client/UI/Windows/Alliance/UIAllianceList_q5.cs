namespace UI;

/// <summary>Lists the recommended alliances, or those found by a search. Clicking one shows its details.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[Popup("Alliance/AllianceList_q5")]
public sealed class UIAllianceList_q5 : AllianceEntrance
{
    const string Board = "CentreOther/Animation";
    const string Chosen = Board + "/Content1/Top/Cont1/";

    [PopupField(Board)] AllianceSearchRow search;
    [PopupField(Board + "/BtnCreat")] SceneObject createButton;
    [PopupField(Board + "/Content1/Canvas/ScrollView")] ScrollViewPro list;
    [PopupField(Board + "/Content1/Top")] SceneObject selectedCard;
    [PopupField(Board + "/Content2")] SceneObject emptyPage;
    [PopupField(Board + "/Content2/Describe")] Text emptyHint;
    [PopupField(Chosen + "Head")] PlayerIconWidget leaderHead;
    [PopupField(Chosen + "NameTxt")] Text leaderName;
    [PopupField(Chosen + "Txt/DetailsTxt")] Text manifesto;
    [PopupText(Chosen + "Tip/Text", "UNION_alliance_short_desc")] Text hint;
    [PopupText(Chosen + "ButtomBG/Text", "Union_Join_Reward_Tips")] Text rewardHint;
    [PopupField("TopResource")] TopResourceWidget resWidget;

    UnionInfoEx shown = new(UnionInfoType.Recommand, [], []);
    long leaderId;

    protected override void OnLoad()
    {
        search.Searched = name => LAllianceRecommend.I.Search(name);
        createButton.OnClick(
            () => PopupManager.I.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Create }),
            unless: () => LPlayer.I.IsPlayerInUnion() ? "Union_Already_Have_Tip" : null);
        leaderHead.rootObj.OnClick(() =>
        {
            if (leaderId > 0) UIOtherPlayerData.Open(leaderId, overPanels: true);
        });
    }

    protected override void OnShown()
    {
        base.OnShown();
        resWidget.SetData();
        search.Begin();
        selectedCard.Active = false;
        emptyPage.Active = false;
        rewardHint.SceneObject.Parent!.Active = !LPlayer.I.UnionJoined;
        LAllianceRecommend.I.RecommendUnionReq();
    }

    [PopupEvent(TEventType.AllianceRecommendUnionList)]
    [PopupEvent(TEventType.AllianceQueryList)]
    void Show(UnionInfoEx alliances)
    {
        shown = alliances.type == UnionInfoType.Recommand ? WithInvitations(alliances) : alliances;
        bool isEmpty = shown.List is [];
        bool canSearch = !isEmpty || shown.type == UnionInfoType.Search;
        selectedCard.Active = !isEmpty;
        list.SceneObject.Active = !isEmpty;
        emptyPage.Active = isEmpty;
        emptyHint.Value = LocalizationMgr.Get(canSearch ? "UNION_not_find_union" : "UNION_no_union");
        search.IsShown = canSearch;

        list.SetRows(shown.List, FillRow);
        if (!isEmpty) ShowLeader(shown.List[0]);
    }

    /// <summary>Puts alliances that have invited the player first, in case they missed the invitation.</summary>
    static UnionInfoEx WithInvitations(UnionInfoEx alliances)
    {
        var invitations = LAllianceBeInvitedRecord.I.Invitations;
        return alliances with { List = [.. invitations.Concat(alliances.List).DistinctBy(alliance => alliance.ID)] };
    }

    /// <summary>
    /// Called when a request to join has been answered, which can reveal new rules, or when an alliance has declined one.
    /// </summary>
    [PopupEvent(TEventType.AllianceJoin)]
    [PopupEvent(TEventType.AllianceApplyRecordChange)]
    void ShowRules() => list.refresh_list();

    void ShowLeader(UnionInfo alliance)
    {
        leaderId = alliance.leaderID;
        leaderHead.InitData(alliance.leaderHead);
        leaderName.Value = LocalizationMgr.Format("UNION_leader", UIHelper.PlainName(alliance.leaderName));
        manifesto.Value = UIHelper.PlainName(alliance.manifesto);
    }

    void FillRow(SceneObject row, UnionInfo alliance)
    {
        UIHelper.SetAllianceFlag(row.Child("Main/AllianceIcon/" + LAllianceMgr.IconAllianceSymbol), alliance.flag);
        row.Get<Text>("Main/AllianceName").Value = LAllianceMgr.FullName(alliance);
        row.Get<Text>("Main/Power/Text").Value = PublicFunc.FormatNumber(alliance.power);
        row.Get<Text>("Main/Members/Text").Value = $"{alliance.num}/{alliance.maxNum}";
        row.Get<Text>("Main/Jion").Value = LAllianceMgr.JoinRule(alliance.needApply);
        row.Get<Text>("Main/Level/Text").Value = $"{LocalizationMgr.Get("MAIL_mail_level")} ≥ {Math.Max(1, alliance.limitLv)}";
        new BtnIconWidget(row.Child("Main/Language/Flag")).ShowLanguage(alliance.lang);
        row.OnClick(() => Open(alliance));
    }

    void Open(UnionInfo alliance)
    {
        ShowLeader(alliance);
        if (alliance.ID == LPlayer.I.UnionID)
        {
            PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
            return;
        }

        PopupManager.I.ShowPanel<UIAllianceInfoPop>(
            new UIAllianceInfoPopData { UnionInfoData = alliance, state = UIAllianceInfoPopEnum.Alliance, src = this });
    }
}
