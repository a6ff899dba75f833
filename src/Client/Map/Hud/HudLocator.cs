using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Map_Locator")] public HudLocator Locator;

    public void OnPlayerCityEnterLeaveViewport() => Locator.ToggleCityLocator(MapMgr.CurrentLod);
}

/// <summary>An arrow at the edge of the map that points to the player's city, with a button to return there.</summary>
public sealed class HudLocator(SceneObject root) : HudPart(root), IMapLodChangeHandler
{
    const int HidingLod = MapDef.ParchmentLod;

    UILocator? cityLocator;

    /// <summary>Whether the city is on the screen. Don't check for its entity, which exists regardless of the view.</summary>
    static bool IsPlayerCityInView => CameraTools.IsInCameraView(LPlayer.I.GetMainCityPosition(), MapMgr.MapCamera!);

    /// <summary>Shows the arrow while the city is off-screen, except while the camera is very high or a march is being planned.</summary>
    public void ToggleCityLocator(float currentLod)
    {
        bool isLandSeen = !Hud.isCity && MapMgr.IsLoaded() && currentLod < HidingLod;
        bool hasCity = LPlayer.I.MainCityID != 0;
        bool isWanted = isLandSeen && hasCity && !Hud.LineUp.IsSelecting && !IsPlayerCityInView;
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
