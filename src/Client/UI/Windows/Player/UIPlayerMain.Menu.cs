namespace UI;

// The buttons and their badges.
public sealed partial class UIPlayerMain
{
    const string Menu = "Content/Content/Buttom/";

    /// <summary>The buttons that open only later, with their unlock rules.</summary>
    static readonly Dictionary<string, string> gates = new()
    {
        [Info + "Collect"] = "UnlockWorldBtn",
        [Menu + "RankBtn"] = "RankUnlockLevel",
        [Menu + "MailBtn"] = "UnlockMailBtn",
        [Menu + "FriendBtn"] = "OpenConnects",
        [Menu + "BagBtn"] = ShopMgr.UnlockKey,
    };

    static PopupManager Popups => PopupManager.I;

    static string? WhyNoLineUps => MetaConfig.UnlockTroopsBtn <= LevelGameData.I.CurrGameLevel
        ? null
        : LocalizationMgr.Format("DIZI_37", MetaConfig.UnlockTroopsBtn - 1);

    void WireButtons()
    {
        (string Path, Action Click)[] buttons =
        [
            ("Content/ReturnBtn", Hide),
            ("Content/SetBtn", ShowSettings),
            ("Content/ServiceButton", () => AIhelpService.Instance.ShowFAQs()),
            ("Content/ChangeHeroSkeletalBtn", () => ChangeLooks(ChangeAvatarAndFlagData.HeroTab)),
            (Right + "ID/Flag", () => ChangeLooks(ChangeAvatarAndFlagData.FlagTab)),
            (Right + "Energy/Add", BuyStamina),
            (Left + "Damage", ShowDetails),
            (Info + "SystemInfoBtn", ShowDetails),
            (Info + "RenameBtn", () => Popups.ShowPanel<UIPlayerReName>()),
            (Info + "Collect", UIFavoritesPanel.Show),
            (Menu + "RankBtn", () => Popups.ShowLayer<UIRanking>()),
            (Menu + "MailBtn", () => Popups.ShowLayer<UIMail>()),
            (Menu + "FriendBtn", () => Popups.ShowPanel<UIFriendList>()),
            (Menu + "ArmyBtn", ShowLineUps),
            (Menu + "SkinBtn", () => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEraSkin, 0)),
            (Menu + "BagBtn", () => ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false)),
        ];
        foreach (var (path, click) in buttons) sceneObject.Child(path).OnClick(click);
        foreach (var (path, key) in gates) Refusal.Set(sceneObject.Child(path), () => MenuOepnUtils.WhyClosed(key));
        Refusal.Set(sceneObject.Child(Menu + "ArmyBtn"), () => WhyNoLineUps);
        sceneObject.Child("Content/ServiceButton").Active = AIhelpService.Instance.IsOpen;

        sceneObject.Get<SelfHeadIconCompent>(Info + "Head/Head_q5").SelfIconWidget
            .AddListener(EventTriggerType.Click, (_, _) => ChangeLooks(ChangeAvatarAndFlagData.AvatarTab));
    }

    void ShowBadges()
    {
        int answers = AIhelpService.Instance.UnReadMessageCount;
        ShowBadge("Content/SetBtn", answers);
        ShowBadge("Content/ServiceButton", answers);
        ShowBadge(Menu + "MailBtn", LMail.I.GetMailRedPointNum());
        ShowBadge(Menu + "FriendBtn", LFriend.I.MyApplyList.Count);
        ShowBadge(Menu + "SkinBtn", ShopSkinMgr.I.GetSkinRedCount(), showCount: false);
    }

    void ShowBadge(string button, int count, bool showCount = true) =>
        new RedWidget(sceneObject.Child(button + "/Red")).SetData(count, showCount);

    static void ShowDetails() => Popups.ShowPanel<UIPlayerInfo_Q5>();

    static void ShowSettings()
    {
        Popups.ShowPanel<UISet>();
        BILog.UserClick("UIManager.ClickSetUpBtn", "UIManager", "SettingPanel", isModuleBI: false);
    }

    static void ChangeLooks(int tab)
    {
        if (LSwitchMgr.I.IsFunctionOpen(SwitchConfig.SHOW_UI_CHANGEAVATAR))
            Popups.ShowPanel<UIChangeAvatarAndFlag>(new ChangeAvatarAndFlagData { TabTag = tab });
        else
            FloatTips.FloatKey("DIZI_30");
    }

    /// <summary>Closes the profile for the line-ups, which open below all popups.</summary>
    void ShowLineUps()
    {
        Hide();
        WndMgr.Show<UICreateLineUp>();
    }

    static void BuyStamina() => PhysicalPowerMgr.Offer(MetaConfig.EnergyIteam);
}
