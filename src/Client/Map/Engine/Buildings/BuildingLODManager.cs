namespace Skeln.Map;

/// <summary>
/// A cluster of buildings on the map. When the camera rises, the buildings grow so that they keep their size on the screen. Of two that
/// overlap, one is hidden, until only the main building is left.
/// </summary>
public abstract partial class BuildingLODManager : Component
{
    const float Tolerance = .0001f;

    readonly List<LODFade> fadeObjects = [];
    IBuilding? mainBuilding;
    bool updatedInThisFrame;

    /// <summary>Reports whether the camera is above the height at which the main building starts growing. May repeat the value.</summary>
    public event Action<bool>? DownScaleEvent;

    /// <summary>Reports whether the camera is above the height at which the main building stops growing.</summary>
    public event Action<bool>? UpScaleEvent;

    /// <summary>Fired after all elements have been updated.</summary>
    public event Action? DoUpdateEvent;

    /// <summary>Makes the next <see cref="UpdateCity"/> update all elements, regardless of the camera.</summary>
    public bool isDirty { get; set; } = true;

    public bool isPlayerCity { get; set; }
    public Vector3 position => Transform.Position;
    public float cityRadius { get; private set; }

    /// <summary>The elements without the wall.</summary>
    protected List<IBuildingElement> mCities { get; } = [];

    /// <summary>All elements, including the wall.</summary>
    protected List<IBuildingElement> mAllObjects { get; } = [];

    /// <summary>Shows only main buildings, regardless of the camera height.</summary>
    protected bool mOnlyShowMainCity { get; set; }

    /// <param name="mainBuildingEndPos">The main building's final position, in the cluster's local space.</param>
    public void SetCityInfo(SceneObject mainBuilding, Vector3 mainBuildingStartPos, Vector3 mainBuildingEndPos, float cityRadius)
    {
        this.cityRadius = cityRadius;
        mainBuilding.Transform.Position = mainBuildingStartPos;
        ReSetCityInfo(mainBuilding);

        var main = this.mainBuilding!;
        var range = main.GetCameraHeightRange();
        SetAllHeights(range);

        var movesAt = new Vector2(range.X, main.GetMaxCameraHeightWhenCityIsInCenter());
        main.body.SetMoveInfo(mainBuilding.Transform, mainBuildingStartPos, mainBuildingEndPos, movesAt, Transform);
    }

    /// <summary>Makes a building the main one, without changing how it moves.</summary>
    public void ReSetCityInfo(SceneObject mainBuilding)
    {
        ReleaseMainBuilding();
        this.mainBuilding = mainBuilding.Get<IBuilding>();
        this.mainBuilding.PassLowerHeightLimitEvent += OnDownScaleChange;
        this.mainBuilding.PassUpperHeightLimitEvent += OnUpScaleChange;
        this.mainBuilding.SetVisible(true);
        isDirty = true;
    }

    public void SetCityStartPosition(Vector3 worldStartPos) => mainBuilding?.body.SetCityStartPosition(worldStartPos);

    public void Cleanup()
    {
        ReleaseMainBuilding();
        foreach (var element in mAllObjects.ToArray()) element.Uninit();
        ResetCameraState();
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

    /// <summary>Called once per frame.</summary>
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
        if (forceUpdate || BuildingLODManagerUpdateDataCache.isValidUpperHeight) FollowView(viewport);
        UpdateFading();
    }

    /// <summary>Updates all elements, at most once per frame.</summary>
    protected void DoUpdateCity()
    {
        if (updatedInThisFrame) return;

        updatedInThisFrame = true;

        // The events for passed height limits may remove buildings during this loop.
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

    protected virtual void OnDownScaleChange(float cameraHeight, bool cameraRising) => DownScaleEvent?.Invoke(cameraRising);
    protected virtual void OnUpScaleChange(float cameraHeight, bool cameraRising) => UpScaleEvent?.Invoke(cameraRising);

    void UpdateFading()
    {
        bool hasHeightChanged = MathF.Abs(MapCameraMgr.currentCameraHeight - MapCameraMgr.lastCameraHeight) > Tolerance;
        if (!hasHeightChanged) return;

        foreach (var fade in fadeObjects) fade.UpdateAlpha();
    }

    void ReleaseMainBuilding()
    {
        mainBuilding?.PassLowerHeightLimitEvent -= OnDownScaleChange;
        mainBuilding?.PassUpperHeightLimitEvent -= OnUpScaleChange;
        mainBuilding = null;
    }
}
