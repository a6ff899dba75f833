namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerSelfCity : UIBase
{
    public override string assetPath => "Map/UIPlayerSelfCity";
}
