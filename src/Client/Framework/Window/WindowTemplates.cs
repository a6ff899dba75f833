namespace DeepUI;

/// <summary>Loads the templates of both window frameworks.</summary>
static class WindowTemplates
{
    public static readonly Vector2 StandardResolution = new(1080, 1920);

    /// <summary>Has no effect, since the scaler only uses it if there is no reference size.</summary>
    const float WideTemplateScale = .56f;

    public static string PathOf(string name, bool dizi = false)
    {
        string path = dizi ? ResourceDict.UIWndQ5Dizi(name) : ResourceDict.UIWndQ5R8(name);
        return ResourceMgr.Exists(path) ? path : ResourceDict.UIWndG4(name);
    }

    /// <summary>
    /// Passes an instance of the template to the callback, or null if it can't be loaded. With <paramref name="atOnce"/>, this happens
    /// within the call.
    /// </summary>
    public static void Load(string path, bool atOnce, Action<SceneObject?> onLoaded)
    {
        if (atOnce)
            onLoaded(ResourceMgr.LoadSceneObject(path));
        else
            ResourceMgr.LoadSceneObjectAsync(path, (_, asset, _, _) => onLoaded(asset as SceneObject));
    }

    /// <summary>Adapts a template that was designed for a wider screen to the standard resolution.</summary>
    public static void FitResolution(SceneObject root, bool scale = true)
    {
        var scaler = root.Find<CanvasScaler>();
        if (scaler == null || scaler.ReferenceSize.X <= StandardResolution.X) return;

        scaler.ReferenceSize = StandardResolution;
        if (scale) scaler.ScaleFactor = WideTemplateScale;
    }
}
