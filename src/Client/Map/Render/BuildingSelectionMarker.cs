namespace Render;

/// <summary>Marks the selected building: colours its ground and shows a marker at each corner.</summary>
public sealed class BuildingSelectionMarker : Component
{
    const string Asset = "Assets/q5/Res/Map/CityBuilding/Misc/BuildingSelectionMarker.template";

    public SpriteRenderer[] m_Markers = [];
    public SpriteRenderer m_GroundMask;

    /// <summary>The opacity of the ground, unless <see cref="SetGroundColor"/> takes it from the colour.</summary>
    public float m_Alpha = 1;

    /// <summary>Loads a hidden instance.</summary>
    public static BuildingSelectionMarker Load() => ResourceMgr.LoadSceneObject(Asset)!.Get<BuildingSelectionMarker>();

    /// <param name="groundSize">The width of the building's ground. The corner markers keep their own size.</param>
    public void AttachMarkerToBuilding(Transform buildingRoot, float groundSize)
    {
        SceneObject.SetParent(buildingRoot.SceneObject);
        Transform.LocalPosition = default;
        m_GroundMask.SceneObject.Parent!.Transform.LocalScale = new(groundSize);
        foreach (var marker in m_Markers)
            marker.SceneObject.Parent!.Transform.LocalScale = new(1 / groundSize);
    }

    /// <summary>Detaches the marker from the building. It stays where it is.</summary>
    public void UnattachMarker() => SceneObject.SetParent(null);

    public void ShowMarker() => ToggleMarkers(true);
    public void HideMarker() => ToggleMarkers(false);
    public void ShowGround() => m_GroundMask.SceneObject.Active = true;
    public void HideGround() => m_GroundMask.SceneObject.Active = false;

    public void SetGroundColor(Color color, bool keepAlpha) => m_GroundMask.Color = keepAlpha ? color with { A = m_Alpha } : color;

    public void SetRenderSortingOrder(int order)
    {
        m_GroundMask.SortingOrder = order;
        foreach (var marker in m_Markers) marker.SortingOrder = order;
    }

    void ToggleMarkers(bool shown)
    {
        foreach (var marker in m_Markers) marker.SceneObject.Active = shown;
    }
}
