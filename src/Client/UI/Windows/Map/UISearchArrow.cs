namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UISearchArrow : UIBase
{
    public override string assetPath => "Map/UISearchArrow";
    public static void TryRemove() { }
    public static void ShowSearchArror(bool shown) { }
}
