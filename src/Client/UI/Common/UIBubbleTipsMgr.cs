namespace UI;

[Later("Widgets")]
public sealed class UIBubbleTipsMgr : Ins<UIBubbleTipsMgr>
{
    public void UnInit() { }
}
