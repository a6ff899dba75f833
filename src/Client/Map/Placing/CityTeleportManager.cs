using Skeln.Map;

namespace Render;

/// <summary>
/// The player moves his city: a copy of it flies to the wanted place, is dragged about, and its circle tells where it may land. The window
/// that opens with it asks the server, or gives up.
/// </summary>
public sealed class CityTeleportManager : SessionIns<CityTeleportManager>, IMapLodChangeHandler
{
    /// <summary>The copy of the city; null until the camera has arrived.</summary>
    PlacedObject? mainCityBuilding;

    float cityRadius;

    /// <summary>Fired when the copy of the city stands somewhere else.</summary>
    public event Action? CityMove;

    /// <summary>The levels of the map at which one sees where the city may stand.</summary>
    public int MaxShowLod => 4;

    /// <inheritdoc cref="MaxShowLod"/>
    public int MinShowLod => 2;

    /// <summary>Whether the camera is near enough to see what is in the way.</summary>
    public bool IsSeenFromNear => MapMgr.CurrentLod <= MaxShowLod;

    public TeleportType CityTeleportType { get; private set; }

    public bool CityDraging => mainCityBuilding?.IsDragged == true;

    /// <summary>Where the city would land; 0, 0, 0 while there is no copy.</summary>
    public Vector3 TeleportPos => mainCityBuilding?.Site ?? default;

    /// <summary>Whether the player is moving his city, or the camera is still on its way there.</summary>
    public bool IsProcessing { get; private set; }

    /// <summary>False while somebody else's ground is in the way.</summary>
    public bool CanTeleport => !WorldObscaleManager.I.TouchMc;

    /// <summary>Whether the server would let the city land here.</summary>
    public bool IsFree => CanTeleport && RMap.IsFreeGround(TeleportPos, FreeGround.CityRadius) && !IsOnOthersLand;

    /// <summary>
    /// Whether another alliance owns the land, where no city may land. The throne's land takes everybody in while no alliance owns the
    /// throne.
    /// </summary>
    public bool IsOnOthersLand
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
        MessageMgr.RegisterMsg<CoordIsUnionAreaAck>(this, OnLandKnown);
    }

    /// <summary>Begins beside the place where the city stands now.</summary>
    public void StartTeleport(TeleportType cityTeleportType) => StartTeleport(LPlayer.I.GetMainCityPosition(), cityTeleportType);

    /// <summary>Begins where the server has found a place beside the other members of the alliance.</summary>
    public void StartAmongAllies(Coord place) => StartTeleport(new(place.Units.X, 0, place.Units.Z), TeleportTypeAlly);

    public void StartTeleport(Vector3 position, TeleportType cityTeleportType)
    {
        FinishTeleport();

        // The place may have come from the server after the player has gone on to something else.
        if (position == default || !MainTabs.IsAtMap) return;

        CityTeleportType = cityTeleportType;
        cityRadius = LMapEntityManager.I.GetOccupyRadius(LPlayer.I.MainCityID);
        IsProcessing = true;
        EventMgr.FireEvent(TEventType.CityTeleportStep);
        MapMgr.ShowObstacles(true);
        FlyTo(position, () => Arrive(position));
    }

    /// <summary>Brings the camera down to the copy.</summary>
    public void LookAtPlace() => FlyTo(TeleportPos, null);

    public void CancelTeleport() => FinishTeleport();

    /// <summary>Ends the move, whatever has come of it. A second call does no harm.</summary>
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

    /// <summary>Shows the player where his city stands.</summary>
    public void GobackToHome()
    {
        const float moveSeconds = .4f, zoomSeconds = .5f;
        var city = LPlayer.I.GetMainCityPosition();
        MapCameraMgr.MoveCameraToTarget(
            city.X, city.Z, "city_world", moveSeconds, zoomSeconds, null, forceMoving: false, clampToBorder: false);
    }

    /// <summary>The circle goes when the camera rises, since the ground that things take can't be told apart from there.</summary>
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

    /// <summary>Called when the server has said whether a place that the player chose lies on his alliance's land.</summary>
    void OnLandKnown(CoordIsUnionAreaAck answer)
    {
        var place = new Vector3(answer.coord.X / 1000, 0, answer.coord.Z / 1000);
        StartTeleport(place, answer.isUnionArea ? TeleportTypeAlly : TeleportTypeFixed);
    }

    static void FlyTo(Vector3 place, Action? onReach)
    {
        const float seconds = .3f;
        MapCameraMgr.MoveCameraToTarget(place.X, place.Z, "city_out", seconds, seconds, onReach, forceMoving: true, clampToBorder: false);
    }

    void Arrive(Vector3 place)
    {
        // The player may have given up while the camera flew.
        if (!IsProcessing || mainCityBuilding != null) return;

        MakeCopy(place);
        WndMgr.Show<UIBuildingHullTeleport>(new UIBuildingHullTeleportData { cityTeleportType = CityTeleportType });
    }

    void MakeCopy(Vector3 place)
    {
        var home = LPlayer.I.GetMainCityPosition();
        bool isAtHome = Vector3.Distance(place, home) < 1;
        var besideHome = home + new Vector3(cityRadius, 0, 0);

        mainCityBuilding = new PlacedObject(PaleCity(), isAtHome ? besideHome : place, cityRadius);
        mainCityBuilding.Moved += () => CityMove?.Invoke();
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
    }

    static SceneObject PaleCity()
    {
        const float opacity = .8f;
        var dye = MapOwner.DyeOf(LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID));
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

        city.KeepInPicture();
        if (!IsSeenFromNear) return;

        WorldObscaleManager.I.SetCollidePos(city.Site, cityRadius);
        WorldObscaleManager.I.OnUpdate();
        city.IsAllowed = IsFree;
    }
}
