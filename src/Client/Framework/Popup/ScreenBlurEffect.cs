namespace Skeln;

/// <summary>
/// Blurs the screen after the camera on the same node has drawn, or takes one picture of it. The game only takes pictures. Only
/// enabled while there is something to do.
/// </summary>
public sealed class ScreenBlurEffect : Component
{
    const int BLUR_HOR_PASS = 0, BLUR_VER_PASS = 1;

    public Material? blur_mat;

    readonly HashSet<BlurType> wanted = [];
    BlurData settings = new();
    Action<RenderTexture>? blurCallback;

    /// <param name="data">If null, the last settings are kept.</param>
    /// <param name="callback">Gets the picture after the next frame and must return it to the pool. Replaces an earlier callback that is
    /// still waiting.</param>
    public void EnableBlurRender(BlurType type, BlurData? data, Action<RenderTexture>? callback)
    {
        settings = data ?? settings;
        wanted.Add(type);
        blurCallback = callback;
        Enabled = true;
    }

    public void DisabledBlurRender()
    {
        wanted.Clear();
        Enabled = false;
    }

    protected override void OnEnable() => SceneObject.Get<Camera>().Rendered += OnRendered;

    protected override void OnDisable() => SceneObject.Find<Camera>()?.Rendered -= OnRendered;

    void OnRendered(RenderTexture source, RenderTexture screen)
    {
        bool isSharpWanted = wanted.Contains(BlurType.ScreenShotOriginal);
        if (wanted.Contains(BlurType.Normal) && !isSharpWanted)
        {
            var blurred = Blur(source);
            blurred.CopyTo(screen);
            blurred.Return();
            return;
        }

        source.CopyTo(screen);
        if (isSharpWanted || wanted.Contains(BlurType.ScreenShot)) GetBlurScreenShot(source, isSharpWanted);
        DisabledBlurRender();
    }

    void GetBlurScreenShot(RenderTexture source, bool isSharp)
    {
        if (blurCallback is not { } receiver) return;

        var picture = isSharp ? Copy(source, shrink: 1) : Blur(source);
        blurCallback = null;

        // The receiver changes windows, which must not happen in the middle of drawing them.
        Tween.Pause(0).Unscaled().OnEnd(() => receiver(picture));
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
        var final_blur_rt = Copy(source, Math.Max(1, settings.blur_down_sample));
        var temp_rt = RenderTexture.Rent(final_blur_rt.Width, final_blur_rt.Height);
        for (int round = 1; round <= settings.blur_iteration; round++)
        {
            blur_mat.Values.Set("_BlurSize", settings.blur_size * (settings.blur_spread * round + 1));
            final_blur_rt.CopyTo(temp_rt, blur_mat, BLUR_HOR_PASS);
            temp_rt.CopyTo(final_blur_rt, blur_mat, BLUR_VER_PASS);
        }

        temp_rt.Return();
        return final_blur_rt;
    }
}
