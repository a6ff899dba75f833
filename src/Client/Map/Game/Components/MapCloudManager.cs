using Skeln.Map;

namespace Skeln;

/// <summary>
/// A sheet of clouds over the map that hides what a mask says. The mask is what its own camera sees from above: it goes along with the
/// view, and its rims become soft.
/// </summary>
public sealed class MapCloudManager : Component
{
    const float Above = 10, SheetHeight = 2;

    static readonly ShaderKey cloudMask = "_CloudMask", cloudCenterX = "_CloudCenterX", cloudCenterY = "_CloudCenterY";
    static readonly ShaderKey cloudWidth = "_CloudWidth", cloudHeight = "_CloudHeight", tileScale = "_TileScale";

    /// <summary>Half the side of what the mask covers, while the camera is low and while it is high.</summary>
    public int minOrthographicSize = 40, maxOrthographicSize = 500;

    public int EdgeBlurCount = 4;
    public float EdgeBlurScale = 2;

    /// <summary>The layers of the things that make the mask. The map's camera shouldn't see them.</summary>
    public int maskLayers = -1;

    /// <summary>The sheet, a unit wide.</summary>
    public SceneObject CloudRoot = null!;

    Camera maskCamera = null!;
    Material? blurMaterial;

    public void SetActive(bool active) => CloudRoot.Alive?.Active = active;

    protected override void OnStart()
    {
        const int maskPixels = 512;
        blurMaterial = new(Shader.Find("Effects/Blur")!);
        blurMaterial.Values.Set("_BlurSize", EdgeBlurScale);

        maskCamera = SceneObject.Get<Camera>();
        maskCamera.Orthographic = true;
        maskCamera.Background = Color.Clear;
        maskCamera.Mask = maskLayers;
        maskCamera.Target = new RenderTexture(maskPixels, maskPixels);
        maskCamera.Rendered = Soften;
        Transform.LocalEuler = new(90, 0, 0);
        MapMgr.GetMapSize(InitMapSize);
    }

    protected override void OnLateUpdate()
    {
        if (Map.Map.currentMap == null) return;

        float height = MapCameraMgr.currentCameraHeight;
        int step = Math.Max(1, (int)(height / 10));
        var center = MapMgr.GetLookAtPosition();
        Transform.Position = new(step * (int)(center.X / step), Above, step * (int)(center.Z / step));

        float share = Math.Clamp(height / MapMgr.GetMapCameraMaxHeight(), 0, 1);
        maskCamera.HalfHeight = float.Lerp(minOrthographicSize, maxOrthographicSize, share);
        UpdateFog(height);
    }

    protected override void OnDestroy()
    {
        maskCamera.Alive?.Target.Alive?.Destroy();
        blurMaterial.Alive?.Destroy();
    }

    /// <summary>Tells the clouds where the mask lies.</summary>
    void UpdateFog(float height)
    {
        Shader.Global.Set(cloudMask, maskCamera.Target);
        Shader.Global.Set(cloudCenterX, Transform.Position.X);
        Shader.Global.Set(cloudCenterY, Transform.Position.Z);
        Shader.Global.Set(cloudWidth, 2 * maskCamera.HalfHeight);
        Shader.Global.Set(cloudHeight, 2 * maskCamera.HalfHeight);
        Shader.Global.Set(tileScale, 1f / Math.Clamp((int)(height / 50), 1, 25));
    }

    /// <summary>The sheet lies over the part of the map on which the game is played.</summary>
    void InitMapSize(Vector2 map)
    {
        float side = Math.Min(MapMgr.MapSize, map.X);
        CloudRoot.Transform.LocalScale = new(side, 1, side);
        CloudRoot.Transform.LocalPosition = new((map.X - side) / 2, SheetHeight, (map.Y - side) / 2);
    }

    void Soften(RenderTexture seen, RenderTexture mask)
    {
        seen.CopyTo(mask, blurMaterial);
        for (int i = 1; i < EdgeBlurCount; i++) mask.CopyTo(mask, blurMaterial);
    }
}
