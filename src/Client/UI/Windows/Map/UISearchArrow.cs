namespace UI;

[Later("Map")]
public sealed class UISearchArrow : UIBase
{
    public override string assetPath => "Map/UISearchArrow";
    public static void TryRemove() { }
}
