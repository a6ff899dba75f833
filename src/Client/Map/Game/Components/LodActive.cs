using Skeln.Map;

namespace Skeln;

/// <summary>Shows its object only at certain levels of detail, and only while the owner wants it to be shown.</summary>
public sealed class LodActive : Component, IMapLodChangeHandler
{
    /// <summary>Whether the object is visible, for each level of detail. The last value also applies to all higher levels.</summary>
    public List<bool> activeState = [];

    bool isRequested = true, isVisibleAtLod = true;

    public void Enable()
    {
        MapLodChangeRegistry.Register(this);
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
    }

    public void Disable() => MapLodChangeRegistry.Unregister(this);

    public void OnLodChange(int lod, float cameraHeight)
    {
        if (activeState.Count == 0) return;

        isVisibleAtLod = activeState[Math.Min(lod, activeState.Count - 1)];
        Apply();
    }

    public void ChangeActive(bool active)
    {
        isRequested = active;
        Apply();
    }

    protected override void OnDestroy() => Disable();

    void Apply() => SceneObject.Active = isRequested && isVisibleAtLod;
}
