namespace UI;

// The list of marching line-ups, and sending one.
public sealed partial class UIMainPopup
{
    [Later("Map")] public void InitMainMap() { }
    [Later("Map")] void RegisterEventOnUIMainTroop() { }
    [Later("Map")] void UnRegisterEventOnUIMainTroop() { }
    [Later("Map")] void OnInitializeCity() { }
    [Later("Map")] void UpdateMainTroop() { }
    [Later("Map")] void UpdateTroopsPerSecond() { }
    [Later("Map")] void MapCenterPos() { }
    [Later("Map")] void ClearMainMap() { }
}
