namespace UI;

public sealed class UIFeedImageDetailPopupData : UIData
{
    public required Texture Picture;
}

/// <summary>A picture from a message or a post, as large as the screen allows.</summary>
public sealed class UIFeedImageDetailPopup : UIBase
{
    [PopupField("animation/imageToShow")] RawImage imageToShow;

    /// <summary>The room for it, from the template.</summary>
    Vector2 room;

    public override string assetPath => "Chat/imageDetailPopup";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    public static void ShowPinMessagePopUp(Texture picture) =>
        WndMgr.Show<UIFeedImageDetailPopup>(new UIFeedImageDetailPopupData { Picture = picture });

    protected override void OnLoad()
    {
        room = imageToShow.RectTransform.Size;
        sceneObject.Child("bg").OnClick(CloseSelf);
    }

    protected override void OnShown()
    {
        var picture = ((UIFeedImageDetailPopupData)InitData!).Picture;
        imageToShow.Texture = picture;
        imageToShow.RectTransform.Size = Fit(picture, room);
    }

    /// <summary>As large as the room allows, in the picture's own proportions.</summary>
    public static Vector2 Fit(Texture picture, Vector2 room)
    {
        Vector2 size = new(picture.Width, picture.Height);
        return size * Math.Min(room.X / size.X, room.Y / size.Y);
    }
}
