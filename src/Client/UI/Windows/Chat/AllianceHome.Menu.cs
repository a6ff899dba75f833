namespace UI;

// Actions of the home's buttons.
public sealed partial class AllianceHome
{
    const string Menu = "BtnList/";

    /// <summary>Menu buttons that do the same as the entries of these types.</summary>
    static readonly (UIAllianceBtnListItemEnum Type, string Button)[] menuEntries =
    [
        (UIAllianceBtnListItemEnum.Gift, Menu + "Group1/RewardBtn"),
        (UIAllianceBtnListItemEnum.Territory, Menu + "Group1/TerritoryBtn"),
        (UIAllianceBtnListItemEnum.Tech, Menu + "TechBtn"),
    ];

    [PopupField("BtnList")] SceneObject menuListPanel;
    [PopupField("IntegrationList")] SceneObject integrationList;
    [PopupField(Menu + "ExitBtn/UniformText/txt1")] Text exitAllianceTxt;

    /// <summary>
    /// Called with whether the menu now replaces the alliance chat. A wide screen has room for both, so it is always false there.
    /// </summary>
    public Action<bool>? MenuToggled { get; set; }

    /// <summary>The rallies' button among the entries, and the one in the menu.</summary>
    readonly UIRallyTroopTips rallies = new(), menuRallies = new();

    public void SetMenuActive(bool isOpen)
    {
        bool isBroad = Columns.IsBroad(rootObj);
        menuListPanel.Active = isOpen || isBroad;
        integrationList.Active = false;
        allianceBtnList.Active = !isOpen || isBroad;
        bottomButtons.Active = !isOpen || isBroad;
        if (isOpen && !isBroad) allianceSettingInfo.SetRootVisible(false);
        MenuToggled?.Invoke(isOpen && !Screen.IsWide);
        PositionChat();
    }

    /// <summary>
    /// Closes the topmost open part: the "Help" panel, the menu or the announcement. Returns false if there is nothing to close. A wide
    /// screen keeps the menu open, and a broad page also the announcement.
    /// </summary>
    public bool CloseTopmost()
    {
        if (integrationList.IsActiveInScene)
            integrationList.Active = false;
        else if (menuListPanel.IsActiveInScene && !Screen.IsWide)
            SetMenuActive(false);
        else if (allianceSettingInfo.rootObj.IsActiveInScene && !Columns.IsBroad(rootObj))
            ShowNotice(false);
        else
            return false;

        return true;
    }

    void BindMenu()
    {
        rootObj.Child("bg/Top/ListBtn/Btn").OnClick(() => SetMenuActive(!menuListPanel.Active));
        rootObj.Child("btnSetting").OnClick(
            () => WndMgr.Show<UIChatModerationSetting>(),
            unless: () => LChatRoomMgr.IsManagerOfRoom() ? null : "SOCIAL_high_rank_manage_tip");
        rootObj.Child("btnMembers").OnClick(AllianceNavigation.OpenMembers);

        rootObj.Child(Counters + "item/sp_di").OnClick(AllianceNavigation.OpenMembers);
        rootObj.Child(Counters + "item2/sp_di").OnClick(AllianceShopMgr.I.OpenAllianceShop);
        rootObj.Child(Counters + "item3/sp_di").OnClick(() => AllianceNavigation.OpenRanking(RankTypeUnionPower));

        rootObj.Child(Buttons + "InviteBtn").OnClick(
            AllianceNavigation.Invite, unless: () => LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Invite));
        rootObj.Child(Buttons + "PermissionBtn").OnClick(() => PopupManager.I.ShowPanel<UIAlliancePermission>());
        rootObj.Child(Buttons + "MoveCityBtn").OnClick(MoveCity);

        BindEntries();
        BindHelp();
    }

    /// <summary>Wires up the menu's own buttons.</summary>
    void BindEntries()
    {
        menuRallies.Init(rootObj.Child(Menu + "Group1/WarBtn"), "menuList_rallyTroopTips", hide: false);
        foreach (var (type, button) in menuEntries) BindEntry(rootObj.Child(button), type);

        Bind("Group1/IntegrationBtn", () => integrationList.Active = true);
        Bind("Group2/RankBtn", AllianceNavigation.OpenWarRanking, unless: () => MenuOepnUtils.GetLockReason("RankUnlockLevel"));
        Bind("Group2/BoardBtn", AllianceNavigation.OpenBoard);
        Bind("Group2/RecruitBtn", AllianceNavigation.Recruit, unless: () => AllianceNavigation.ReasonNotToRecruit);
        Bind("Group2/ListBtn", () => PopupManager.I.ShowPanel<UIAllianceList_q5>());
        Bind("Group2/SettingBtn", AllianceNavigation.OpenSettings);
        Bind("ShopBtn", AllianceShopMgr.I.OpenAllianceShop);
        Bind("ExitBtn", AllianceExit.Confirm);

        void Bind(string button, Action action, Func<Reason?>? unless = null) => rootObj.Child(Menu + button).OnClick(action, unless);
    }

    /// <summary>Wires up the small panel opened by "Help".</summary>
    void BindHelp()
    {
        integrationList.Child("Black").OnClick(() => integrationList.Active = false);
        Bind("AssistanceBtn", () => PopupManager.I.ShowPanel<UIUnionHelpPanel>());
        Bind("MailBtn", AllianceNavigation.WriteToAll, unless: () => AllianceNavigation.ReasonNotToWrite);

        // Close the panel, which would otherwise keep covering buttons beside the window that it opened.
        void Bind(string button, Action action, Func<Reason?>? unless = null) => integrationList.Child(button).OnClick(() =>
        {
            integrationList.Active = false;
            action();
        }, unless);
    }

    /// <summary>Gives a button the action of the entries of that type. For rallies, <see cref="UIRallyTroopTips"/> does this.</summary>
    static void BindEntry(SceneObject button, UIAllianceBtnListItemEnum type)
    {
        switch (type)
        {
            case UIAllianceBtnListItemEnum.Gift:
                button.OnClick(AllianceNavigation.OpenGifts);
                break;

            case UIAllianceBtnListItemEnum.Territory:
                button.OnClick(AllianceNavigation.OpenTerritory);
                break;

            case UIAllianceBtnListItemEnum.Tech:
                button.OnClick(AllianceNavigation.OpenTech);
                break;

            case UIAllianceBtnListItemEnum.Mail:
                button.OnClick(AllianceNavigation.WriteToAll, unless: () => AllianceNavigation.ReasonNotToWrite);
                break;
        }
    }
}
