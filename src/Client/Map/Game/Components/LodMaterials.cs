using Skeln.Map;

namespace Skeln;

/// <summary>Replaces a renderer's material from a certain level of detail on.</summary>
public sealed class ChangeMaterialInLOD : Component, IMapLodChangeHandler
{
    public int targetLOD;
    public Renderer? targetRenderer;
    public Material? newMaterial;

    Material? oldMaterial;

    public void OnLodChange(int lod, float cameraHeight)
    {
        if (newMaterial != null) targetRenderer.Alive?.Material = lod < targetLOD ? oldMaterial : newMaterial;
    }

    protected override void OnStart()
    {
        oldMaterial = targetRenderer.Alive?.Material;
        MapLodChangeRegistry.Register(this);
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
    }

    protected override void OnDestroy() => MapLodChangeRegistry.Unregister(this);
}

/// <summary>Number of repetitions of a texture, by camera height.</summary>
public sealed class TextureTilingConfig : CurveConfig
{
    public TextureTilingConfig() => SetInfo(startTime: 0, startValue: 1, deltaTime: 10, deltaValue: 1);
}

/// <summary>Adjusts how often a ground texture is repeated to the camera height.</summary>
public sealed class MapGroundLOD : Component
{
    public TextureTilingConfig? textureTiling;

    /// <summary>If none is given, the first one at this object or below it.</summary>
    public Renderer? ground;

    protected override void OnEnable()
    {
        ground = ground.Alive ?? SceneObject.FindBelow<Renderer>();
        MapMgr.ZoomChangeEvent += UpdateLOD;
        if (MapMgr.IsLoaded()) UpdateLOD(MapMgr.GetZoom());
    }

    protected override void OnDisable() => MapMgr.ZoomChangeEvent -= UpdateLOD;

    void UpdateLOD(float zoom)
    {
        if (textureTiling != null)
            ground.Alive?.Material.Alive?.TextureScale = new(textureTiling.GetValue(MapCameraMgr.currentCameraHeight));
    }
}
