using Skeln.Map;

namespace Render;

/// <summary>
/// Lets the player move their city: they drag a copy of it across the map, whose circle shows whether the city can be placed there. A
/// window opens at the same time, to confirm or cancel.
/// </summary>
public sealed class CityTeleportManager : SessionIns<CityTeleportManager>, IMapLodChangeHandler
{
    /// <summary>The copy of the city, which is created when the camera has arrived.</summary>
    PlacedObject? mainCityBuilding;

    float cityRadius;

    /// <summary>Fired when the copy of the city has been moved.</summary>
    public event Action? CityMove;

    /// <summary>The highest level of detail that shows where the city can be placed.</summary>
    public int MaxShowLod => 4;

    /// <summary>Has no effect. Lower levels of detail also show where the city can be placed.</summary>
    public int MinShowLod => 2;

    /// <summary>Whether the camera is low enough to show obstacles.</summary>
    public bool IsCameraNear => MapMgr.CurrentLod <= MaxShowLod;

    public TeleportType CityTeleportType { get; private set; }

    public bool CityDraging => mainCityBuilding?.IsDragged == true;

    /// <summary>Where the city would land; 0, 0, 0 while there is no copy.</summary>
    public Vector3 TeleportPos => mainCityBuilding?.SnappedPosition ?? default;

    /// <summary>Whether the city is being moved. Already true while the camera is flying to the position.</summary>
    public bool IsProcessing { get; private set; }

    /// <summary>False if the copy overlapped an obstacle at the last update.</summary>
    public bool CanTeleport => !WorldObscaleManager.I.TouchMc;

    /// <summary>Whether the ground is free and doesn't belong to another alliance.</summary>
    public bool IsFree => CanTeleport && RMap.IsFreeGround(TeleportPos, FreeGround.CityRadius) && !IsOnForeignLand;

    /// <summary>
    /// Whether the land belongs to another alliance, where the city can't be placed. The throne's land is available to everyone until an
    /// alliance owns the throne.
    /// </summary>
    public bool IsOnForeignLand
    {
        get
        {
            long owner = TerritoryUtils.TerritoryLayer?.GetTerritoryId(TeleportPos) ?? 0;
            return owner > 0 && owner != LPlayer.I.UnionID;
        }
    }

    public void Init()
    {
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);
        MapLodChangeRegistry.Register(this);
        EventMgr.RegisterEvent(TEventType.CityTeleportAck, () => GameAudio.PlayAudio(AudioID.CityTeleport), this);
        MessageMgr.RegisterMsg<CoordIsUnionAreaAck>(this, OnLandReceived);
    }

    /// <summary>Starts next to the city's current position.</summary>
    public void StartTeleport(TeleportType cityTeleportType) => StartTeleport(LPlayer.I.GetMainCityPosition(), cityTeleportType);

    /// <summary>Starts at a free position found by the server, on the alliance's land or near another member.</summary>
    public void StartNearAllies(Coord place) => StartTeleport(new(place.Units.X, 0, place.Units.Z), TeleportTypeAlly);

    public void StartTeleport(Vector3 position, TeleportType cityTeleportType)
    {
        FinishTeleport();

        // The server may have sent the position after the player has left the map.
        if (position == default || !MainTabs.IsAtMap) return;

        CityTeleportType = cityTeleportType;
        cityRadius = LMapEntityManager.I.GetOccupyRadius(LPlayer.I.MainCityID);
        IsProcessing = true;
        EventMgr.FireEvent(TEventType.CityTeleportStep);
        MapMgr.ShowObstacles(true);
        FlyTo(position, () => OnCameraArrived(position));
    }

    /// <summary>Brings the camera down to the copy.</summary>
    public void FocusCamera() => FlyTo(TeleportPos, null);

    public void CancelTeleport() => FinishTeleport();

    /// <summary>Ends the process, whether or not the city has been moved. Can be called repeatedly.</summary>
    public void FinishTeleport()
    {
        if (!IsProcessing) return;

        IsProcessing = false;
        EventMgr.FireEvent(TEventType.CityTeleportStep);
        mainCityBuilding?.Destroy();
        mainCityBuilding = null;
        MapMgr.ShowObstacles(false);
        WorldObscaleManager.I.Clear();
        MapCameraMgr.EnableCameraDrag(true);
    }

    /// <summary>Moves the camera to the player's city.</summary>
    public void GobackToHome()
    {
        const float moveSeconds = .4f, zoomSeconds = .5f;
        var city = LPlayer.I.GetMainCityPosition();
        MapCameraMgr.MoveCameraToTarget(
            city.X, city.Z, "city_world", moveSeconds, zoomSeconds, null, forceMoving: false, clampToBorder: false);
    }

    /// <summary>Hides the circles when the camera is so high that the server doesn't send everything that occupies ground.</summary>
    public void OnLodChange(int lod, float cameraHeight)
    {
        if (mainCityBuilding is not { } city) return;

        city.IsCircleShown = lod <= MaxShowLod;
        if (lod > MaxShowLod) WorldObscaleManager.I.Clear();
    }

    protected override void OnSessionEnd()
    {
        FinishTeleport();
        MapLodChangeRegistry.Unregister(this);
        FrameUpdateMgr.UnregisterLateUpdate(this);
    }

    /// <summary>Called when the server has answered whether the chosen position is on the land of the player's alliance.</summary>
    void OnLandReceived(CoordIsUnionAreaAck answer)
    {
        var place = new Vector3(answer.coord.X / 1000, 0, answer.coord.Z / 1000);
        StartTeleport(place, answer.isUnionArea ? TeleportTypeAlly : TeleportTypeFixed);
    }

    static void FlyTo(Vector3 place, Action? onReach)
    {
        const float seconds = .3f;
        MapCameraMgr.MoveCameraToTarget(place.X, place.Z, "city_out", seconds, seconds, onReach, forceMoving: true, clampToBorder: false);
    }

    void OnCameraArrived(Vector3 place)
    {
        // The player may have cancelled while the camera was moving.
        if (!IsProcessing || mainCityBuilding != null) return;

        CreatePreview(place);
        WndMgr.Show<UIBuildingHullTeleport>(new UIBuildingHullTeleportData { cityTeleportType = CityTeleportType });
    }

    void CreatePreview(Vector3 place)
    {
        var home = LPlayer.I.GetMainCityPosition();
        bool isAtHome = Vector3.Distance(place, home) < 1;
        var besideHome = home + new Vector3(cityRadius, 0, 0);

        mainCityBuilding = new PlacedObject(CreateGhostCity(), isAtHome ? besideHome : place, cityRadius);
        mainCityBuilding.Moved += () => CityMove?.Invoke();
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
    }

    static SceneObject CreateGhostCity()
    {
        const float opacity = .8f;
        var dye = MapOwner.TintOf(LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID));
        var copy = ResourceMgr.LoadSceneObject(RBuildingGuildhall.ModelOf(LPlayer.I.MainCityID))!;
        foreach (var picture in copy.AllBelow<SpriteRenderer>())
        {
            picture.Color = dye with { A = opacity };
            picture.SceneObject.Find<OwnerPicture>()?.Show("mine");
        }

        return copy;
    }

    void LateUpdate(float deltaTime)
    {
        if (mainCityBuilding is not { } city) return;

        city.KeepInView();
        if (!IsCameraNear) return;

        WorldObscaleManager.I.SetCollidePos(city.SnappedPosition, cityRadius);
        WorldObscaleManager.I.OnUpdate();
        city.IsAllowed = IsFree;
    }
}
