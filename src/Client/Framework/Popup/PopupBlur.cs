namespace DeepUI;

/// <summary>A blurred picture of the game, behind the popups of a level.</summary>
/// <param name="node">Where it is shown; null in a level that has no place for it.</param>
sealed class PopupBlur(SceneObject? node)
{
    readonly RawImage? image = node.Alive?.Find<RawImage>();
    readonly ScreenBlurEffect? camera = GameInstance.UICamera.Alive?.SceneObject.Find<ScreenBlurEffect>();
    RenderTexture? picture;
    bool isWanted;

    /// <summary>Takes the picture in the next frame, and shows it then.</summary>
    public void Show()
    {
        isWanted = true;
        camera.Alive?.EnableBlurRender(BlurType.ScreenShot, null, OnTaken);
    }

    public void Hide()
    {
        isWanted = false;
        picture.Alive?.Return();
        picture = null;
        node.Alive?.Active = false;
    }

    void OnTaken(RenderTexture taken)
    {
        // The popup may have gone while the picture was being made.
        if (!isWanted || image == null)
        {
            taken.Return();
            return;
        }

        picture.Alive?.Return();
        picture = taken;
        image.Texture = taken;
        image.SceneObject.Active = true;
    }
}
