// Components that templates already name. Delete a line when you write its class.
namespace UI;

[Later("Windows")] public sealed class BattleWinGetTechInfo : Component;
[Later("Windows")] public sealed class BuildingTechTab : Component;
[Later("Windows")] public sealed class MainWorldSituationItem : Component;
[Later("Windows")] public sealed class UIBattleSummonMonster : Component;
[Later("Windows")] public sealed class UIDefendGateHeroSelect_HeroItem : Component;
[Later("Windows")] public sealed class UIDefendGatePage2_ScrollRectCenter : Component;
[Later("Windows")] public sealed class UIDefendGatePop : Component;
[Later("Windows")] public sealed class UIMainCityAnimationEvent : Component;
[Later("Windows")] public sealed class UIMainWorldSituation : Component;
[Later("Windows")] public sealed class UIOverviewItem : Component;
[Later("Windows")] public sealed class UIOverviewSection : Component;
[Later("Windows")] public sealed class UIRallyBattleHistoryItem : Component;
[Later("Windows")] public sealed class UIRallyBattleNpc : Component;
[Later("Windows")] public sealed class UIRallyListItem : Component;
[Later("Windows")] public sealed class UIRallyTroopPop : Component;
