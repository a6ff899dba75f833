namespace UI;

// The small map that shows while the camera is at its full height.
public sealed partial class UIMainPopup
{
    [Later("Map")] void InitMainWorldMiniMap() { }
    [Later("Map")] void RegisterEventOnUIMainWorldMiniMap() { }
    [Later("Map")] void UnRegisterEventOnUIMainWorldMiniMap() { }
    [Later("Map")] void ClearMainWorldMiniMap() { }
}
