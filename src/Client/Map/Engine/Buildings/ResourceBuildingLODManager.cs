namespace Skeln.Map;

/// <summary>A resource spot: a main building with smaller ones around it.</summary>
public sealed class ResourceBuildingLODManager : BuildingLODManager
{
    const string MainBuildingName = "mainBuilding";
    const float SpotRadius = 6;

    static readonly List<ResourceBuildingLODManager> allSpots = [];

    bool isInViewport;

    public static void UpdateAllCities(bool forceUpdate, Rect viewport)
    {
        foreach (var spot in allSpots) spot.UpdateCity(forceUpdate, viewport);
    }

    /// <summary>
    /// Sets up all spots of the object. If it has no main building of its own, each of its children is a spot.
    /// </summary>
    public static void InitSceneObjectLOD(SceneObject resourceBuilding)
    {
        foreach (var spot in SpotsOf(resourceBuilding)) spot.GetOrAdd<ResourceBuildingLODManager>().Init();
    }

    public static void UninitSceneObjectLOD(SceneObject resourceBuilding)
    {
        foreach (var spot in SpotsOf(resourceBuilding)) spot.Find<ResourceBuildingLODManager>()?.Cleanup();
    }

    public override void AddCity(IBuildingElement element)
    {
        base.AddCity(element);
        if (IsOpen && !element.isMainBuilding) element.SetVisible(false);
    }

    protected override void OnEnable() => allSpots.Add(this);

    protected override void OnDisable()
    {
        base.OnDisable();
        allSpots.Remove(this);
    }

    /// <summary>Updates a spot when it comes into view, because the camera height may have changed in the meantime.</summary>
    protected override void UpdateCityEnterLeaveViewport(bool isInViewport)
    {
        if (isInViewport && !this.isInViewport) isDirty = true;
        this.isInViewport = isInViewport;
    }

    static IEnumerable<SceneObject> SpotsOf(SceneObject resourceBuilding) =>
        resourceBuilding.FindChild(MainBuildingName) != null ? [resourceBuilding] : resourceBuilding.Children;

    void Init()
    {
        foreach (var building in SceneObject.AllBelow<ResourceBuildingLODControl>()) building.Init(this);
        foreach (var fade in SceneObject.AllBelow<LODFade>()) fade.Init(this);

        if (SceneObject.FindChild(MainBuildingName) is { } main)
            SetCityInfo(main, main.Transform.Position, default, SpotRadius);
        else
            Log.Error("resource spot's main building not found!, there must be a scene object named mainBuilding in template!");
    }
}
