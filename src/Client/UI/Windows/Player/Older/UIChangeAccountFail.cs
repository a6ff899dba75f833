namespace UI;

/// <summary>Tells the player that they couldn't be signed in to the account they wanted to switch to. Nothing opens it.</summary>
[Popup("Player/UIChangeAccountFail")]
public sealed class UIChangeAccountFail : HistoricPopup
{
    public override bool PopBackEnabled => true;

    public override bool DisposeOnClose => true;

    protected override void OnLoad() => sceneObject.Child("Root/CantBuindPanel/BtnGold").OnClick(Hide);
}
