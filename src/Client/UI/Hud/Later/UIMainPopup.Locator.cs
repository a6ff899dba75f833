namespace UI;

// The arrow at the rim of the map that points to the own city.
public sealed partial class UIMainPopup
{
    [Later("Map")] UIBase? m_CityLocator => null;
    [Later("Map")] bool m_IsPlayerCityInView => true;
}
