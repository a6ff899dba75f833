namespace Dizi.UI;

[Later("Formation")]
public sealed class UILevel : BasePopupLayer
{
    public void QuitLevel(bool force) { }
}
