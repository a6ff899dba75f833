namespace UI;

/// <summary>Covers the screen, unseen, so that nothing can be touched.</summary>
public sealed class UIGlobalScreenMask : UIBase
{
    public override string assetPath => "Guide/uiGuideMask";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
}
