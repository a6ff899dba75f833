namespace DeepUI;

/// <summary>A blurred picture of the game, behind the popups of a level.</summary>
/// <param name="node">Node that shows the picture; null if the level has none.</param>
sealed class PopupBlur(SceneObject? node)
{
    readonly RawImage? image = node.Alive?.Find<RawImage>();
    readonly ScreenBlurEffect? effect = GameInstance.UICamera.Alive?.SceneObject.Find<ScreenBlurEffect>();
    RenderTexture? picture;
    bool isRequested;

    /// <summary>Captures the next frame and then shows it.</summary>
    public void Show()
    {
        isRequested = true;
        effect.Alive?.EnableBlurRender(BlurType.ScreenShot, null, OnCaptured);
    }

    public void Hide()
    {
        isRequested = false;
        picture.Alive?.Return();
        picture = null;
        node.Alive?.Active = false;
    }

    void OnCaptured(RenderTexture capture)
    {
        // The popup may have closed before the picture was ready.
        if (!isRequested || image == null)
        {
            capture.Return();
            return;
        }

        picture.Alive?.Return();
        picture = capture;
        image.Texture = capture;
        image.SceneObject.Active = true;
    }
}
