namespace UI;

/// <summary>Tells the player that the account they wanted to switch to has no character in the game.</summary>
[Popup("Player/UIChangeAccountFail")]
public sealed class UIChangeAccountFail : HistoricPopup
{
    public override bool PopBackEnabled => true;

    public override bool DisposeOnClose => true;

    protected override void OnLoad() => sceneObject.Child("Root/CantBuindPanel/BtnGold").OnClick(Hide);
}
