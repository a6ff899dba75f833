namespace Game.Utils;

// Where the player can get a hero, and how to get there.
public static partial class HeroUtils
{
    /// <summary>Key of the tavern in the unlock table.</summary>
    const string TavernKey = "City_Tavern";

    /// <summary>Text key for heroes that the player can't get anywhere.</summary>
    const string UnobtainableKey = "ChapterQuest_Text6";

    // Values of the column Access, which says where the player can get a hero. The table only contains the first and the last.
    const int FromTavern = 1;
    const int FromCommander = 2;
    const int FromFirstGifts = 3;
    const int FromSignIn = 4;
    const int FromGifts = 5;
    const int FromChests = 6;
    const int Unobtainable = 7;

    public static string? TavernLockReason => MenuOepnUtils.GetLockReason(TavernKey);

    /// <summary>Returns false if the tavern is closed. A toast then says what opens it.</summary>
    /// <param name="showsNormal">Whether to start with the common heroes instead of the rare ones.</param>
    public static bool OpenTavern(bool showsNormal = false)
    {
        bool isOpen = MenuOepnUtils.CheckFuncOpenState(TavernKey, isShowFalseTips: true);
        if (isOpen)
            PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>(new UIHero_Upgrade_RecruitHeroData { showsNormal = showsNormal });
        return isOpen;
    }

    /// <summary>The reason why the player can't get the hero yet; null if none is known.</summary>
    public static string? GetAccessRefusal(CR8Hero? heroCfg) => heroCfg?.Access switch
    {
        FromTavern => GetTavernRefusal(heroCfg) ?? TavernLockReason,
        Unobtainable => GetStageRewardText(heroCfg) ?? UnobtainableKey,
        _ => null,
    };

    /// <summary>Names the stage that will soon give the player the hero. Null if there is none.</summary>
    public static string? GetTavernRefusal(CR8Hero heroCfg) =>
        NameOf(TableSet.Current.FindJoinStage(heroCfg, LevelGameData.I.CurrGameLevel));

    /// <summary>
    /// Names the stage that gives the player the hero, however far away it is. Null if there is none, or if it has been won.
    /// </summary>
    public static string? GetStageRewardText(CR8Hero hero) =>
        NameOf(TableSet.Current.FindJoinStage(hero, LevelGameData.I.CurrGameLevel, within: CH<CLevel>.RawList().Count));

    /// <summary>
    /// Opens the place where the player can get the hero. Returns false if the tavern or the event is closed, or if the place is unknown.
    /// </summary>
    public static bool GetHero(CR8Hero heroCfg)
    {
        switch (heroCfg.Access)
        {
            case FromTavern: return OpenTavern();
            case FromCommander: return ActivityMgr.ShowFirstOpen(ActivityID.Commander);
            case FromFirstGifts: return ShowShop(ShopTabEnum.IceBreak);
            case FromSignIn: return ActivityMgr.ShowFirstOpen(ActivityID.SignIn, 1000101);
            case FromGifts: return ShowShop(ShopTabEnum.CommonGift);
            case FromChests: return ShowShop(ShopTabEnum.Treasure);
            case Unobtainable:
                FloatTips.FloatMsg(LocalizationMgr.GetUIString(UnobtainableKey));
                return true;
            default:
                D.Error("主要获取途径尚未实现{0}", heroCfg.Access);
                PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>();
                return false;
        }
    }

    static string? NameOf(CLevel? stage) => stage == null ? null : LocalizationMgr.Format("Chapter_prize_of_stage", stage.Id);

    static bool ShowShop(ShopTabEnum tab)
    {
        TaskUtils.JumpShop(tab, isScrollEnd: false);
        return true;
    }
}
