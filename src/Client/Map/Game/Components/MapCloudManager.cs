using Skeln.Map;

namespace Skeln;

/// <summary>
/// A layer of clouds over the map, in the shape of a mask. The mask is rendered by a camera of its own, which looks straight down and
/// follows the view; its edges are then blurred and rounded. There are no clouds near the ground, over the parchment and on other tabs.
/// </summary>
public sealed class MapCloudManager : Component
{
    const float MaskCameraHeight = 10;
    const float SheetHeight = 2;
    const int MaskPixels = 512;

    /// <summary>Camera heights between which the clouds fade in.</summary>
    const float FadeInHeight = 300, FullHeight = 400;

    static readonly ShaderKey cloudMask = "_CloudMask";
    static readonly ShaderKey cloudCenterX = "_CloudCenterX";
    static readonly ShaderKey cloudCenterY = "_CloudCenterY";
    static readonly ShaderKey cloudWidth = "_CloudWidth";
    static readonly ShaderKey cloudHeight = "_CloudHeight";
    static readonly ShaderKey blurSize = "_BlurSize";
    static readonly ShaderKey alpha = "_Alpha";

    /// <summary>Number of times that the edges of the mask are blurred.</summary>
    public int EdgeBlurCount = 1;

    /// <summary>Distance between the samples of each blur, in units.</summary>
    public float EdgeBlurScale = 2;

    /// <summary>The layers of the objects that define the mask.</summary>
    public int maskLayers = 1 << Layers.Number("cloud mask");

    /// <summary>The layer of clouds, with a width of one unit.</summary>
    public SceneObject CloudRoot;

    /// <summary>The objects that define the mask, if they have no other purpose. Only active while the clouds are visible.</summary>
    public SceneObject? MapArea;

    Renderer[] parts = [];
    Camera maskCamera = null!;
    Material? blurMaterial, edgeMaterial;
    bool isMaskDrawn;

    /// <summary>False to hide the clouds everywhere.</summary>
    public bool IsActive { get; private set; } = true;

    public void SetActive(bool active) => IsActive = active;

    protected override void OnStart()
    {
        parts = CloudRoot.AllBelow<Renderer>(inactive: true);
        blurMaterial = new(Shader.Find("Effects/Blur")!);
        edgeMaterial = new(Shader.Find("Map/CloudHems")!);

        maskCamera = SceneObject.Get<Camera>();
        maskCamera.Orthographic = true;
        maskCamera.Background = Color.Clear;
        maskCamera.Mask = maskLayers;
        maskCamera.Target = new RenderTexture(MaskPixels, MaskPixels);
        maskCamera.Rendered = BlurMask;

        Transform.LocalEuler = new(90, 0, 0);
        MapMgr.GetMapSize(InitMapSize);
    }

    protected override void OnLateUpdate()
    {
        float height = MapCameraMgr.currentCameraHeight;
        bool isMapSeen = Map.Map.currentMap != null && MapMgr.MapCamera.Alive is { IsRunning: true };
        bool isHighEnough = height > FadeInHeight;
        bool isSeen = IsActive && isMapSeen && isHighEnough && MapMgr.CurrentLod < MapDef.ParchmentLod;
        CloudRoot.Alive?.Active = isSeen;
        MapArea.Alive?.Active = isSeen;
        if (isSeen)
        {
            float share = Math.Min((height - FadeInHeight) / (FullHeight - FadeInHeight), 1);
            foreach (var part in parts) part.Values.Set(alpha, share);
            MapMgr.MapCamera!.Mask &= ~maskLayers;
            FollowView(Map.Map.currentMap!.originalViewport);
        }

        // The objects that define the mask don't move, so it only has to be rendered again when the view has changed.
        maskCamera.Enabled = isSeen && !isMaskDrawn;
    }

    protected override void OnDestroy()
    {
        maskCamera.Alive?.Target.Alive?.Destroy();
        blurMaterial.Alive?.Destroy();
        edgeMaterial.Alive?.Destroy();
    }

    /// <summary>Moves the mask to the current view.</summary>
    void FollowView(Rect view)
    {
        var (place, half) = MaskAreaFor(view);
        bool isInPlace = Transform.Position == place && maskCamera.HalfHeight == half;
        if (isMaskDrawn && isInPlace) return;

        Transform.Position = place;
        maskCamera.HalfHeight = half;
        isMaskDrawn = false;
        ApplyMask();
    }

    /// <summary>
    /// Returns the position of the mask's camera, and half the width of its view. The camera moves in large steps, and its view grows by
    /// doubling. Therefore, most frames need no new mask, and a new one doesn't flicker.
    /// </summary>
    static (Vector3 Place, float Half) MaskAreaFor(Rect view)
    {
        // The mask is larger than the view, because discs outside of the view can extend into it.
        const float steps = 8, margin = 1 + 2 / steps;

        float half = System.Numerics.BitOperations.RoundUpToPowerOf2((uint)(margin * Math.Max(view.Width, view.Height) / 2));
        float step = half / steps;
        float x = step * MathF.Round(view.Center.X / step);
        float z = step * MathF.Round(view.Center.Y / step);
        return (new(x, MaskCameraHeight, z), half);
    }

    /// <summary>Passes the mask and its position to the shaders of the clouds.</summary>
    void ApplyMask()
    {
        Shader.Global.Set(cloudMask, maskCamera.Target);
        Shader.Global.Set(cloudCenterX, Transform.Position.X);
        Shader.Global.Set(cloudCenterY, Transform.Position.Z);
        Shader.Global.Set(cloudWidth, 2 * maskCamera.HalfHeight);
        Shader.Global.Set(cloudHeight, 2 * maskCamera.HalfHeight);
    }

    /// <summary>Places the clouds over the part of the map that is used by the game.</summary>
    void InitMapSize(Vector2 map)
    {
        float side = Math.Min(MapMgr.MapSize, map.X);
        CloudRoot.Transform.LocalScale = new(side, 1, side);
        CloudRoot.Transform.LocalPosition = new((map.X - side) / 2, SheetHeight, (map.Y - side) / 2);
    }

    void BlurMask(RenderTexture seen, RenderTexture mask)
    {
        isMaskDrawn = true;
        blurMaterial!.Values.Set(blurSize, EdgeBlurScale * MaskPixels / (2 * maskCamera.HalfHeight));
        seen.CopyTo(mask, blurMaterial);
        for (int i = 1; i < EdgeBlurCount; i++) mask.CopyTo(mask, blurMaterial);
        mask.CopyTo(mask, edgeMaterial);
    }
}
