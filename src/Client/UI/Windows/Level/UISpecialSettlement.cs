namespace Dizi.UI;

[Later("Formation")]
public sealed class UISpecialSettlement : UIBase
{
    public override string assetPath => "";
}
