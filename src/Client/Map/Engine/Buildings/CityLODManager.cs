namespace Skeln.Map;

/// <summary>A player's city on the map. Of several in view only the one nearest to the middle shows more than its main building.</summary>
public class CityLODManager : BuildingLODManager
{
    static readonly List<CityLODManager> mAllCities = [], mCitiesInViewport = [];
    static CityLODManager? mEntered, mLeft;

    /// <summary>By how much the camera rises for each unit of the way out of a city, and how fast: from the highest height to the lowest.</summary>
    static Vector2 mXZDistanceAndHeightRatioRange = new(2), mCameraRisingSpeedRange = new(20);

    CityWall? mCityWall;
    SceneObject[] mDecorations = [];
    bool mIsInViewport;

    /// <summary>The player's own city has come into view, or left it.</summary>
    public static event Action<bool>? PlayerCityEnterLeaveViewport;

    public enum CityLODState
    {
        /// <summary>All of it can be seen.</summary>
        Expanded,

        /// <summary>Only the main building is left.</summary>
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
            bool showsMore = !value && !IsOpen;
            ShowWall(showsMore);
            SetDecorationsActive(showsMore && IsCollapsed);
        }
    }

    public static void SetCameraRisingParameter(Vector2 xzDistanceAndHeightRatio, Vector2 risingSpeed)
    {
        mXZDistanceAndHeightRatioRange = xzDistanceAndHeightRatio;
        mCameraRisingSpeedRange = risingSpeed;
    }

    public static void UpdateAllCities(bool forceUpdate, Rect viewport)
    {
        UpdateCityInViewportCall();
        mEntered = mLeft = null;
        foreach (var city in mAllCities) city.UpdateCity(forceUpdate, viewport);
        if (mEntered != null) DoEnterCity();
        else if (mLeft != null) DoLeaveCity(mLeft);
    }

    public static CityLODState GetState() => IsCollapsed ? CityLODState.Expanded : IsOpen ? CityLODState.Iconic : CityLODState.Scaling;

    /// <param name="decorations">Shown only while all of the city is.</param>
    public void SetCitySceneObjects(SceneObject wall, params SceneObject[] decorations)
    {
        mDecorations = decorations;
        mCityWall = wall.Find<CityWall>();
        mCityWall.Alive?.Init(this);
        SetDecorationsActive(IsCollapsed);
        isDirty = true;
    }

    public void RemoveWall()
    {
        mCityWall.Alive?.Uninit();
        mCityWall = null;
    }

    public void ShowWall(bool visible) => mCityWall.Alive?.SetVisible(visible);

    public void SetDecorationsActive(bool active)
    {
        foreach (var decoration in mDecorations) decoration.Active = active;
    }

    protected override void OnEnable() => mAllCities.Add(this);

    protected override void OnDisable()
    {
        mAllCities.Remove(this);
        mCitiesInViewport.Remove(this);
        mIsInViewport = false;
    }

    protected override void OnDownScaleChange(float cameraHeight, bool cameraRising)
    {
        SetDecorationsActive(!cameraRising);
        base.OnDownScaleChange(cameraHeight, cameraRising);
    }

    protected override void EnterCity() => mEntered = this;
    protected override void LeaveCity() => mLeft = this;

    protected override void UpdateCitiesInViewport(bool isInViewport)
    {
        if (isPlayerCity || mCitiesInViewport.Contains(this) == isInViewport) return;

        if (isInViewport) mCitiesInViewport.Add(this);
        else mCitiesInViewport.Remove(this);
    }

    protected override void UpdateCityEnterLeaveViewport(bool isInViewport)
    {
        if (mIsInViewport == isInViewport) return;

        mIsInViewport = isInViewport;
        if (isPlayerCity) PlayerCityEnterLeaveViewport?.Invoke(isInViewport);
        else DoUpdateCity();
    }

    static void UpdateCityInViewportCall()
    {
        CityLODManager? nearest = null;
        var middle = Map.currentMap!.viewCenter;
        foreach (var city in mCitiesInViewport)
            if (nearest == null || Vector3.DistanceSquared(city.position, middle) < Vector3.DistanceSquared(nearest.position, middle)) nearest = city;

        foreach (var city in mCitiesInViewport) city.onlyShowMainCity = city != nearest;
    }

    /// <summary>Here the camera may go down to the streets.</summary>
    static void DoEnterCity()
    {
        MapCameraMgr.SetScrollHeightLimit(false);
        if (MapModule.useNewCameraHeightAutoUpdateAlgorithm) return;

        MapCameraMgr.currentMinimumHeight = MapCameraMgr.cameraSetting.cameraMinHeight;
        MapCameraMgr.DisableChangeCameraHeight();
    }

    /// <summary>Over the open land it stays higher, and rises while it is dragged there.</summary>
    static void DoLeaveCity(CityLODManager city)
    {
        MapCameraMgr.SetScrollHeightLimit(true);
        if (MapModule.useNewCameraHeightAutoUpdateAlgorithm) return;

        float height = MapCameraMgr.currentCameraHeight, lowest = MapCameraMgr.cameraSetting.GetOutofCityCameraHeight();
        if (height >= lowest) MapCameraMgr.currentMinimumHeight = lowest;
        if (height > lowest)
            MapCameraMgr.DisableChangeCameraHeight();
        else
            MapCameraMgr.EnableChangeCameraHeight(
                city.position, city.cityRadius, new(MapCameraMgr.cameraSetting.cameraMinHeight, lowest), mXZDistanceAndHeightRatioRange, mCameraRisingSpeedRange);
    }
}

/// <summary>A city with things among its buildings that keep their size on the ground. They are hidden only by what touches them.</summary>
public sealed class CityWithResourceLODManager : CityLODManager
{
    readonly HashSet<IBuildingElement> mTouched = [];

    protected override void CheckCityCollision()
    {
        if (IsOpen || IsCollapsed)
        {
            base.CheckCityCollision();
            return;
        }

        mTouched.Clear();
        foreach (var element in mAllObjects)
            if (element is not IResourceNoLOD) Resolve(element);

        foreach (var element in mAllObjects)
            if (element is IResourceNoLOD && !mTouched.Contains(element)) element.SetVisible(true);
    }

    protected override void OnTouched(IBuildingElement other) => mTouched.Add(other);

    protected override bool IsObjectHit(IBuildingElement a, IBuildingElement b) => a is IBuilding building && b is IResourceNoLOD spot
        ? IsHit(building.colliderCenter, building.scaledColliderRadius, spot.colliderCenter, spot.scaledColliderRadius)
        : base.IsObjectHit(a, b);
}
