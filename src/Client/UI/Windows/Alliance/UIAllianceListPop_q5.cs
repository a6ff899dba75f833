namespace UI;

public enum UIAllianceListPopStatus_q5 { View = 1, Invite }

public sealed class UIAllianceListPopArgs_q5 : PopupData
{
    public UIAllianceListPopStatus_q5 status;
}

/// <summary>Lets a member browse other alliances, or find players for their own.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIAllianceMain))]
[CloseOn(TEventType.AllianceJoining, TEventType.AllianceExiting)]
[Popup("Alliance/Ui5018AllianceList_q5")]
public sealed class UIAllianceListPop_q5 : HistoricPopup
{
    const string Board = "CentreOther/Animation";

    static readonly Subject alliances = new()
    {
        Title = () => LocalizationMgr.Get("UNION_setting_alliance_list_cap"),
        Hint = "UNION_tap_to_input_serarch_alliance",
        NotFound = "UNION_not_find_union",
        Nobody = "UNION_no_union",
        IsPossibleName = UIInputUtils.IsPossibleAllianceName,
        Search = name => LAllianceRecommend.I.Search(name),
    };

    static readonly Subject players = new()
    {
        Title = () => LocalizationMgr.Get("UNION_setting_invitation").ToUpperInvariant(),
        Hint = "UNION_tap_to_input_serarch_player",
        NotFound = "UNION_cant_find_search_player",
        Nobody = "UNION_no_player_can_be_invited",
        IsPossibleName = _ => true,
        Search = name => LAllianceInvited.I.Search(name),
    };

    [PopupField(Board)] AllianceSearchRow search;
    [PopupField(Board + "/Input/Txt")] Text inputHint;
    [PopupField(Board + "/Title")] Text title;
    [PopupField(Board + "/Content1/Canvas/ScrollView")] ScrollViewPro list;
    [PopupField(Board + "/Content2")] SceneObject emptyPage;
    [PopupField(Board + "/Content2/Describe")] Text emptyHint;

    public override bool PopBackEnabled => true;

    Subject CurrentSubject => Data is UIAllianceListPopArgs_q5 { status: UIAllianceListPopStatus_q5.Invite } ? players : alliances;

    protected override void OnLoad()
    {
        search.IsPossibleName = name => CurrentSubject.IsPossibleName(name);
        search.Searched = name => CurrentSubject.Search(name);
    }

    protected override void OnShown()
    {
        title.Value = CurrentSubject.Title();
        inputHint.Value = LocalizationMgr.Get(CurrentSubject.Hint);
        search.IsShown = true;
        search.Begin();
        CurrentSubject.Search("");
    }

    [PopupEvent(TEventType.AllianceRecommendUnionList)]
    [PopupEvent(TEventType.AllianceQueryList)]
    void ShowAlliances(UnionInfoEx found)
    {
        if (CurrentSubject != alliances) return;

        ShowCount(found.List.Count, isSearch: found.type == UnionInfoType.Search);
        list.SetRows(found.List, FillAlliance);
    }

    [PopupEvent(TEventType.AllianceInviteRecommendPlayer)]
    [PopupEvent(TEventType.AllianceInviteQueryPlayer)]
    void ShowPlayers(bool isDone, List<PlayerBasicExtend> found)
    {
        if (CurrentSubject != players) return;

        ShowCount(found.Count, isSearch: search.Query != "");
        list.SetRows(found, FillPlayer);
    }

    /// <summary>Shows a message if nothing was found. The search field is hidden if the list is empty even without a search.</summary>
    void ShowCount(int count, bool isSearch)
    {
        emptyPage.Active = count == 0;
        emptyHint.Value = LocalizationMgr.Get(isSearch ? CurrentSubject.NotFound : CurrentSubject.Nobody);
        search.IsShown = isSearch || count > 0;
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

            // The alliance's own window is usually open below, and opening it again would mean closing it twice.
            if (!PopupManager.I.IsOnTop<UIAllianceMain>()) PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
            return;
        }

        PopupManager.I.ShowPanel<UIAllianceInfoPop>(
            new UIAllianceInfoPopData { UnionInfoData = alliance, state = UIAllianceInfoPopEnum.View, src = this });
    }

    /// <summary>What the window lists and how to search it. All texts except the title are localization keys.</summary>
    sealed class Subject
    {
        public required Func<string> Title { get; init; }
        public required string Hint { get; init; }
        public required string NotFound { get; init; }
        public required string Nobody { get; init; }
        public required Func<string, bool> IsPossibleName { get; init; }

        /// <summary>Searches by name. An empty name returns the server's recommendations.</summary>
        public required Action<string> Search { get; init; }
    }
}
