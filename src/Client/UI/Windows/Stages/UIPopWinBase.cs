namespace Dizi.UI;

public abstract class UIPopWinBase : UIBase
{
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    /// <summary>Does nothing if the template has no title.</summary>
    public void SetTopTitle(string topTitle) => GetComponent<Text>("Root/Title/Text").Alive?.Value = topTitle;
}
