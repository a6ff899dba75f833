namespace UI;

/// <summary>Explains the dragon.</summary>
[Popup("Dragon/UIDragonTip")]
public sealed class UIDragonTip : BasePopup
{
    public override bool PopBackEnabled => true;
}
