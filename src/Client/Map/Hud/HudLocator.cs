using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Map_Locator")] public HudLocator Locator;

    public void OnPlayerCityEnterLeaveViewport() => Locator.ToggleCityLocator(MapMgr.CurrentLod);
}

/// <summary>The arrow at the rim of the map that points to the own city.</summary>
public sealed class HudLocator(SceneObject root) : HudPart(root)
{
    const int s_LocatorHideLOD = 10;

    [Later("Map")] UIBase? m_CityLocator => null;
    [Later("Map")] bool m_IsPlayerCityInView => true;

    /// <summary>The arrow shows on the map while the city is out of sight, unless the camera is very high.</summary>
    public void ToggleCityLocator(float currentLod)
    {
        if (m_CityLocator is not { } locator) return;

        bool isWanted = !m_IsPlayerCityInView && currentLod < s_LocatorHideLOD;
        if (locator.IsShow && !isWanted)
        {
            locator.Hide();
        }
        else if (!locator.IsShow && isWanted && !Hud.isCity)
        {
            locator.Show();
            locator.UpdateEnable = true;
        }
    }
}
