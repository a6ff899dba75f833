using Skeln.Map;

namespace UI;

/// <summary>
/// What lies over the things on the map: names, levels, portraits. Each thing has a widget that follows it over the screen; the pieces of
/// the widgets are copies out of one template and go back into a pool.
/// </summary>
public sealed class UIMapWidgets : MapOverlay, IMapLodChangeHandler
{
    /// <summary>The level of the map from which on the pieces of most things are hidden, so that their widgets aren't made.</summary>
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
    /// Made at its first use. Things that go ask the window stack for it instead: at the logout it has gone before them, and a new one
    /// would stay, deaf to the camera.
    /// </summary>
    public static UIMapWidgets Instance => WndMgr.GetProxy<UIMapWidgets>() ?? WndMgr.AddProxy<UIMapWidgets>();

    public override string assetPath => "Map/ui4109Widgets";

    /// <param name="isForce">Makes it even while the camera is so high that other widgets wait.</param>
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
        widget.SetShown(!entity.IsSwitchedOff);
    }

    /// <summary>Called when a thing looks otherwise, since the player may have switched off only one of its looks.</summary>
    public void ShowWidget(Entity entity) => widgets.GetValueOrDefault(entity.Id)?.SetShown(!entity.IsSwitchedOff);

    public void RemoveWidget(long id)
    {
        waitAddWidgetDic.Remove(id);
        if (widgets.Remove(id, out var widget)) widget.Destroy();
    }

    /// <summary>The thing whose plate is there on the screen: a tap on its name or its level means it, too.</summary>
    public Entity? EntityAt(Vector2 point) => widgets.Values.FirstOrDefault(widget => widget.IsHitBy(point))?.RefEntity;

    /// <summary>Called when the player has switched some kind of thing on or off. The things themselves know already.</summary>
    public void UpdateMapWidgetFilterActivity()
    {
        foreach (var widget in widgets.Values) widget.SetShown(!widget.RefEntity.IsSwitchedOff);
    }

    /// <summary>Makes the widgets that have waited for the camera to come down.</summary>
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
