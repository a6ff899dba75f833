namespace UI;

// What the buttons of the home lead to.
public sealed partial class AllianceHome
{
    const string Menu = "BtnList/";

    /// <summary>While the whole menu is in sight, these stand for the entries of the same kind.</summary>
    static readonly (UIAllianceBtnListItemEnum Type, string Button)[] entriesInMenu =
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

    public void SetMenuActive(bool isOpen)
    {
        bool isBroad = Columns.IsBroad(rootObj);
        menuListPanel.Active = isOpen || isBroad;
        integrationList.Active = false;
        allianceBtnList.Active = !isOpen || isBroad;
        bottomButtons.Active = !isOpen || isBroad;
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
        rootObj.Child("btnMembers").OnClick(AllianceDoors.OpenMembers);

        rootObj.Child(Counters + "item/sp_di").OnClick(AllianceDoors.OpenMembers);
        rootObj.Child(Counters + "item2/sp_di").OnClick(AllianceShopMgr.I.OpenAllianceShop);
        rootObj.Child(Counters + "item3/sp_di").OnClick(() => AllianceDoors.OpenRanking(RankTypeUnionPower));

        rootObj.Child(Buttons + "InviteBtn").OnClick(
            AllianceDoors.Invite, unless: () => LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Invite));
        rootObj.Child(Buttons + "PermissionBtn").OnClick(() => PopupManager.I.ShowPanel<UIAlliancePermission>());
        rootObj.Child(Buttons + "MoveCityBtn").OnClick(MoveCity);

        BindEntries();
        BindHelp();
    }

    /// <summary>Binds what stands in the menu itself.</summary>
    void BindEntries()
    {
        menuRallies.Init(rootObj.Child(Menu + "Group1/WarBtn"), "menuList_rallyTroopTips", hide: false);
        foreach (var (type, button) in entriesInMenu) BindEntry(rootObj.Child(button), type);

        Bind("Group1/IntegrationBtn", () => integrationList.Active = true);
        Bind("Group2/RankBtn", AllianceDoors.OpenWarRanking, unless: () => MenuOepnUtils.WhyClosed("RankUnlockLevel"));
        Bind("Group2/BoardBtn", AllianceDoors.OpenBoard);
        Bind("Group2/RecruitBtn", AllianceDoors.Recruit, unless: () => AllianceDoors.ReasonAgainstRecruiting);
        Bind("Group2/ListBtn", () => PopupManager.I.ShowPanel<UIAllianceList_q5>());
        Bind("Group2/SettingBtn", AllianceDoors.OpenSettings);
        Bind("ShopBtn", AllianceShopMgr.I.OpenAllianceShop);
        Bind("ExitBtn", AllianceExit.Confirm);

        void Bind(string button, Action action, Func<Reason?>? unless = null) => rootObj.Child(Menu + button).OnClick(action, unless);
    }

    /// <summary>Binds the small sheet that "Help" opens.</summary>
    void BindHelp()
    {
        integrationList.Child("Black").OnClick(() => integrationList.Active = false);
        Bind("AssistanceBtn", () => PopupManager.I.ShowPanel<UIUnionHelpPanel>());
        Bind("MailBtn", AllianceDoors.WriteToAll, unless: () => AllianceDoors.ReasonAgainstWriting);

        // Beside what it opens, the sheet would go on covering other buttons.
        void Bind(string button, Action action, Func<Reason?>? unless = null) => integrationList.Child(button).OnClick(() =>
        {
            integrationList.Active = false;
            action();
        }, unless);
    }

    /// <summary>Lets a button lead where the entries of that kind do. <see cref="UIRallyTroopTips"/> does so for the rallies.</summary>
    static void BindEntry(SceneObject button, UIAllianceBtnListItemEnum type)
    {
        switch (type)
        {
            case UIAllianceBtnListItemEnum.Gift:
                button.OnClick(AllianceDoors.OpenGifts);
                break;

            case UIAllianceBtnListItemEnum.Territory:
                button.OnClick(AllianceDoors.OpenTerritory);
                break;

            case UIAllianceBtnListItemEnum.Tech:
                button.OnClick(AllianceDoors.OpenTech);
                break;

            case UIAllianceBtnListItemEnum.Mail:
                button.OnClick(AllianceDoors.WriteToAll, unless: () => AllianceDoors.ReasonAgainstWriting);
                break;
        }
    }
}
