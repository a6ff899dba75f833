using Skeln.Map;

namespace Skeln;

/// <summary>
/// A sheet of clouds over the map that hides what a mask says. The mask is what its own camera sees from above: it goes along with the
/// view, and its rims become soft, then round. On the other tabs, over the parchment and near the ground there is none.
/// </summary>
public sealed class MapCloudManager : Component
{
    const float MaskCameraHeight = 10;
    const float SheetHeight = 2;
    const int MaskPixels = 512;

    /// <summary>The camera's heights between which the sheet fades in: above those at which one deals with cities and troops.</summary>
    const float FirstHeight = 300, FullHeight = 400;

    static readonly ShaderKey cloudMask = "_CloudMask";
    static readonly ShaderKey cloudCenterX = "_CloudCenterX";
    static readonly ShaderKey cloudCenterY = "_CloudCenterY";
    static readonly ShaderKey cloudWidth = "_CloudWidth";
    static readonly ShaderKey cloudHeight = "_CloudHeight";
    static readonly ShaderKey blurSize = "_BlurSize";
    static readonly ShaderKey alpha = "_Alpha";

    /// <summary>How often the mask's rims are blurred.</summary>
    public int EdgeBlurCount = 1;

    /// <summary>How far the rims are blurred each time, in units.</summary>
    public float EdgeBlurScale = 2;

    /// <summary>The layers of the things that make the mask. The map's camera doesn't see them.</summary>
    public int maskLayers = 1 << Layers.Number("cloud mask");

    /// <summary>The sheet, a unit wide.</summary>
    public SceneObject CloudRoot;

    /// <summary>The things that make the mask, if they are there for nothing else. They come and go with the sheet.</summary>
    public SceneObject? MapArea;

    Renderer[] parts = [];
    Camera maskCamera = null!;
    Material? blurMaterial, hemMaterial;
    bool isMaskDrawn;

    /// <summary>Whether the sheet is shown wherever it belongs.</summary>
    public bool IsActive { get; private set; } = true;

    public void SetActive(bool active) => IsActive = active;

    protected override void OnStart()
    {
        parts = CloudRoot.AllBelow<Renderer>(inactive: true);
        blurMaterial = new(Shader.Find("Effects/Blur")!);
        hemMaterial = new(Shader.Find("Map/CloudHems")!);

        maskCamera = SceneObject.Get<Camera>();
        maskCamera.Orthographic = true;
        maskCamera.Background = Color.Clear;
        maskCamera.Mask = maskLayers;
        maskCamera.Target = new RenderTexture(MaskPixels, MaskPixels);
        maskCamera.Rendered = Soften;

        Transform.LocalEuler = new(90, 0, 0);
        MapMgr.GetMapSize(InitMapSize);
    }

    protected override void OnLateUpdate()
    {
        float height = MapCameraMgr.currentCameraHeight;
        bool isMapSeen = Map.Map.currentMap != null && MapMgr.MapCamera.Alive is { IsRunning: true };
        bool isHighEnough = height > FirstHeight;
        bool isSeen = IsActive && isMapSeen && isHighEnough && MapMgr.CurrentLod < MapDef.LodOfParchment;
        CloudRoot.Alive?.Active = isSeen;
        MapArea.Alive?.Active = isSeen;
        if (isSeen)
        {
            float share = Math.Min((height - FirstHeight) / (FullHeight - FirstHeight), 1);
            foreach (var part in parts) part.Values.Set(alpha, share);
            MapMgr.MapCamera!.Mask &= ~maskLayers;
            FollowView(Map.Map.currentMap!.originalViewport);
        }

        // What makes the mask stands still, so a new one is needed only for another view.
        maskCamera.Enabled = isSeen && !isMaskDrawn;
    }

    protected override void OnDestroy()
    {
        maskCamera.Alive?.Target.Alive?.Destroy();
        blurMaterial.Alive?.Destroy();
        hemMaterial.Alive?.Destroy();
    }

    /// <summary>Keeps the mask over the view.</summary>
    void FollowView(Rect view)
    {
        var (place, half) = PlaceFor(view);
        bool isInPlace = Transform.Position == place && maskCamera.HalfHeight == half;
        if (isMaskDrawn && isInPlace) return;

        Transform.Position = place;
        maskCamera.HalfHeight = half;
        isMaskDrawn = false;
        UpdateFog();
    }

    /// <summary>
    /// Where the mask's camera sees a view, and half the side of what it sees. It moves in steps of whole pixels and sees more by doubling.
    /// So most frames need no new mask, and a new one doesn't flicker.
    /// </summary>
    static (Vector3 Place, float Half) PlaceFor(Rect view)
    {
        // Discs reach in from beside the view, so the mask is larger than that.
        const float steps = 8, margin = 1 + 2 / steps;

        float half = System.Numerics.BitOperations.RoundUpToPowerOf2((uint)(margin * Math.Max(view.Width, view.Height) / 2));
        float step = half / steps;
        float x = step * MathF.Round(view.Center.X / step);
        float z = step * MathF.Round(view.Center.Y / step);
        return (new(x, MaskCameraHeight, z), half);
    }

    /// <summary>Tells the clouds where the mask lies.</summary>
    void UpdateFog()
    {
        Shader.Global.Set(cloudMask, maskCamera.Target);
        Shader.Global.Set(cloudCenterX, Transform.Position.X);
        Shader.Global.Set(cloudCenterY, Transform.Position.Z);
        Shader.Global.Set(cloudWidth, 2 * maskCamera.HalfHeight);
        Shader.Global.Set(cloudHeight, 2 * maskCamera.HalfHeight);
    }

    /// <summary>Lays the sheet over the part of the map on which the game is played.</summary>
    void InitMapSize(Vector2 map)
    {
        float side = Math.Min(MapMgr.MapSize, map.X);
        CloudRoot.Transform.LocalScale = new(side, 1, side);
        CloudRoot.Transform.LocalPosition = new((map.X - side) / 2, SheetHeight, (map.Y - side) / 2);
    }

    void Soften(RenderTexture seen, RenderTexture mask)
    {
        isMaskDrawn = true;
        blurMaterial!.Values.Set(blurSize, EdgeBlurScale * MaskPixels / (2 * maskCamera.HalfHeight));
        seen.CopyTo(mask, blurMaterial);
        for (int i = 1; i < EdgeBlurCount; i++) mask.CopyTo(mask, blurMaterial);
        mask.CopyTo(mask, hemMaterial);
    }
}
