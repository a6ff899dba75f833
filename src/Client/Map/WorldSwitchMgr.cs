using Skeln.Map;

namespace Q5;

public enum WorldTypeEnum { NONE, CITY, WORLD, WORLDEditor }

/// <summary>Which of the two is shown: the player's board, or the world map. All that behaves differently there asks here.</summary>
public sealed class WorldSwitchMgr : SessionIns<WorldSwitchMgr>
{
    const string LandSetting = "camera_setting";
    const string CityHeight = "city_world";

    readonly Dictionary<(string Setting, string Height), float> defaultCameraHeights = [];

    Action? worldSwitchAction;
    bool hasBeenThere;

    /// <summary>Whether the board's camera was at work when the map was opened, and so goes on afterwards.</summary>
    bool wasBoardSeen;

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

    /// <summary>Whether the player is at the map. Behind the board it goes on, unseen and unheard.</summary>
    public bool IsMapShown => ShowWorldType == WorldTypeEnum.WORLD;

    /// <summary>How high the camera stood when the player first came to his city on the map; 0 before.</summary>
    public float GetDefaultCameraHeight(string settingName, string cameraSettingName) =>
        defaultCameraHeights.GetValueOrDefault((settingName, cameraSettingName));

    /// <summary>Runs once, when the camera has reached its place on the map after the next change.</summary>
    public void AddWolrdSwitchAction(Action action) => worldSwitchAction += action;

    public void WorldSwitchDoneAction()
    {
        var actions = worldSwitchAction;
        worldSwitchAction = null;
        actions?.Invoke();
    }

    protected override void OnSessionEnd() => ShowCamera(false);

    void SwitchWorld(WorldTypeEnum worldType)
    {
        if (worldType == WorldTypeEnum.CITY) ShowCity();
        if (worldType != WorldTypeEnum.WORLD) return;

        bool isMapReady = !Q5R8Config.I.Map_Delay_Init || MapDelayInitMgr.I.MapInitStatus == ModuleInitStatus.INIT_DONE;
        if (isMapReady)
            ShowWorld();
        else
            MapDelayInitMgr.I.UpdateMapModule(ShowWorldIfWanted);
    }

    /// <summary>Called when the map has started. The player may have gone back to his board meanwhile.</summary>
    void ShowWorldIfWanted()
    {
        if (ShowWorldType == WorldTypeEnum.WORLD) ShowWorld();
    }

    void ShowCity()
    {
        RMap.MapClickEnable = false;
        RMap.ForgetJump();
        WndMgr.GetProxy<UIMapWidgets>()?.Active = false;
        WndMgr.GetProxy<UIFightHead>()?.Active = false;
        WndMgr.Hide<UIFloatingDamages>();
        UISearchArrow.ShowSearchArror(false);
        foreach (var entity in RMapEntityManager.I.Entities) entity.ClearAllAudios();
        ShowCamera(false);
    }

    void ShowWorld()
    {
        RMap.MapClickEnable = true;
        UIMapWidgets.Instance.Active = true;
        UIFightHead.I.Active = true;
        if (!Q5R8Config.I.IsQ5R8) WndMgr.Show<UIFloatingDamages>();
        UISearchArrow.ShowSearchArror(true);
        ShowCamera(true);
        foreach (var entity in RMapEntityManager.I.Entities) entity.OnMapShown();
        GoToStart();
        CityDefenseGameData.I.CheckCityReSet();

        // The first sight of the land is an event; later changes are to be quick.
        if (!hasBeenThere)
            CloudEffectManager.I.PlayerCloudEffect(PlayCloudEffectType.Open, openShop: false);
        hasBeenThere = true;
    }

    /// <summary>The map covers the board, whose camera may rest meanwhile if it was at work.</summary>
    void ShowCamera(bool ofMap)
    {
        MapMgr.SetCameraEnable(ofMap);
        if (GameInstance.MainCamera.Alive is not { } board) return;

        if (ofMap) wasBoardSeen = board.Enabled;
        if (wasBoardSeen) board.Enabled = !ofMap;
    }

    /// <summary>Brings the camera over the player's city, or to where a window has asked to begin.</summary>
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
