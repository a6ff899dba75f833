namespace Skeln.Map;

/// <summary>
/// A player's city on the map. Of the other players' cities in view, only the one closest to the centre shows more than its main building.
/// Only the offline map for map designers creates such a city.
/// </summary>
public class CityLODManager : BuildingLODManager
{
    static readonly List<CityLODManager> allCities = [];
    static readonly List<CityLODManager> citiesInViewport = [];

    // The city that the centre of the view entered in this frame, and the one that it left.
    static CityLODManager? entered;
    static CityLODManager? left;

    /// <summary>
    /// How much the camera rises per unit of distance when it moves out of a city. X applies at the maximum height, Y at the minimum.
    /// </summary>
    static Vector2 xzDistanceAndHeightRatioRange = new(2);

    /// <summary>How fast the camera rises there, in units per second. X applies at the maximum height, Y at the minimum.</summary>
    static Vector2 cameraRisingSpeedRange = new(20);

    CityWall? cityWall;
    SceneObject[] decorations = [];
    bool isInViewport;

    /// <summary>Fired when the player's own city enters the viewport (true) or leaves it (false).</summary>
    public static event Action<bool>? PlayerCityEnterLeaveViewport;

    public enum CityLODState
    {
        /// <summary>The camera is low enough to show whole cities.</summary>
        Expanded,

        /// <summary>The camera is so high that only main buildings are visible.</summary>
        Iconic,

        Scaling,
    }

    public bool onlyShowMainCity
    {
        get => mOnlyShowMainCity;
        set
        {
            if (mOnlyShowMainCity == value) return;

            mOnlyShowMainCity = value;
            isDirty = true;
            ShowSurroundings();
        }
    }

    public static void SetCameraRisingParameter(Vector2 xzDistanceAndHeightRatio, Vector2 risingSpeed)
    {
        xzDistanceAndHeightRatioRange = xzDistanceAndHeightRatio;
        cameraRisingSpeedRange = risingSpeed;
    }

    public static void UpdateAllCities(bool forceUpdate, Rect viewport)
    {
        UpdateCityInViewportCall();

        entered = null;
        left = null;
        foreach (var city in allCities) city.UpdateCity(forceUpdate, viewport);

        if (entered != null)
            DoEnterCity();
        else if (left != null)
            DoLeaveCity(left);
    }

    public static CityLODState GetState()
    {
        if (IsCollapsed) return CityLODState.Expanded;
        return IsOpen ? CityLODState.Iconic : CityLODState.Scaling;
    }

    /// <param name="decorations">Objects that are hidden when the camera rises and the buildings start growing.</param>
    public void SetCitySceneObjects(SceneObject wall, params SceneObject[] decorations)
    {
        this.decorations = decorations;
        cityWall = wall.Find<CityWall>();
        cityWall.Alive?.Init(this);
        ShowSurroundings();
        isDirty = true;
    }

    public void RemoveWall()
    {
        cityWall.Alive?.Uninit();
        cityWall = null;
    }

    public void ShowWall(bool visible) => cityWall.Alive?.SetVisible(visible);

    public void SetDecorationsActive(bool active)
    {
        foreach (var decoration in decorations) decoration.Active = active;
    }

    protected override void OnEnable() => allCities.Add(this);

    protected override void OnDisable()
    {
        base.OnDisable();
        allCities.Remove(this);
        citiesInViewport.Remove(this);
        isInViewport = false;
    }

    protected override void OnDownScaleChange(float cameraHeight, bool cameraRising)
    {
        SetDecorationsActive(!cameraRising);
        base.OnDownScaleChange(cameraHeight, cameraRising);
    }

    protected override void EnterCity() => entered = this;
    protected override void LeaveCity() => left = this;

    protected override void UpdateCitiesInViewport(bool isInViewport)
    {
        if (isPlayerCity || citiesInViewport.Contains(this) == isInViewport) return;

        if (isInViewport)
            citiesInViewport.Add(this);
        else
            citiesInViewport.Remove(this);
    }

    protected override void UpdateCityEnterLeaveViewport(bool isInViewport)
    {
        if (this.isInViewport == isInViewport) return;

        this.isInViewport = isInViewport;
        if (isPlayerCity)
            PlayerCityEnterLeaveViewport?.Invoke(isInViewport);
        else
            DoUpdateCity();
    }

    /// <summary>
    /// Shows or hides the wall and the decorations. The regular updates ignore the wall while <see cref="onlyShowMainCity"/> is set.
    /// </summary>
    void ShowSurroundings()
    {
        bool showsMore = !mOnlyShowMainCity && !IsOpen;
        ShowWall(showsMore);
        SetDecorationsActive(showsMore && IsCollapsed);
    }

    /// <summary>
    /// Of the other players' cities in view, lets only the one closest to the centre show more than its main building.
    /// </summary>
    static void UpdateCityInViewportCall()
    {
        CityLODManager? nearest = null;
        var middle = Map.currentMap!.viewCenter;
        foreach (var city in citiesInViewport)
        {
            if (nearest == null || Vector3.DistanceSquared(city.position, middle) < Vector3.DistanceSquared(nearest.position, middle))
                nearest = city;
        }

        foreach (var city in citiesInViewport) city.onlyShowMainCity = city != nearest;
    }

    /// <summary>Lets the camera go lower over the city.</summary>
    static void DoEnterCity()
    {
        MapCameraMgr.SetScrollHeightLimit(false);
        if (MapModule.useNewCameraHeightAutoUpdateAlgorithm) return;

        MapCameraMgr.currentMinimumHeight = MapCameraMgr.cameraSetting.cameraMinHeight;
        MapCameraMgr.DisableChangeCameraHeight();
    }

    /// <summary>Keeps the camera higher over open land, and lets it rise while it is dragged there.</summary>
    static void DoLeaveCity(CityLODManager city)
    {
        MapCameraMgr.SetScrollHeightLimit(true);
        if (MapModule.useNewCameraHeightAutoUpdateAlgorithm) return;

        float height = MapCameraMgr.currentCameraHeight;
        float lowest = MapCameraMgr.cameraSetting.GetOutofCityCameraHeight();
        if (height >= lowest) MapCameraMgr.currentMinimumHeight = lowest;
        if (height > lowest)
        {
            MapCameraMgr.DisableChangeCameraHeight();
        }
        else
        {
            MapCameraMgr.EnableChangeCameraHeight(
                city.position, city.cityRadius, new(MapCameraMgr.cameraSetting.cameraMinHeight, lowest), xzDistanceAndHeightRatioRange,
                cameraRisingSpeedRange);
        }
    }
}
