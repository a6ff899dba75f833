namespace UI;

[Later("City")]
public sealed class UIOverview : UIBase
{
    public static UIOverview? I => WndMgr.GetProxy<UIOverview>();

    public override string assetPath => "";

    public void SetVisible(bool visible) { }
}
