namespace Skeln.Map;

/// <summary>
/// A cluster of buildings on the map. All grow on the ground while the camera rises, so that they keep their size on the screen; those that
/// get in each other's way are hidden, until only the main building is left.
/// </summary>
public abstract partial class BuildingLODManager : Component
{
    const float Tolerance = .0001f;

    readonly List<LODFade> fadeObjects = [];
    IBuilding? mainBuilding;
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

    /// <param name="mainBuildingEndPos">Where the main building stands when only that is left, in the cluster's space.</param>
    public void SetCityInfo(SceneObject mainBuilding, Vector3 mainBuildingStartPos, Vector3 mainBuildingEndPos, float cityRadius)
    {
        this.cityRadius = cityRadius;
        mainBuilding.Transform.Position = mainBuildingStartPos;
        ReSetCityInfo(mainBuilding);

        var main = this.mainBuilding!;
        var range = main.GetCameraHeightRange();
        SetHeightsOfAll(range);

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
        if (forceUpdate || BuildingLODManagerUpdateDataCache.isValidUpperHeight) FollowView(viewport);
        UpdateFading();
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

    protected virtual void OnDownScaleChange(float cameraHeight, bool cameraRising) => DownScaleEvent?.Invoke(cameraRising);
    protected virtual void OnUpScaleChange(float cameraHeight, bool cameraRising) => UpScaleEvent?.Invoke(cameraRising);

    void UpdateFading()
    {
        bool hasHeightChanged = MathF.Abs(MapCameraMgr.currentCameraHeight - MapCameraMgr.lastCameraHeight) > Tolerance;
        if (!hasHeightChanged) return;

        foreach (var fade in fadeObjects) fade.UpdateAlpha();
    }

    void LetGoOfMainBuilding()
    {
        mainBuilding?.PassLowerHeightLimitEvent -= OnDownScaleChange;
        mainBuilding?.PassUpperHeightLimitEvent -= OnUpScaleChange;
        mainBuilding = null;
    }
}
