namespace UI;

// What the buttons of the home lead to.
public sealed partial class AllianceHome
{
    const int MemberPage = 1;

    /// <summary>The lowest rank that may call for members.</summary>
    const int RecruitingClass = 4;

    const string Menu = "BtnList/";

    /// <summary>While the whole menu is in sight, these stand for the entries of the same kind.</summary>
    static readonly (UIAllianceBtnListItemEnum Type, string Button)[] countedInMenu =
    [
        (UIAllianceBtnListItemEnum.Gift, Menu + "Group1/RewardBtn"),
        (UIAllianceBtnListItemEnum.Territory, Menu + "Group1/TerritoryBtn"),
        (UIAllianceBtnListItemEnum.Tech, Menu + "TechBtn"),
    ];

    [PopupField("BtnList")] SceneObject menuListPanel;
    [PopupField("IntegrationList")] SceneObject integrationList;
    [PopupField(Menu + "ExitBtn/UniformText/txt1")] Text exitAllianceTxt;

    /// <summary>Hears whether the menu has taken the place of the alliance's talk. In a wide screen both have room.</summary>
    public Action<bool>? MenuToggled { get; set; }

    /// <summary>How many march together, on the entry that leads there and on its like in the menu.</summary>
    readonly UIRallyTroopTips rallies = new(), menuRallies = new();

    static CUnionClass? OwnClass => LAllianceMgr.I.GetMemberClass(LPlayer.I.PlayerID);

    public static string? ReasonAgainstWriting => OwnClass is { Mailtimes: > 0 } ? null : "ERRCODE_unionmailnotpermit";

    static string? ReasonAgainstRecruiting
    {
        get
        {
            if (LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Recruit) is { } reason) return reason;
            if (OwnClass is not { Class: >= RecruitingClass }) return "ERRCODE_unionopenrecruitnotpermit";

            return LAllianceMgr.I.ReasonAgainstGuests;
        }
    }

    static PopupManager Popups => PopupManager.I;

    public void SetMenuActive(bool isOpen)
    {
        bool isBroad = Columns.IsBroad(rootObj);
        menuListPanel.Active = isOpen || isBroad;
        integrationList.Active = false;
        info.Child("AllianceBtnPanel").Active = !isOpen || isBroad;
        info.Child("Buttom").Active = !isOpen || isBroad;
        if (isOpen && !isBroad) allianceSettingInfo.SetRootVisible(false);
        MenuToggled?.Invoke(isOpen && !Screen.IsWide);
        PlaceTalk();
    }

    /// <summary>
    /// Closes the sheet that "Help" opens, the menu in the talk's place, or the announcement in that of the buttons. False when there is
    /// none.
    /// </summary>
    public bool CloseTopmost()
    {
        bool hasHelp = integrationList.IsActiveInScene;
        bool hasMenu = menuListPanel.IsActiveInScene && !Screen.IsWide;
        bool hasNotice = allianceSettingInfo.rootObj.IsActiveInScene && !Columns.IsBroad(rootObj);

        if (hasHelp)
            integrationList.Active = false;
        else if (hasMenu)
            SetMenuActive(false);
        else if (hasNotice)
            ShowNotice(false);
        return hasHelp || hasMenu || hasNotice;
    }

    public void OnBtnListItemClick(UIAllianceBtnListItemEnum type)
    {
        switch (type)
        {
            case UIAllianceBtnListItemEnum.War: OpenRallies(); break;
            case UIAllianceBtnListItemEnum.Gift: Popups.ShowLayer<UIAllianceGift>(); break;
            case UIAllianceBtnListItemEnum.Territory: OpenTerritory(); break;
            case UIAllianceBtnListItemEnum.Tech: OpenTech(); break;
            case UIAllianceBtnListItemEnum.Mail: WriteToAll(); break;
        }
    }

    public static void OpenSettings() =>
        Popups.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Modify });

    void BindMenu()
    {
        rootObj.Child("bg/Top/ListBtn/Btn").OnClick(() => SetMenuActive(!menuListPanel.Active));
        rootObj.Child("btnSetting").OnClick(
            () => WndMgr.Show<UIChatModerationSetting>(),
            unless: () => LChatRoomMgr.IsManagerOfRoom() ? null : "SOCIAL_high_rank_manage_tip");
        rootObj.Child("btnMembers").OnClick(OpenMembers);

        rootObj.Child(Counters + "item/sp_di").OnClick(OpenMembers);
        rootObj.Child(Counters + "item2/sp_di").OnClick(AllianceShopMgr.I.OpenAllianceShop);
        rootObj.Child(Counters + "item3/sp_di").OnClick(() => OpenRanking(RankTypeUnionPower));

        rootObj.Child(Buttons + "InviteBtn").OnClick(
            Invite, unless: () => LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Invite));
        rootObj.Child(Buttons + "PermissionBtn").OnClick(() => Popups.ShowPanel<UIAlliancePermission>());
        rootObj.Child(Buttons + "MoveCityBtn").OnClick(MoveCity);

        BindEntries();
        BindHelp();
    }

    /// <summary>Binds what stands in the menu itself.</summary>
    void BindEntries()
    {
        menuRallies.Init(rootObj.Child(Menu + "Group1/WarBtn"), "menuList_rallyTroopTips", hide: false);
        Bind("Group1/RewardBtn", () => Popups.ShowLayer<UIAllianceGift>());
        Bind("Group1/TerritoryBtn", OpenTerritory);
        Bind("Group1/IntegrationBtn", () => integrationList.Active = true);
        Bind("Group2/RankBtn", OpenWarRanking, unless: () => MenuOepnUtils.WhyClosed("RankUnlockLevel"));
        Bind("Group2/BoardBtn", OpenBoard);
        Bind("Group2/RecruitBtn", Recruit, unless: () => ReasonAgainstRecruiting);
        Bind("Group2/ListBtn", () => Popups.ShowPanel<UIAllianceList_q5>());
        Bind("Group2/SettingBtn", OpenSettings);
        Bind("TechBtn", OpenTech);
        Bind("ShopBtn", AllianceShopMgr.I.OpenAllianceShop);
        Bind("ExitBtn", UIAllianceMain.ConfirmLeaving);

        void Bind(string button, Action action, Func<Reason?>? unless = null) => rootObj.Child(Menu + button).OnClick(action, unless);
    }

    /// <summary>Binds the small sheet that "Help" opens.</summary>
    void BindHelp()
    {
        integrationList.Child("Black").OnClick(() => integrationList.Active = false);
        Bind("AssistanceBtn", () => Popups.ShowPanel<UIUnionHelpPanel>());
        Bind("MailBtn", WriteToAll, unless: () => ReasonAgainstWriting);

        // Beside what it opens, the sheet would go on covering other buttons.
        void Bind(string button, Action action, Func<Reason?>? unless = null) => integrationList.Child(button).OnClick(() =>
        {
            integrationList.Active = false;
            action();
        }, unless);
    }

    public static void OpenMembers() => Popups.ShowPanel<UIAllianceMain>(new UIAllianceMainData { CurMenu = MemberPage });

    /// <summary>Closes the members first, since the rallies would open below them.</summary>
    public static void OpenRallies()
    {
        Popups.ClosePopup<UIAllianceMain>();
        Popups.ShowLayer<UIRallyList>();
    }

    static void OpenTerritory()
    {
        LAllianceAltar.I.OnceRedPoint = false;
        Popups.ShowPanel<UIAllianceWarTerritoryList>();
    }

    static void OpenTech() => Popups.ShowLayer<UIAllianceShopTech>(new UIAllianceShopTechData { type = UnionShopTechType.Tech });

    static void OpenRanking(RankType type) => Popups.ShowLayer<UIRanking>(
        new UIRankingData { rankType = type, rankTypeId = LPlayer.I.UnionID, allianceFlag = true });

    static void OpenWarRanking()
    {
        RankNewMgr.I.ReqRankList(RankTypeUnionWarPoint, 0, LPlayer.I.UnionID);
        OpenRanking(RankTypeUnionWarPoint);
    }

    static void OpenBoard()
    {
        if (LPlayer.I.IsPlayerInUnion())
            Popups.ShowPanel<UIAllianceMessageBoard>(new UIAllianceMessageBoardData { unionId = LPlayer.I.UnionID });
        else
            FloatTips.FloatKey("UNION_not_joined_union");
    }

    public static void WriteToAll() => Popups.ShowPanel<UIWriteUnionMail>(new UIWriteUnionMailData());

    static void Invite()
    {
        Popups.ClosePopup<UIAllianceMain>();
        Popups.ShowPanel<UIAllianceInvite>();
    }

    /// <summary>Calls for members in the world's talk, for diamonds.</summary>
    internal static void Recruit()
    {
        if (MessageMgr.Owes(typeof(UnionRecruitAck))) return;

        int cost = MetaConfig.UnionOpenRecruitGems;
        if (!PlayerAssetsMgr.I.HasDiamonds(cost))
        {
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, cost);
            return;
        }

        if (!UIChatHelper.MayCallForMembersOrSayWhy() || !OwnName.IsChosenOrAsk(Recruit)) return;

        string price = ColorText.OfPrice(cost);
        UIMsgBox.Ask(
            LocalizationMgr.Get("Union_Recruit_Btn_Cap"), LocalizationMgr.Format("Union_Recruit_PayCheck", price),
            LAllianceMgr.I.ReqUnionRecruit);
    }
}
