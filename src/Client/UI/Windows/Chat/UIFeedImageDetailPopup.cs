namespace UI;

public sealed class UIFeedImageDetailPopupData : UIData
{
    public required Texture Picture;
}

/// <summary>Shows a picture from a message or post as large as the screen allows.</summary>
public sealed class UIFeedImageDetailPopup : UIBase
{
    [PopupField("animation/imageToShow")] RawImage imageToShow;

    /// <summary>Margins around the picture in the template.</summary>
    Vector2 rim;

    public override string assetPath => "Chat/imageDetailPopup";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    Vector2 ViewSize => imageToShow.SceneObject.Parent!.RectTransform.Size;

    public static void ShowPinMessagePopUp(Texture picture) =>
        WndMgr.Show<UIFeedImageDetailPopup>(new UIFeedImageDetailPopupData { Picture = picture });

    protected override void OnLoad()
    {
        rim = ViewSize - imageToShow.RectTransform.Size;
        sceneObject.Child("bg").OnClick(CloseSelf);
    }

    /// <summary>Fits the picture to the window, whose shape can change while it is open.</summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    protected override void OnShown()
    {
        var picture = ((UIFeedImageDetailPopupData)InitData!).Picture;
        imageToShow.Texture = picture;
        sceneObject.RectTransform.LayoutNow();
        imageToShow.RectTransform.Size = picture.SizeWithin(ViewSize - rim);
    }
}
