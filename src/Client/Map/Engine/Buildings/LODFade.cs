namespace Skeln.Map;

/// <summary>Fades a part of a cluster while the camera rises.</summary>
public sealed class LODFade : Component
{
    /// <summary>Below this opacity, the object no longer hides what is drawn behind it.</summary>
    const float MinDepthWriteAlpha = .1f;

    static readonly ShaderKey fadeAlpha = "_FadeAlpha";
    static readonly ShaderKey writesDepth = "_ZWrite";

    public FadeConfig? config;

    Renderer[] renderers = [];
    BuildingLODManager? lodManager;

    public void Init(BuildingLODManager lodManager)
    {
        this.lodManager.Alive?.RemoveFadeObject(this);
        this.lodManager = lodManager;
        lodManager.AddFadeObject(this);
        if (renderers.Length == 0) renderers = SceneObject.AllBelow<Renderer>();
        UpdateAlpha();
    }

    public void UpdateAlpha()
    {
        if (config.Alive is not { } range) return;

        float share = (MapCameraMgr.currentCameraHeight - range.minCameraHeight) / (range.maxCameraHeight - range.minCameraHeight);
        float alpha = float.Lerp(1, range.minAlpha, Math.Clamp(share, 0, 1));
        foreach (var renderer in renderers)
        {
            if (renderer == null) continue;

            renderer.Values.Set(fadeAlpha, alpha);
            renderer.Values.Set(writesDepth, alpha < MinDepthWriteAlpha ? 0 : 1);
        }
    }

    protected override void OnDestroy() => lodManager.Alive?.RemoveFadeObject(this);
}

/// <summary>The range of camera heights in which an object fades, and its final opacity.</summary>
public sealed class FadeConfig : DataAsset
{
    public float minCameraHeight = 20, maxCameraHeight = 40;
    public float minAlpha;
}
