namespace UI;

[Later("Map")]
public sealed class UIRallyBattleNpcPop : BasePopup;
