namespace UI;

// The buttons and their badges.
public sealed partial class UIPlayerMain
{
    const string Menu = "Content/Content/Buttom/";

    static PopupManager Popups => PopupManager.I;

    static string? LineUpLockReason => MetaConfig.UnlockTroopsBtn <= LevelGameData.I.CurrGameLevel
        ? null
        : LocalizationMgr.Format("DIZI_37", MetaConfig.UnlockTroopsBtn - 1);

    void BindButtons()
    {
        Bind("Content/ReturnBtn", Hide);
        Bind("Content/SetBtn", ShowSettings);
        Bind("Content/ServiceButton", AIhelpService.Instance.ShowFAQs);
        Bind("Content/ChangeHeroSkeletalBtn", () => OpenAppearance(ChangeAvatarAndFlagData.HeroTab));
        Bind(Right + "ID/Flag", () => OpenAppearance(ChangeAvatarAndFlagData.FlagTab));
        Bind(Right + "Energy/Add", BuyStamina);
        Bind(Left + "Damage", ShowDetails);
        Bind(Info + "SystemInfoBtn", ShowDetails);
        Bind(Info + "RenameBtn", () => Popups.ShowPanel<UIPlayerReName>());
        Bind(Info + "Collect", UIFavoritesPanel.Show, unless: () => MenuOepnUtils.GetLockReason("UnlockWorldBtn"));
        Bind(Menu + "RankBtn", () => Popups.ShowLayer<UIRanking>(), unless: () => MenuOepnUtils.GetLockReason("RankUnlockLevel"));
        Bind(Menu + "MailBtn", () => Popups.ShowLayer<UIMail>(), unless: () => MenuOepnUtils.GetLockReason("UnlockMailBtn"));
        Bind(Menu + "FriendBtn", () => Popups.ShowPanel<UIFriendList>(), unless: () => MenuOepnUtils.GetLockReason("OpenConnects"));
        Bind(Menu + "ArmyBtn", ShowLineUps, unless: () => LineUpLockReason);
        Bind(Menu + "SkinBtn", () => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEraSkin, 0));
        Bind(Menu + "BagBtn", ShowBag, unless: () => MenuOepnUtils.GetLockReason(ShopMgr.UnlockKey));
        sceneObject.Child("Content/ServiceButton").Active = AIhelpService.Instance.IsOpen;

        sceneObject.Get<SelfHeadIconCompent>(Info + "Head/Head_q5").SelfIconWidget
            .AddListener(EventTriggerType.Click, (_, _) => OpenAppearance(ChangeAvatarAndFlagData.AvatarTab));

        void Bind(string path, Action click, Func<Reason?>? unless = null) => sceneObject.Child(path).OnClick(click, unless);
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

    static void OpenAppearance(int tab)
    {
        if (LSwitchMgr.I.IsFunctionOpen(SwitchConfig.SHOW_UI_CHANGEAVATAR))
            Popups.ShowPanel<UIChangeAvatarAndFlag>(new ChangeAvatarAndFlagData { TabTag = tab });
        else
            FloatTips.FloatKey("DIZI_30");
    }

    /// <summary>Closes the profile before opening the line-ups, which appear below all popups.</summary>
    void ShowLineUps()
    {
        Hide();
        WndMgr.Show<UICreateLineUp>();
    }

    static void ShowBag() => ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false);

    static void BuyStamina() => PhysicalPowerMgr.OfferPurchase(MetaConfig.EnergyIteam);
}
