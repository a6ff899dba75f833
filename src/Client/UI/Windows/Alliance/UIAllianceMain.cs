namespace UI;

public sealed class UIAllianceMainData : PopupData
{
    /// <summary>The alliance to show; null for the player's own.</summary>
    public AllianceInfo? allianceInfo;

    /// <summary>Page to open. Has no effect, since the window has only one page.</summary>
    public int CurMenu;
}

/// <summary>An alliance's members by rank, and the holders of its positions. Officers manage their own alliance here.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat), typeof(UIRanking), typeof(UIAllianceList_q5))]
[Popup("Alliance/UIAllianceMenber")]
public sealed partial class UIAllianceMain : HistoricPopup
{
    /// <summary>In seconds. The server usually doesn't announce that members have come online or gone offline.</summary>
    const float PollInterval = 60;

    const string Card = "CentreOther/Animation/Cont1/";

    [PopupField("Root/Title/Member")] Text memberCount;
    [PopupField("Root/Buttons/InviteBtn")] SceneObject inviteButton;
    [PopupField("Root/Buttons/ApplicationBtn")] SceneObject requestsButton;
    [PopupField("Root/Buttons/ApplicationBtn/red/Text")] Text applicationCount;
    [PopupField("Root/MailBtn")] SceneObject mailButton;
    [PopupField("Root/Right/Grid")] SceneObject menu;
    [PopupField(Card + "TitlPanel/Top")] AllianceInfoWidget card;
    [PopupField(Card + "Left/ButtomBG/LanguageTitle")] Text language;
    [PopupField(Card + "Left/ButtomBG/TypeTitle")] Text joinRule;
    [PopupField("")] UIAllianceMainPop parts;

    UIAllianceMainMenu members = null!;

    public override bool PopBackEnabled => true;

    /// <summary>Null while the player's own alliance is shown.</summary>
    AllianceInfo? Other
    {
        get
        {
            var requested = (Data as UIAllianceMainData)?.allianceInfo;
            return requested?.Id == LPlayer.I.UnionID ? null : requested;
        }
    }

    AllianceInfo Shown => Other ?? LAllianceMain.I.Own;

    protected override void OnLoad()
    {
        members = new(parts.SRectMembers, OnTapped);
        inviteButton.OnClick(Invite, unless: () => LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Invite));
        requestsButton.OnClick(ShowRequests, unless: () => RequestsRefusal);
        sceneObject.Child("Root/Buttons/LimitsBtn").OnClick(() => PopupManager.I.ShowPanel<UIAlliancePermission>());
        mailButton.OnClick(AllianceNavigation.WriteToAll, unless: () => AllianceNavigation.ReasonNotToWrite);
        BindMenu();
    }

    protected override void OnShown()
    {
        foreach (var ownTool in (SceneObject[])[inviteButton, requestsButton, mailButton, menu])
            ownTool.Active = Other == null;
        members.Show(Other);
        ShowAll();
        if (Other != null) return;

        RequestOwnAlliance();
        Every(PollInterval, () =>
        {
            // An update would close the menu beside a portrait.
            if (!PopupManager.I.IsOnTop<UIAllianceOperationPop>()) RequestOwnAlliance();
        });
    }

    static void RequestOwnAlliance() => LAllianceMgr.I.UnionReq(LPlayer.I.UnionID);

    protected override void OnHidden()
    {
        members.SavePosition();
        EventMgr.FireEvent(TEventType.OnCloseAllianceMainUI);
    }

    [PopupEvent(TEventType.AllianceInfoChange)]
    [PopupEvent(TEventType.AllianceMemberRemove)]
    [PopupEvent(TEventType.AllianceAgree)]
    void OnMembersChanged()
    {
        if (Other != null) return;

        members.Refresh();
        ShowAll();
    }

    [PopupEvent(TEventType.AllianceExiting)]
    void OnAllianceLeft()
    {
        MainTabs.ReturnToBattleTab();
        Close();
    }

    void ShowAll()
    {
        card.SetData(Shown);
        language.Value = LocalizationMgr.Format("UNION_lang", LAllianceMgr.I.GetUnionLang(Shown.Lang));
        joinRule.Value = LAllianceMgr.JoinRule(Shown.NeedApply);
        memberCount.Value = $"{Shown.Num}/{Shown.MaxNum}";
        menu.Get<Text>("Icon5/Text").Value = LocalizationMgr.Get(AllianceExit.Texts.Name);
        ShowRequestCount();
        ShowLeader();
        ShowPositions();
    }

    void ShowRequestCount()
    {
        int requests = Other == null ? LAllianceMgr.I.RequestCount : 0;
        applicationCount.SceneObject.Parent!.Active = requests > 0;
        applicationCount.Value = $"{requests}";
    }

    void ShowLeader()
    {
        parts.Master.Show(Shown.LeaderHead);
        var leader = Shown.Find(Shown.LeaderId);
        parts.Master.Btn.OnClick(
            () => OnTapped(leader!, parts.Master.Btn), isAllowed: leader != null && leader.PlayerId != LPlayer.I.PlayerID);
    }

    void ShowPositions()
    {
        bool canAppoint = Other == null && LAllianceMgr.I.IsUnionLeader();
        var positions = CH<CUnionPosition>.RawList();
        UIHelper.FillList(parts.SRectNobility.Content.SceneObject, positions, (seat, position) =>
        {
            seat.Get<UIOfficialItem>("").Show(position, Shown.Officials.GetValueOrDefault(position.Id)?.identity);
            seat.Child("Ring/Free/Plus").Active = canAppoint;
            seat.Child("Ring/Free/Nobody").Active = !canAppoint;
            seat.Child("Ring").OnClick(() => Open(position));
        });
    }

    void Open(CUnionPosition position)
    {
        LAllianceMgr.I.mOfficialRank = position.Id;
        PopupManager.I.ShowPanel<UIOfficiaListPop>(new UIOfficiaListData { allianceInfo = Other });
    }

    void Invite()
    {
        Close();
        PopupManager.I.ShowPanel<UIAllianceInvite>();
    }

    static string? RequestsRefusal => LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.UpdateJoinApply);

    static void ShowRequests() => PopupManager.I.ShowPanel<UIAllianceReview>();
}
