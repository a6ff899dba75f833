namespace Dizi.UI;

[Later("Formation")]
public sealed class UISettlement : UIBase
{
    public override string assetPath => "";
}
