using Skeln.Map;

namespace UI;

/// <summary>
/// Names, levels and portraits next to the entities on the map. Entities of most types have a widget that follows them on the screen. The
/// elements of the widgets are cloned from a template and pooled.
/// </summary>
public sealed class UIMapWidgets : MapOverlay, IMapLodChangeHandler
{
    /// <summary>From this level of detail on, most widgets are hidden, so they aren't created.</summary>
    const int FarLod = 5;

    static readonly Dictionary<MapUnitType, Func<Entity, UIMapWidget>> kinds = new()
    {
        [MapUnitPlayerCity] = entity => new UIMapWidgetPlayerCity(entity),
        [MapUnitNpcGatherable] = entity => new UIMapWidgetNpcGather(entity),
        [MapUnitNpcTroop] = entity => new UIMapWidgetNpcTroop(entity),
        [MapUnitPlayerTroop] = entity => new UIMapWidgetPlayerTroop(entity),
        [MapUnitRallyTroop] = entity => new UIMapWidgetRallyTroop(entity),
        [MapUnitPosFav] = entity => new UIMapWidgetCoordsFav(entity),
        [MapUnitCentralCity] = entity => new UIMapWidgetAllianceWarBuilding(entity),
        [MapUnitThroneCity] = entity => new UIMapWidgetThroneWarBuilding(entity),
        [MapUnitFort] = entity => new UIMapWidgetAllianceFortress(entity),
        [MapUnitFlag] = entity => new UIMapWidgetAllianceFortress(entity),
        [MapUnitAltar] = entity => new UIMapWidgetAltarBuilding(entity),
    };

    readonly Dictionary<string, Stack<SceneObject>> widgetElementPools = [];
    readonly Dictionary<long, UIMapWidget> widgets = [];
    readonly Dictionary<long, Entity> waitAddWidgetDic = [];

    [PopupField("Template")] SceneObject widgetTemplate;

    /// <summary>
    /// Created on first use. To remove widgets, use <see cref="WndMgr"/> instead: during a logout, this object may already be destroyed,
    /// and must not be created again.
    /// </summary>
    public static UIMapWidgets Instance => WndMgr.GetProxy<UIMapWidgets>() ?? WndMgr.AddProxy<UIMapWidgets>();

    public override string assetPath => "Map/ui4109Widgets";

    /// <param name="isForce">Whether to create the widget even while the camera is so high that others are delayed.</param>
    public void AddWidget(Entity entity, bool isForce)
    {
        if (widgets.ContainsKey(entity.Id)) return;

        if (!isForce && MapMgr.CurrentLod >= FarLod)
        {
            waitAddWidgetDic[entity.Id] = entity;
            return;
        }

        if (entity.EntityInfo is not { } info || !kinds.TryGetValue(info.type, out var create)) return;

        var widget = create(entity);
        widgets[entity.Id] = widget;
        widget.Load(this);
        widget.SetShown(!entity.IsHiddenByPlayer);
    }

    /// <summary>
    /// Called when the entity's appearance has changed with the camera height, because the filter only hides the icons shown from high up.
    /// </summary>
    public void ShowWidget(Entity entity) => widgets.GetValueOrDefault(entity.Id)?.SetShown(!entity.IsHiddenByPlayer);

    public void RemoveWidget(long id)
    {
        waitAddWidgetDic.Remove(id);
        if (widgets.Remove(id, out var widget)) widget.Destroy();
    }

    /// <summary>Returns the entity whose widget is at this point of the screen, so that taps on its name or level also select it.</summary>
    public Entity? EntityAt(Vector2 point) => widgets.Values.FirstOrDefault(widget => widget.IsHitBy(point))?.RefEntity;

    /// <summary>Called when the player has changed the filter. The entities themselves have already been updated.</summary>
    public void UpdateMapWidgetFilterActivity()
    {
        foreach (var widget in widgets.Values) widget.SetShown(!widget.RefEntity.IsHiddenByPlayer);
    }

    /// <summary>Creates the delayed widgets once the camera is low enough.</summary>
    public void OnLodChange(int lod, float cameraHeight)
    {
        if (lod >= FarLod || waitAddWidgetDic.Count == 0) return;

        var waiting = waitAddWidgetDic.Values.ToArray();
        waitAddWidgetDic.Clear();
        foreach (var entity in waiting) AddWidget(entity, isForce: true);
    }

    internal SceneObject GetWidgetElement(string template, SceneObject parent)
    {
        var pool = PoolOf(template);
        if (!pool.TryPop(out var element))
        {
            element = widgetTemplate.Child(template).Clone();
            element.Name = template;
        }

        element.SetParent(parent, keepPlace: false);
        element.Active = true;
        element.Find<LodActive>()?.Enable();
        element.Find<LodActive>()?.ChangeActive(true);
        return element;
    }

    internal void ReleaseWidgetElement(SceneObject element)
    {
        element.Find<LodActive>()?.Disable();
        element.Active = false;
        element.SetParent(widgetTemplate, keepPlace: false);
        PoolOf(element.Name).Push(element);
    }

    protected override void OnLoad()
    {
        widgetTemplate.Active = false;
        MapLodChangeRegistry.Register(this);
    }

    protected override void RegisterEvent() =>
        RegisterEvent(TEventType.EntityUpdate, (EntityInfo entity) => widgets.GetValueOrDefault(entity.ID)?.Refresh());

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MapLodChangeRegistry.Unregister(this);
        foreach (var widget in widgets.Values) widget.Destroy();
        widgets.Clear();
        waitAddWidgetDic.Clear();
        widgetElementPools.Clear();
    }

    protected override void Follow(float deltaTime)
    {
        if (MapMgr.MapCamera.Alive is not { } camera || canvas.Alive is not { } screen) return;

        float height = MapCameraMgr.currentCameraHeight;
        foreach (var widget in widgets.Values) widget.Follow(camera, screen.RectTransform, height);
    }

    Stack<SceneObject> PoolOf(string template) => widgetElementPools.GetOrAdd(template);
}
