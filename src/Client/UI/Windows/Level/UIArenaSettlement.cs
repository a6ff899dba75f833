namespace Dizi.UI;

[Later("Formation")]
public sealed class UIArenaSettlement : UIBase
{
    public override string assetPath => "";
}
