namespace Dizi.UI;

/// <summary>Base class for small windows of the stages, with a title if the template has one.</summary>
public abstract class UIPopWinBase : UIBase
{
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    public void SetTopTitle(string topTitle) => GetComponent<Text>("Root/Title/Text").Alive?.Value = topTitle;
}
