namespace Dizi.UI;

[Later("Formation")]
public sealed class UILevelBlood : UIBase
{
    public override string assetPath => "Level/Battle_soldier_lifebar";
}
