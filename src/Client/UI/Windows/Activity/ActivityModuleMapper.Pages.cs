using static Logic.ActivityType;

namespace Logic;

public static partial class ActivityModuleMapper
{
    /// <summary>Classes of the pages and banners by module id.</summary>
    static readonly Dictionary<int, Page> pages = new()
    {
        [PageOf(PassLevel)] = Of(root => new UIActivityPassLevelRank(root)),
        [BannerOf(PassLevel)] = Of(root => new UIActivityPassLevelBanner(root)),
        [PageOf(SevenDaysSignIn)] = Of(root => new UIActivityServenDaysSignIn(root)),
        [BannerOf(SevenDaysSignIn)] = Of(root => new UIActivityServenDaysSignInBanner(root)),
        [PageOf(Commander)] = Of(root => new UIActivityCommander(root)),
        [BannerOf(Commander)] = Of(root => new UIActivityCommanderBanner(root)),
        [PageOf(KingRoad)] = Of(root => new UIActivityKingRoad(root)),
        [BannerOf(KingRoad)] = Of(root => new UIActivityKingRoadBanner(root)),
        [PageOf(AccumulativeRecharge)] = Of(root => new UIActivityAccumulativeRecharge(root)),
        [BannerOf(AccumulativeRecharge)] = Of(root => new UIActivityAccumulativeRechargeBanner(root)),
        [PageOf(BattlePass)] = Of(root => new UIActivityBattlePass(root)),
        [BannerOf(BattlePass)] = Of(root => new UIActivityBattlePassBanner(root)),
        [PageOf(Exchange)] = Of(root => new UIActivityExchange(root)),
        [BannerOf(Exchange)] = Of(root => new UIActivityExchangeBanner(root)),
        [PageOf(DailyTask)] = Of(root => new UIActivityDailyActiveTask(root)),
        [BannerOf(DailyTask)] = Of(root => new UIActivityDailyActiveTaskBanner(root)),
        [PageOf(ThroneWar)] = Of(root => new UIActivityThroneWar(root)),
        [BannerOf(ThroneWar)] = Of(root => new UIActivityThroneWarBanner(root)),
        [PageOf(SummonMonster)] = Of(root => new UIActivitySummonMonster(root)),
        [BannerOf(SummonMonster)] = Of(root => new UIActivitySummonMonsterBanner(root)),
        [BannerOf(LuckyWheel)] = Of(root => new UIActivityLuckyWheelBanner(root)),
        [PageOf(Calendar)] = Of(root => new UIActivityCalendar(root)),
    };

    public static UIActivityModule CreateUiActivityModule(int moduleId, SceneObject root) => pages[moduleId].Create(root);

    /// <summary>Name of the page's or banner's class, which is also the name of its template.</summary>
    public static string GetUIActivityModuleName(int moduleId) => pages[moduleId].Name;

    static Page Of<T>(Func<SceneObject, T> create) where T : UIActivityModule => new(typeof(T).Name, create);

    sealed record Page(string Name, Func<SceneObject, UIActivityModule> Create);
}
