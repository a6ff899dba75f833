// Components that templates already name. Delete a line when you write its class.
namespace UI;

[Later("Windows")] public sealed class BattleWinGetTechInfo : Component;
[Later("Windows")] public sealed class BuildingTechTab : Component;
[Later("Windows")] public sealed class MainWorldSituationItem : Component;
[Later("Windows")] public sealed class UIMainCityAnimationEvent : Component;
[Later("Windows")] public sealed class UIMainWorldSituation : Component;
[Later("Windows")] public sealed class UIOverviewItem : Component;
[Later("Windows")] public sealed class UIOverviewSection : Component;
