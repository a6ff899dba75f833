namespace UI;

[Later("Map")]
public sealed class UICreateLineUp : UIBase
{
    public override string assetPath => "Troop/UICreateLineUp";
}
