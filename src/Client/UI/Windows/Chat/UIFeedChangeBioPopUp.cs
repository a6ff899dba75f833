namespace UI;

public sealed class UIFeedChangeBioPopUpData : UIData
{
    public required Action confirmCB, cancelCB;
}

/// <summary>Asks whether what the player says about himself is to change.</summary>
public sealed class UIFeedChangeBioPopUp : UIBase
{
    public override string assetPath => "Chat/changeBioPopUp";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    UIFeedChangeBioPopUpData Choices => (UIFeedChangeBioPopUpData)InitData!;

    public static void ShowPinMessagePopUp(Action confirmCB, Action cancelCB) =>
        WndMgr.Show<UIFeedChangeBioPopUp>(new UIFeedChangeBioPopUpData { confirmCB = confirmCB, cancelCB = cancelCB });

    protected override void OnLoad()
    {
        sceneObject.Child("animation/btnYes").OnClick(() => Choose(Choices.confirmCB));
        sceneObject.Child("animation/btnCancel").OnClick(() => Choose(Choices.cancelCB));
    }

    void Choose(Action act)
    {
        CloseSelf();
        act();
    }
}
