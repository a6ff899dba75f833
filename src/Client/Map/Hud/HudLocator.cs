using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Map_Locator")] public HudLocator Locator;

    public void OnPlayerCityEnterLeaveViewport() => Locator.ToggleCityLocator(MapMgr.CurrentLod);
}

/// <summary>At the rim of the map, an arrow that points to the player's city and a button that leads back there.</summary>
public sealed class HudLocator(SceneObject root) : HudPart(root), IMapLodChangeHandler
{
    const int HidingLod = MapDef.LodOfParchment;

    UILocator? cityLocator;

    /// <summary>Whether the city is on the screen. Objects are kept far beyond it.</summary>
    static bool IsPlayerCityInView => CameraTools.IsInCameraView(LPlayer.I.GetMainCityPosition(), MapMgr.MapCamera!);

    /// <summary>Shows it on the map while the city is out of sight, unless the camera is very high or a march is planned.</summary>
    public void ToggleCityLocator(float currentLod)
    {
        bool isLandSeen = !Hud.isCity && MapMgr.IsLoaded() && currentLod < HidingLod;
        bool hasCity = LPlayer.I.MainCityID != 0;
        bool isWanted = isLandSeen && hasCity && !Hud.LineUp.IsChoosing && !IsPlayerCityInView;
        if (isWanted) cityLocator ??= new UILocator(rootObj);
        cityLocator?.SetRootVisible(isWanted);
    }

    public void OnLodChange(int lod, float cameraHeight) => ToggleCityLocator(lod);

    public override void OnSecond() => ToggleCityLocator(MapMgr.CurrentLod);

    public override void OnUpdate(float deltaTime)
    {
        if (!Hud.isCity) cityLocator?.Refresh(Hud.AllianceHelp.Rallies, Hud.Chat.Line?.OpenBubble);
    }

    protected override void OnShown() => MapLodChangeRegistry.Register(this);

    protected override void OnHidden() => MapLodChangeRegistry.Unregister(this);
}
