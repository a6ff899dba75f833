namespace UI;

[Later("Map")]
public sealed class UIPlayerSelfCity : UIBase
{
    public override string assetPath => "Map/UIPlayerSelfCity";
}
