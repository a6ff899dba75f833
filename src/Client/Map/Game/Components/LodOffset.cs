using Skeln.Map;

namespace Skeln;

/// <summary>An object's offset at a certain camera height.</summary>
public sealed class HeightOffset
{
    public float height;
    public Vector3 offset;
}

/// <summary>Moves its object as the camera rises and sinks.</summary>
public class LodOffset : Component
{
    /// <summary>Sorted by height, from low to high. Values in between are interpolated.</summary>
    public List<HeightOffset> offsets = [];

    public Vector3 CalculateOffset(float height)
    {
        if (offsets.Count == 0) return default;

        var (from, to, share) = HeightSteps.FindInterval(offsets, static point => point.height, height);
        return Vector3.Lerp(from.offset, to.offset, share);
    }

    protected virtual void Apply(Vector3 offset) => Transform.LocalPosition = offset;

    protected override void OnEnable()
    {
        MapMgr.ZoomChangeEvent += OnZoomChange;
        if (MapMgr.IsLoaded()) OnZoomChange(MapMgr.GetZoom());
    }

    protected override void OnDisable() => MapMgr.ZoomChangeEvent -= OnZoomChange;

    void OnZoomChange(float zoom) => Apply(CalculateOffset(MapCameraMgr.currentCameraHeight));
}

/// <summary>Moves a part of the interface as the camera rises and sinks.</summary>
public sealed class UILodOffset : LodOffset
{
    protected override void Apply(Vector3 offset) => SceneObject.RectTransform.AnchoredPosition = offset.XY;
}
