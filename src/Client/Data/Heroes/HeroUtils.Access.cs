namespace Game.Utils;

// Where a hero can be had, and the way there.
public static partial class HeroUtils
{
    /// <summary>The tavern's name among the functions that open by and by.</summary>
    const string TavernKey = "City_Tavern";

    /// <summary>The text for a hero who can't be had anywhere.</summary>
    const string NowhereKey = "ChapterQuest_Text6";

    // Where a hero can be had, as the column Access names it.
    const int FromTavern = 1;
    const int FromCommander = 2;
    const int FromFirstGifts = 3;
    const int FromSignIn = 4;
    const int FromGifts = 5;
    const int FromChests = 6;
    const int FromNowhere = 7;

    public static string? WhyNoTavern => MenuOepnUtils.WhyClosed(TavernKey);

    /// <summary>False, and a toast that says what opens it, while the tavern is closed.</summary>
    /// <param name="showsNormal">Begins with the everyday heroes, not with the rare ones.</param>
    public static bool OpenTavern(bool showsNormal = false)
    {
        bool isOpen = MenuOepnUtils.CheckFuncOpenState(TavernKey, isShowFalseTips: true);
        if (isOpen)
            PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>(new UIHero_Upgrade_RecruitHeroData { showsNormal = showsNormal });
        return isOpen;
    }

    /// <summary>Why the player can't go and get the hero yet; null if he can.</summary>
    public static string? WhyOutOfReach(CR8Hero? heroCfg) => heroCfg?.Access switch
    {
        FromTavern => WhyNotAtTavern(heroCfg) ?? WhyNoTavern,
        FromNowhere => PrizeOfStage(heroCfg) ?? NowhereKey,
        _ => null,
    };

    /// <summary>Names the stage that soon brings the hero, since the tavern hasn't got him until then. Null if none does.</summary>
    public static string? WhyNotAtTavern(CR8Hero heroCfg) =>
        NameOf(TableSet.Current.StageThatBrings(heroCfg, LevelGameData.I.CurrGameLevel));

    /// <summary>Names the stage that brings the hero, however far it is. Null if none does, or if it is won.</summary>
    public static string? PrizeOfStage(CR8Hero hero) =>
        NameOf(TableSet.Current.StageThatBrings(hero, LevelGameData.I.CurrGameLevel, within: CH<CLevel>.RawList().Count));

    /// <summary>Opens the place where the hero can be had; false if it is closed or unknown.</summary>
    public static bool GetHero(CR8Hero heroCfg)
    {
        switch (heroCfg.Access)
        {
            case FromTavern: return OpenTavern();
            case FromCommander: return ActivityMgr.ShowOrSayClosed(ActivityID.Commander);
            case FromFirstGifts: return ShowShop(ShopTabEnum.IceBreak);
            case FromSignIn: return ActivityMgr.ShowOrSayClosed(ActivityID.SignIn, 1000101);
            case FromGifts: return ShowShop(ShopTabEnum.CommonGift);
            case FromChests: return ShowShop(ShopTabEnum.Treasure);
            case FromNowhere:
                FloatTips.FloatMsg(LocalizationMgr.GetUIString(NowhereKey));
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
