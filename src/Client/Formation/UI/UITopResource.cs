namespace Dizi.UI;

/// <summary>The bar of gold and diamonds.</summary>
[Later("Formation")]
public sealed class UITopResource
{
    public void Load() { }
    public void Init() { }
    public void InitShowPos(Transform parent, int sortOrder) { }
    public void Show() { }
    public void UpdateCoinCount() { }
}
