namespace UI;

[Later("Map")]
public sealed class UIFavoritesPanel : BasePopup
{
    public static void Show() => PopupManager.I.ShowPanel<UIFavoritesPanel>();
}
