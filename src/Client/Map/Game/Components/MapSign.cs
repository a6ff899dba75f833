namespace Skeln;

/// <summary>Makes its object face the map's camera, which looks down at 45 degrees, or vertically over the parchment.</summary>
public sealed class MapSign : Component, IMapLodChangeHandler
{
    public void OnLodChange(int lod, float cameraHeight) => Transform.LocalEuler = new(lod >= Map.MapDef.ParchmentLod ? 90 : 45, 0, 0);

    protected override void OnEnable()
    {
        MapLodChangeRegistry.Register(this);
        OnLodChange(Map.MapMgr.CurrentLod, Map.MapCameraMgr.currentCameraHeight);
    }

    protected override void OnDisable() => MapLodChangeRegistry.Unregister(this);
}
