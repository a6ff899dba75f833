using static Logic.ActivityType;

namespace Logic;

public static partial class ActivityModuleMapper
{
    /// <summary>The classes by the numbers of their modules.</summary>
    static readonly Dictionary<int, Page> pages = new()
    {
        [PageOf(PassLevel)] = new(nameof(UIActivityPassLevelRank), root => new UIActivityPassLevelRank(root)),
        [BannerOf(PassLevel)] = new(nameof(UIActivityPassLevelBanner), root => new UIActivityPassLevelBanner(root)),
        [PageOf(SevenDaysSignIn)] = new(nameof(UIActivityServenDaysSignIn), root => new UIActivityServenDaysSignIn(root)),
        [BannerOf(SevenDaysSignIn)] = new(nameof(UIActivityServenDaysSignInBanner), root => new UIActivityServenDaysSignInBanner(root)),
        [PageOf(Commander)] = new(nameof(UIActivityCommander), root => new UIActivityCommander(root)),
        [BannerOf(Commander)] = new(nameof(UIActivityCommanderBanner), root => new UIActivityCommanderBanner(root)),
        [PageOf(KingRoad)] = new(nameof(UIActivityKingRoad), root => new UIActivityKingRoad(root)),
        [BannerOf(KingRoad)] = new(nameof(UIActivityKingRoadBanner), root => new UIActivityKingRoadBanner(root)),
        [PageOf(AccumulativeRecharge)] = new(nameof(UIActivityAccumulativeRecharge), root => new UIActivityAccumulativeRecharge(root)),
        [BannerOf(AccumulativeRecharge)] =
            new(nameof(UIActivityAccumulativeRechargeBanner), root => new UIActivityAccumulativeRechargeBanner(root)),
        [PageOf(BattlePass)] = new(nameof(UIActivityBattlePass), root => new UIActivityBattlePass(root)),
        [BannerOf(BattlePass)] = new(nameof(UIActivityBattlePassBanner), root => new UIActivityBattlePassBanner(root)),
        [PageOf(Exchange)] = new(nameof(UIActivityExchange), root => new UIActivityExchange(root)),
        [BannerOf(Exchange)] = new(nameof(UIActivityExchangeBanner), root => new UIActivityExchangeBanner(root)),
        [PageOf(DailyTask)] = new(nameof(UIActivityDailyActiveTask), root => new UIActivityDailyActiveTask(root)),
        [BannerOf(DailyTask)] = new(nameof(UIActivityDailyActiveTaskBanner), root => new UIActivityDailyActiveTaskBanner(root)),
        [PageOf(ThroneWar)] = new(nameof(UIActivityThroneWar), root => new UIActivityThroneWar(root)),
        [BannerOf(ThroneWar)] = new(nameof(UIActivityThroneWarBanner), root => new UIActivityThroneWarBanner(root)),
        [PageOf(SummonMonster)] = new(nameof(UIActivitySummonMonster), root => new UIActivitySummonMonster(root)),
        [BannerOf(SummonMonster)] = new(nameof(UIActivitySummonMonsterBanner), root => new UIActivitySummonMonsterBanner(root)),
        [BannerOf(LuckyWheel)] = new(nameof(UIActivityLuckyWheelBanner), root => new UIActivityLuckyWheelBanner(root)),
        [PageOf(Calendar)] = new(nameof(UIActivityCalendar), root => new UIActivityCalendar(root)),
    };

    public static UIActivityModule CreateUiActivityModule(int moduleId, SceneObject root) => pages[moduleId].Create(root);

    /// <summary>The class of the page, which is also the name of its template.</summary>
    public static string GetUIActivityModuleName(int moduleId) => pages[moduleId].Name;

    sealed record Page(string Name, Func<SceneObject, UIActivityModule> Create);
}
