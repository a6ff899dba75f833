namespace UI;

[Later("Map")]
public sealed class UICreateTroop : UIBase
{
    public override string assetPath => "Map/UICreateTroop";
    public override WindowTraits Traits => WindowTraits.Uncounted;
}
