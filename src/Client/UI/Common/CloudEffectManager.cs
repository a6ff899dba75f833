namespace UI;

[Later("Widgets")]
public sealed class CloudEffectManager : Ins<CloudEffectManager>
{
    public void Init() { }
    public int GetCloudSortingOrder() => 0;
    public void PlayerCloudEffect(PlayCloudEffectType type, bool openShop, Action? action, Action? actionInternal) { }
}

public enum PlayCloudEffectType { Open, HideOpen }
