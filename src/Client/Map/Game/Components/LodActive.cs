using Skeln.Map;

namespace Skeln;

/// <summary>Shows its object only at some levels of the map, and only while its owner wants it too.</summary>
public sealed class LodActive : Component, IMapLodChangeHandler
{
    /// <summary>Whether it may be seen, for each level from 0; the last one counts for all beyond.</summary>
    public List<bool> activeState = [];

    bool isWanted = true, isSeenFromHere = true;

    public void Enable()
    {
        MapLodChangeRegistry.Register(this);
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
    }

    public void Disable() => MapLodChangeRegistry.Unregister(this);

    public void OnLodChange(int lod, float cameraHeight)
    {
        if (activeState.Count == 0) return;

        isSeenFromHere = activeState[Math.Min(lod, activeState.Count - 1)];
        Apply();
    }

    public void ChangeActive(bool active)
    {
        isWanted = active;
        Apply();
    }

    protected override void OnDestroy() => Disable();

    void Apply() => SceneObject.Active = isWanted && isSeenFromHere;
}
