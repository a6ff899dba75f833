namespace UI;

public enum UIAllianceListPopStatus_q5 { View = 1, Invite }

public sealed class UIAllianceListPopArgs_q5 : PopupData
{
    public UIAllianceListPopStatus_q5 status;
}

/// <summary>Lets a member look at other alliances, or find players for his own.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIAllianceMain))]
[ClosesAt(TEventType.AllianceJoining, TEventType.AllianceExiting)]
[Popup("Alliance/Ui5018AllianceList_q5")]
public sealed class UIAllianceListPop_q5 : HistoricPopup
{
    const string Board = "CentreOther/Animation/";

    [PopupField(Board + "Title")] Text title;
    [PopupField(Board + "Content1/Canvas/ScrollView")] ScrollViewPro list;
    [PopupField(Board + "Content2")] SceneObject emptyPage;
    [PopupField(Board + "Content2/Describe")] Text emptyTip;
    [PopupField(Board + "Input")] SkelninputField input;
    [PopupField(Board + "Input/Txt")] Text inputHint;
    [PopupField(Board + "BtnSearch")] SceneObject searchButton;

    string searchKey = "";

    public override bool PopBackEnabled => true;

    bool IsInviting => Data is UIAllianceListPopArgs_q5 { status: UIAllianceListPopStatus_q5.Invite };

    protected override void OnLoad()
    {
        input.Ended = OnEdited;
        input.Entered = () =>
        {
            OnEdited(input.Value);
            Search();
        };
        searchButton.OnClick(Search);
    }

    protected override void OnShown()
    {
        title.Value = IsInviting
            ? LocalizationMgr.Get("UNION_setting_invitation").ToUpperInvariant()
            : LocalizationMgr.Get("UNION_setting_alliance_list_cap");
        inputHint.Value = LocalizationMgr.Get(IsInviting ? "UNION_tap_to_input_serarch_player" : "UNION_tap_to_input_serarch_alliance");
        searchKey = "";
        input.Value = "";
        LetSearch(true);
        input.Focus();
        Search();
    }

    [PopupEvent(TEventType.AllianceRecommendUnionList)]
    [PopupEvent(TEventType.AllianceQueryList)]
    void ShowAlliances(UnionInfoEx found)
    {
        if (IsInviting) return;

        ShowCount(found.List.Count, found.type == UnionInfoType.Search, "UNION_not_find_union", "UNION_no_union");
        list.SetRows(found.List, FillAlliance);
    }

    [PopupEvent(TEventType.AllianceInviteRecommendPlayer)]
    [PopupEvent(TEventType.AllianceInviteQueryPlayer)]
    void ShowPlayers(bool isDone, List<PlayerBasicExtend> found)
    {
        if (!IsInviting) return;

        ShowCount(found.Count, searchKey != "", "UNION_cant_find_search_player", "UNION_no_player_can_be_invited");
        list.SetRows(found, FillPlayer);
    }

    /// <summary>Says when nobody was found. Where there is nobody at all, there is nothing to search either.</summary>
    void ShowCount(int count, bool isSearch, string notFoundKey, string nobodyKey)
    {
        emptyPage.Active = count == 0;
        emptyTip.Value = LocalizationMgr.Get(isSearch ? notFoundKey : nobodyKey);
        LetSearch(isSearch || count > 0);
    }

    void LetSearch(bool canSearch)
    {
        input.SceneObject.Active = canSearch;
        searchButton.Active = canSearch;
    }

    void FillAlliance(SceneObject row, UnionInfo alliance)
    {
        var flag = row.Child("Main/AllianceIcon/" + LAllianceMgr.IconAllianceSymbol);
        flag.Active = true;
        row.Child("Main/AllianceIcon/" + LAllianceMgr.HeadName).Active = false;

        UIHelper.SetAllianceFlag(flag, alliance.flag);
        row.Get<Text>("Main/AllianceName").Value = LAllianceMgr.FullName(alliance);
        row.Get<Text>("Main/Grid/Jion").Value = LocalizationMgr.Format("UNION_member_num", alliance.num, alliance.maxNum);
        row.Get<Text>("Main/Grid/Jion/Members").Value = LocalizationMgr.Format("UNION_power", PublicFunc.FormatNumber(alliance.power));
        row.Get<Text>("Main/LangTxt").Value = LAllianceMgr.I.GetUnionLang(alliance.lang);
        row.OnClick(() => Open(alliance));
    }

    static void FillPlayer(SceneObject row, PlayerBasicExtend player)
    {
        var head = row.Child("Main/AllianceIcon/" + LAllianceMgr.HeadName);
        head.Active = true;
        row.Child("Main/AllianceIcon/" + LAllianceMgr.IconAllianceSymbol).Active = false;

        new PlayerIconWidget(head).InitData(player.unifyInfo.head);
        row.Get<Text>("Main/AllianceName").Value = UIHelper.PlainName(player.unifyInfo.head?.name);
        row.Get<Text>("Main/Grid/Jion").Value = LocalizationMgr.Format("UNION_power", player.Power);
        row.Get<Text>("Main/Grid/Jion/Members").Value = "";
        row.Get<Text>("Main/LangTxt").Value = "";
        row.OnClick(() => UIOtherPlayerData.Open(player.unifyInfo.ID, overPanels: true));
    }

    void Open(UnionInfo alliance)
    {
        if (alliance.ID == LPlayer.I.UnionID)
        {
            Close();

            // The alliance's own page usually lies beneath, and would have to be closed twice.
            if (!PopupManager.I.IsOnTop<UIAllianceMain>()) PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
            return;
        }

        PopupManager.I.ShowPanel<UIAllianceInfoPop>(
            new UIAllianceInfoPopData { UnionInfoData = alliance, state = UIAllianceInfoPopEnum.View, src = this });
    }

    /// <summary>Takes over what the player has typed, unless no alliance can be called so.</summary>
    void OnEdited(string text)
    {
        if (IsInviting || UIInputUtils.CouldNameAlliance(text))
            searchKey = text;
        else
            input.Value = searchKey;
    }

    void Search()
    {
        bool wantsAny = searchKey == "";
        if (IsInviting && wantsAny)
            LAllianceInvited.I.UnionInviteRecommendPlayerReq();
        else if (IsInviting)
            LAllianceInvited.I.QueryPlayerInviteJoinUnionReq(searchKey);
        else if (wantsAny)
            LAllianceRecommend.I.RecommendUnionReq();
        else
            LAllianceRecommend.I.UnionQueryByNameReq(searchKey);
    }
}
