namespace Skeln;

/// <summary>Shows a blurred screenshot, taken when the object is enabled, in its raw image.</summary>
public sealed class UIBlurScreenShot : Component
{
    /// <summary>Objects that must not be in the screenshot. They are hidden until it has been taken.</summary>
    public Transform[] transformArray = [];

    RenderTexture? picture;

    protected override void OnEnable()
    {
        if (GameInstance.UICamera.Alive?.SceneObject.Find<ScreenBlurEffect>() is not { } effect) return;

        EnableRenderer(false);
        effect.EnableBlurRender(BlurType.ScreenShot, null, Receive);
    }

    protected override void OnDestroy() => picture.Alive?.Return();

    void Receive(RenderTexture screenshot)
    {
        if (this == null)
        {
            screenshot.Return();
            return;
        }

        picture.Alive?.Return();
        picture = screenshot;
        SceneObject.Get<RawImage>().Texture = screenshot;
        EnableRenderer(true);
    }

    void EnableRenderer(bool shown)
    {
        foreach (var part in transformArray)
        {
            part.SceneObject.GetOrAdd<CanvasGroup>().Alpha = shown ? 1 : 0;
            foreach (var renderer in part.SceneObject.AllBelow<Renderer>(inactive: true))
                renderer.Enabled = shown;
        }
    }
}
