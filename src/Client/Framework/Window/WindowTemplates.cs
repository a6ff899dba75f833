namespace DeepUI;

/// <summary>Where both window frameworks get their templates.</summary>
static class WindowTemplates
{
    public static readonly Vector2 StandardResolution = new(1080, 1920);

    /// <summary>What makes a template for the wider screen as large as the others.</summary>
    const float WideTemplateScale = .56f;

    public static string PathOf(string name, bool dizi = false)
    {
        string path = dizi ? ResourceDict.UIWndQ5Dizi(name) : ResourceDict.UIWndQ5R8(name);
        return ResourceMgr.Exists(path) ? path : ResourceDict.UIWndG4(name);
    }

    /// <summary>Hands over an instance, or null; inside this call when asked to load at once.</summary>
    public static void Load(string path, bool atOnce, Action<SceneObject?> onLoaded)
    {
        if (atOnce)
            onLoaded(ResourceMgr.LoadSceneObject(path));
        else
            ResourceMgr.LoadSceneObjectAsync(path, (_, asset, _, _) => onLoaded(asset as SceneObject));
    }

    /// <summary>Brings a template that was laid out for a wider screen to the standard one.</summary>
    public static void FitResolution(SceneObject root, bool scale = true)
    {
        var scaler = root.Find<CanvasScaler>();
        if (scaler == null || scaler.ReferenceSize.X <= StandardResolution.X) return;

        scaler.ReferenceSize = StandardResolution;
        if (scale) scaler.ScaleFactor = WideTemplateScale;
    }
}
