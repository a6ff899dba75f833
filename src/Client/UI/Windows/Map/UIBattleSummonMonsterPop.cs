namespace UI;

[Later("Map")]
public sealed class UIBattleSummonMonsterPop : BasePopup;
