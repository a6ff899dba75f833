namespace UI;

/// <summary>What the dragon is good for.</summary>
[Popup("Dragon/UIDragonTip")]
public sealed class UIDragonTip : BasePopup
{
    public override bool PopBackEnabled => true;
}
