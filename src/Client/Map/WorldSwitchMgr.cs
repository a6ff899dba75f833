using Skeln.Map;

namespace Q5;

public enum WorldTypeEnum { NONE, CITY, WORLD, WORLDEditor }

/// <summary>Switches between the city and the world map.</summary>
public sealed class WorldSwitchMgr : SessionIns<WorldSwitchMgr>
{
    const string LandSetting = "camera_setting";
    const string CityHeight = "city_world";

    readonly Dictionary<(string Setting, string Height), float> defaultCameraHeights = [];

    Action? worldSwitchAction;
    bool hasVisitedMap;

    /// <summary>Whether the battle camera was enabled when the map was opened, so that it must be enabled again afterwards.</summary>
    bool wasBattleCameraEnabled;

    public WorldTypeEnum ShowWorldType
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            SwitchWorld(value);
        }
    }

    public bool IsMapShown => ShowWorldType == WorldTypeEnum.WORLD;

    /// <summary>Returns a named camera height as it was when the map was first opened at the player's city; 0 if unknown.</summary>
    public float GetDefaultCameraHeight(string settingName, string cameraSettingName) =>
        defaultCameraHeights.GetValueOrDefault((settingName, cameraSettingName));

    /// <summary>Adds an action that runs once, after the next switch to the map, when the camera has arrived.</summary>
    public void AddWolrdSwitchAction(Action action) => worldSwitchAction += action;

    public void WorldSwitchDoneAction()
    {
        var actions = worldSwitchAction;
        worldSwitchAction = null;
        actions?.Invoke();
    }

    protected override void OnSessionEnd() => SwitchCamera(false);

    void SwitchWorld(WorldTypeEnum worldType)
    {
        if (worldType == WorldTypeEnum.CITY) ShowCity();
        if (worldType != WorldTypeEnum.WORLD) return;

        bool isMapReady = !Q5R8Config.I.Map_Delay_Init || MapDelayInitMgr.I.MapInitStatus == ModuleInitStatus.INIT_DONE;
        if (isMapReady)
            ShowWorld();
        else
            MapDelayInitMgr.I.UpdateMapModule(ShowWorldIfSelected);
    }

    /// <summary>Called when the map has been initialised. The player may have returned to the city in the meantime.</summary>
    void ShowWorldIfSelected()
    {
        if (ShowWorldType == WorldTypeEnum.WORLD) ShowWorld();
    }

    void ShowCity()
    {
        RMap.MapClickEnable = false;
        RMap.CancelJump();
        WndMgr.GetProxy<UIMapWidgets>()?.Active = false;
        WndMgr.GetProxy<UIFightHead>()?.Active = false;
        WndMgr.Hide<UIFloatingDamages>();
        UISearchArrow.ShowSearchArror(false);
        foreach (var entity in RMapEntityManager.I.Entities) entity.ClearAllAudios();
        SwitchCamera(false);
    }

    void ShowWorld()
    {
        RMap.MapClickEnable = true;
        UIMapWidgets.Instance.Active = true;
        UIFightHead.I.Active = true;
        if (!Q5R8Config.I.IsQ5R8) WndMgr.Show<UIFloatingDamages>();
        UISearchArrow.ShowSearchArror(true);
        SwitchCamera(true);
        foreach (var entity in RMapEntityManager.I.Entities) entity.OnMapShown();
        GoToStart();
        CityDefenseGameData.I.CheckCityReSet();

        // Only the first visit of a session has an effect, so that later ones are quick.
        if (!hasVisitedMap)
            CloudEffectManager.I.PlayerCloudEffect(PlayCloudEffectType.Open, openShop: false);
        hasVisitedMap = true;
    }

    /// <summary>Switches between the map's camera and the battle camera.</summary>
    void SwitchCamera(bool ofMap)
    {
        MapMgr.SetCameraEnable(ofMap);
        if (GameInstance.MainCamera.Alive is not { } board) return;

        if (ofMap) wasBattleCameraEnabled = board.Enabled;
        if (wasBattleCameraEnabled) board.Enabled = !ofMap;
    }

    /// <summary>Moves the camera to the player's city, or to <see cref="UIMainPopup.worldMapInitPos"/> if that is set.</summary>
    void GoToStart()
    {
        if (!MapMgr.IsLoaded()) return;

        if (UIMainPopup.I is { worldMapInitPos: var place } hud && place != Vector3.Zero)
        {
            hud.worldMapInitPos = default;
            MapCameraMgr.MoveCameraToTargetInstantly(place, WorldSwitchDoneAction);
            return;
        }

        var city = LPlayer.I.GetMainCityPosition();
        MapCameraMgr.SetActiveCameraSetting(LandSetting);
        MapCameraMgr.MoveCameraToTarget(
            city.X, city.Z, CityHeight, moveDuration: 0, zoomDuration: 0, WorldSwitchDoneAction, forceMoving: true, clampToBorder: false);
        defaultCameraHeights.TryAdd((LandSetting, CityHeight), MapCameraMgr.GetCameraHeight(CityHeight));
    }
}
