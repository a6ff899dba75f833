namespace Skeln.Map;

/// <summary>
/// A cluster of buildings on the map. All grow on the ground while the camera rises, so that they keep their size on the screen; those that
/// get in each other's way are hidden, until only the main building is left.
/// </summary>
public abstract class BuildingLODManager : Component
{
    const float Tolerance = .0001f;

    /// <summary>A city counts as in view while this circle around it is.</summary>
    const float RealCityRadius = 3;

    /// <summary>The height of the camera from which on only main buildings are seen.</summary>
    static float cityOpenCameraHeight;

    /// <summary>Up to this height all buildings are seen.</summary>
    static float cityCollapseCameraHeight;

    readonly List<LODFade> fadeObjects = [];
    IBuilding? mainBuilding;
    float lastCheckZoom;

    /// <summary>The middle of the view lies in the city.</summary>
    bool isInside;

    bool updatedInThisFrame;

    /// <summary>Fired when the camera passes the height at which the main building begins to grow, with whether the camera rises.</summary>
    public event Action<bool>? DownScaleEvent;

    /// <summary>Fired when the camera passes the height at which the main building stops growing, with whether the camera rises.</summary>
    public event Action<bool>? UpScaleEvent;

    /// <summary>Fired when all elements have followed the camera.</summary>
    public event Action? DoUpdateEvent;

    /// <summary>Makes the next frame update all elements, wherever the camera is.</summary>
    public bool isDirty { get; set; } = true;

    public bool isPlayerCity { get; set; }
    public Vector3 position => Transform.Position;
    public float cityRadius { get; private set; }

    /// <summary>The buildings without the wall.</summary>
    protected List<IBuildingElement> mCities { get; } = [];

    /// <summary>The buildings and the wall.</summary>
    protected List<IBuildingElement> mAllObjects { get; } = [];

    /// <summary>Shows only main buildings, at any height.</summary>
    protected bool mOnlyShowMainCity { get; set; }

    protected static bool IsOpen => MapCameraMgr.currentCameraHeight >= cityOpenCameraHeight;
    protected static bool IsCollapsed => MapCameraMgr.currentCameraHeight <= cityCollapseCameraHeight + Tolerance;

    /// <param name="mainBuildingEndPos">Where the main building stands when only that is left, in the cluster's space.</param>
    public void SetCityInfo(SceneObject mainBuilding, Vector3 mainBuildingStartPos, Vector3 mainBuildingEndPos, float cityRadius)
    {
        this.cityRadius = cityRadius;
        mainBuilding.Transform.Position = mainBuildingStartPos;
        ReSetCityInfo(mainBuilding);

        var main = this.mainBuilding!;
        var range = main.GetCameraHeightRange();
        cityCollapseCameraHeight = range.X;
        cityOpenCameraHeight = range.Y;
        var movesAt = new Vector2(range.X, main.GetMaxCameraHeightWhenCityIsInCenter());
        main.body.SetMoveInfo(mainBuilding.Transform, mainBuildingStartPos, mainBuildingEndPos, movesAt, Transform);
    }

    /// <summary>Makes another object the main building.</summary>
    public void ReSetCityInfo(SceneObject mainBuilding)
    {
        LetGoOfMainBuilding();
        this.mainBuilding = mainBuilding.Get<IBuilding>();
        this.mainBuilding.PassLowerHeightLimitEvent += OnDownScaleChange;
        this.mainBuilding.PassUpperHeightLimitEvent += OnUpScaleChange;
        this.mainBuilding.SetVisible(true);
        isDirty = true;
    }

    public void SetCityStartPosition(Vector3 worldStartPos) => mainBuilding?.body.SetCityStartPosition(worldStartPos);

    public void Cleanup()
    {
        LetGoOfMainBuilding();
        foreach (var element in mAllObjects.ToArray()) element.Uninit();
        ForgetCamera();
    }

    public void AddFadeObject(LODFade fade) => fadeObjects.Add(fade);
    public void RemoveFadeObject(LODFade fade) => fadeObjects.Remove(fade);

    public virtual void AddCity(IBuildingElement element)
    {
        if (element is not CityWall) mCities.Add(element);
        mAllObjects.Add(element);
        isDirty = true;
    }

    public void RemoveCity(IBuildingElement element)
    {
        mCities.Remove(element);
        mAllObjects.Remove(element);
    }

    public bool IsInViewport(float radius, Rect viewport) =>
        Utils.IsRectCircleIntersected(viewport.X, viewport.Y, viewport.Max.X, viewport.Max.Y, position.X, position.Z, radius);

    /// <summary>Called once a frame.</summary>
    public void UpdateCity(bool forceUpdate, Rect viewport)
    {
        updatedInThisFrame = false;
        if (mainBuilding == null) return;

        if (isDirty)
        {
            isDirty = false;
            DoUpdateCity();
            return;
        }

        if (MapModule.useNewCameraHeightAutoUpdateAlgorithm) UpdateCameraTargetHeight();
        UpdateCityEnterLeaveViewport(IsInViewport(RealCityRadius, viewport));
        if (forceUpdate || BuildingLODManagerUpdateDataCache.isValidUpperHeight)
        {
            bool isInView = IsInViewport(cityRadius, viewport);
            UpdateCitiesInViewport(isInView);
            UpdateCityState();
            if (BuildingLODManagerUpdateDataCache.isValidLowerHeight && (isPlayerCity || isInView))
                FollowZoom();
        }

        bool hasHeightChanged = MathF.Abs(MapCameraMgr.currentCameraHeight - MapCameraMgr.lastCameraHeight) > Tolerance;
        if (!hasHeightChanged) return;

        foreach (var fade in fadeObjects) fade.UpdateAlpha();
    }

    /// <summary>Updates all elements, once a frame at most.</summary>
    protected void DoUpdateCity()
    {
        if (updatedInThisFrame) return;

        updatedInThisFrame = true;

        // Whoever hears that a limit was passed may take buildings away.
        for (int i = mCities.Count - 1; i >= 0; i--)
        {
            if (i < mCities.Count) mCities[i].UpdateCity();
        }

        if (mOnlyShowMainCity)
            ShowOnlyMainBuildings(mCities);
        else
            CheckCityCollision();

        DoUpdateEvent?.Invoke();
    }

    /// <summary>Forgets where the camera is, which may go anywhere while the cluster is hidden.</summary>
    protected override void OnDisable() => ForgetCamera();

    protected virtual void OnDownScaleChange(float cameraHeight, bool cameraRising) => DownScaleEvent?.Invoke(cameraRising);
    protected virtual void OnUpScaleChange(float cameraHeight, bool cameraRising) => UpScaleEvent?.Invoke(cameraRising);
    protected virtual void UpdateCitiesInViewport(bool isInViewport) { }
    protected virtual void UpdateCityEnterLeaveViewport(bool isInViewport) { }

    /// <summary>Called when the middle of the view comes into the city.</summary>
    protected virtual void EnterCity() { }

    /// <summary>Called when the middle of the view leaves the city.</summary>
    protected virtual void LeaveCity() { }

    protected virtual void CheckCityCollision()
    {
        if (IsOpen)
        {
            ShowOnlyMainBuildings(mAllObjects);
        }
        else if (IsCollapsed)
        {
            ShowAll();
        }
        else
        {
            foreach (var element in mAllObjects) Resolve(element);
        }
    }

    protected void ShowAll()
    {
        foreach (var element in mAllObjects) element.SetVisible(true);
    }

    /// <summary>
    /// Hides the element if it touches one that it has to give way to, else those that it touches. While the camera rises, nothing that was
    /// hidden comes back.
    /// </summary>
    protected void Resolve(IBuildingElement element)
    {
        bool isHidden = false;
        foreach (var other in mAllObjects)
        {
            if (other == element || !IsObjectHit(element, other)) continue;

            OnTouched(other);
            if (!other.isVisible) continue;

            if (element.GetPriority() >= other.GetPriority())
            {
                element.SetVisible(false);
                isHidden = true;
            }
            else if (element.isVisible)
            {
                other.SetVisible(false);
            }
        }

        bool isRising = MapCameraMgr.currentCameraHeight > MapCameraMgr.lastCameraHeight;
        if (!isHidden && !isRising) element.SetVisible(true);
    }

    protected virtual void OnTouched(IBuildingElement other) { }

    protected virtual bool IsObjectHit(IBuildingElement a, IBuildingElement b)
    {
        if (a is IBuilding first && b is IBuilding second)
            return IsHit(first.colliderCenter, first.scaledColliderRadius, second.colliderCenter, second.scaledColliderRadius);

        return IsWallHit(a, b) || IsWallHit(b, a);
    }

    /// <summary>False also when the first isn't the wall, or the second no building.</summary>
    static bool IsWallHit(IBuildingElement first, IBuildingElement second)
    {
        if ((first as CityWall).Alive is not { } wall || second is not IBuilding building) return false;

        // The main building crosses the wall's middle on its way.
        bool isOnItsWay = building.isMainBuilding && MapModule.hideWallWhenMainBuildingAtFinalPosition && !building.isAtFinalPosition;
        return !isOnItsWay && wall.IsCollideWithCircle(building.colliderCenter, building.scaledColliderRadius);
    }

    /// <summary>Touching counts; what has no size touches nothing.</summary>
    protected static bool IsHit(Vector3 center0, float radius0, Vector3 center1, float radius1) =>
        radius0 != 0 && radius1 != 0 && Vector3.DistanceSquared(center0, center1) <= (radius0 + radius1) * (radius0 + radius1);

    static void ShowOnlyMainBuildings(List<IBuildingElement> elements)
    {
        foreach (var element in elements) element.SetVisible(element.isMainBuilding);
    }

    void FollowZoom()
    {
        float zoom = Map.currentMap!.GetZoom();
        if (MathF.Abs(zoom - lastCheckZoom) <= Tolerance) return;

        lastCheckZoom = zoom;
        DoUpdateCity();
    }

    void UpdateCityState()
    {
        bool wasInside = isInside;
        isInside = Vector3.Distance(Map.currentMap!.viewCenter, position) <= cityRadius;
        if (isInside == wasInside) return;

        if (isInside)
            EnterCity();
        else
            LeaveCity();
    }

    /// <summary>Lets the camera go lower over a city than over the open land. In a ring around it that limit changes evenly.</summary>
    void UpdateCameraTargetHeight()
    {
        var setting = MapCameraMgr.cameraSetting;
        float beyond = Vector3.Distance(Map.currentMap!.viewCenter, position) - cityRadius;
        float ring = setting.cameraRisingTransitionSize;
        float height = float.Lerp(setting.cameraMinHeight, setting.cameraWorldMapMinHeight, Math.Clamp(beyond / ring, 0, 1));
        MapCameraMgr.SetAutoUpdateTargetHeight(height, StateAt(beyond, ring));
    }

    static CameraAutoUpdateState StateAt(float beyondCity, float ring)
    {
        if (beyondCity <= 0) return CameraAutoUpdateState.InCityRange;
        return beyondCity >= ring ? CameraAutoUpdateState.InWorld : CameraAutoUpdateState.InTransitionRange;
    }

    void ForgetCamera()
    {
        isInside = false;
        lastCheckZoom = 0;
    }

    void LetGoOfMainBuilding()
    {
        mainBuilding?.PassLowerHeightLimitEvent -= OnDownScaleChange;
        mainBuilding?.PassUpperHeightLimitEvent -= OnUpScaleChange;
        mainBuilding = null;
    }
}
