namespace Dizi.UI;

[Later("Formation")]
public sealed class UIArenaBattle : UIBase
{
    public override string assetPath => "";
}
