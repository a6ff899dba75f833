namespace UI;

/// <summary>Invisible mask over the whole screen that blocks all touches.</summary>
public sealed class UIGlobalScreenMask : UIBase
{
    public override string assetPath => "Guide/uiGuideMask";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
}
