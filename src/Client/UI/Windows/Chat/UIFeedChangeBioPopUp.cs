namespace UI;

public sealed class UIFeedChangeBioPopUpData : UIData
{
    public required Action confirmCB, cancelCB;
}

/// <summary>Asks whether to save the player's new biography. Closing the window without an answer means no.</summary>
public sealed class UIFeedChangeBioPopUp : UIBase
{
    bool isConfirmed;

    public override string assetPath => "Chat/changeBioPopUp";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    public static void ShowPinMessagePopUp(Action confirmCB, Action cancelCB) =>
        WndMgr.Show<UIFeedChangeBioPopUp>(new UIFeedChangeBioPopUpData { confirmCB = confirmCB, cancelCB = cancelCB });

    protected override void OnLoad()
    {
        sceneObject.Child("animation/btnYes").OnClick(() => Answer(true));
        sceneObject.Child("animation/btnCancel").OnClick(() => Answer(false));
    }

    protected override void OnShown() => isConfirmed = false;

    protected override void OnHidden(bool isClearAll)
    {
        if (isClearAll) return;

        var choices = (UIFeedChangeBioPopUpData)InitData!;
        var chosen = isConfirmed ? choices.confirmCB : choices.cancelCB;
        chosen();
    }

    void Answer(bool agrees)
    {
        isConfirmed = agrees;
        CloseSelf();
    }
}
