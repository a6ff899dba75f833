namespace UI;

[Later("Map")]
public sealed class UIMapWidgets : UIBase
{
    public override string assetPath => "Map/UIMapWidgets";
    public override WindowTraits Traits => WindowTraits.MainScreen | WindowTraits.LetsNewsPass;
}
