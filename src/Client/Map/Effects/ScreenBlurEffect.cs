namespace Skeln;

/// <summary>Blurs what the camera beside it draws, or hands out one picture of it. It is enabled only while it has work.</summary>
public sealed class ScreenBlurEffect : Component
{
    const int BLUR_HOR_PASS = 0, BLUR_VER_PASS = 1;

    public Material? blur_mat;

    BlurData settings = new();
    bool render_blur_effect, render_blur_screenShot, render_orginal_screenShot;
    Action<RenderTexture>? blur_callback;

    /// <param name="data">Null keeps the last settings.</param>
    /// <param name="callback">Gets the picture after the next frame and must return it to the pool. It replaces one that still waits.</param>
    public void EnableBlurRender(BlurType type, BlurData? data, Action<RenderTexture>? callback)
    {
        settings = data ?? settings;
        render_blur_effect |= type == BlurType.Normal;
        render_blur_screenShot |= type == BlurType.ScreenShot;
        render_orginal_screenShot |= type == BlurType.ScreenShotOriginal;
        blur_callback = callback;
        Enabled = true;
    }

    public void DisabledBlurRender() => Enabled = render_blur_effect = render_blur_screenShot = render_orginal_screenShot = false;

    protected override void OnEnable() => SceneObject.Get<Camera>().Rendered += OnRendered;

    protected override void OnDisable() => SceneObject.Find<Camera>()?.Rendered -= OnRendered;

    void OnRendered(RenderTexture source, RenderTexture screen)
    {
        if (render_blur_effect && !render_orginal_screenShot)
        {
            var blurred = Blur(source);
            blurred.CopyTo(screen);
            blurred.Return();
            return;
        }

        source.CopyTo(screen);
        var picture = render_orginal_screenShot ? Copy(source, shrink: 1) : render_blur_screenShot ? Blur(source) : null;
        var receiver = blur_callback;
        blur_callback = null;
        DisabledBlurRender();

        // The receiver changes windows, which must not happen in the middle of drawing them.
        if (picture != null && receiver != null)
            Tween.Pause(0).Unscaled().OnEnd(() => receiver(picture));
        else
            picture.Alive?.Return();
    }

    static RenderTexture Copy(RenderTexture source, int shrink)
    {
        var copy = RenderTexture.Rent(Math.Max(1, source.Width / shrink), Math.Max(1, source.Height / shrink));
        source.CopyTo(copy);
        return copy;
    }

    RenderTexture Blur(RenderTexture source)
    {
        blur_mat = blur_mat.Alive ?? new Material(Shader.Find("Effects/Blur")!);
        var picture = Copy(source, Math.Max(1, settings.blur_down_sample));
        var between = RenderTexture.Rent(picture.Width, picture.Height);
        for (int round = 1; round <= settings.blur_iteration; round++)
        {
            blur_mat.Values.Set("_BlurSize", settings.blur_size * (settings.blur_spread * round + 1));
            picture.CopyTo(between, blur_mat, BLUR_HOR_PASS);
            between.CopyTo(picture, blur_mat, BLUR_VER_PASS);
        }

        between.Return();
        return picture;
    }
}
