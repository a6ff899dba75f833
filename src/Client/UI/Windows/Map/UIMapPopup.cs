namespace UI;

public sealed class UIMapPopupArgs : UIData
{
    public Vector3 position;
}

[Later("Map")]
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UIMapPopup : UIBase
{
    public override string assetPath => "Map/UIMapPopup";
}
