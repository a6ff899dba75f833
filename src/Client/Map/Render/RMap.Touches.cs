using Skeln.Map;

namespace Render;

// Taps on the map: what they hit, and who is notified.
static partial class RMap
{
    /// <summary>The highest level of the map for long taps. From higher up, taps on free ground usually move the camera there.</summary>
    const int MaxGroundLod = 3;

    static readonly OrderedDictionary<object, Action<Vector3>> clickHandlers = [];

    static Vector3 lastClickPosition;

    public static bool MapClickEnable { get; set; }

    /// <summary>Whether taps choose where to place something, regardless of what is already there.</summary>
    internal static bool IsPlacing => CityTeleportManager.I.IsProcessing || MapPlacerManager.I.IsProcessing;

    static bool AcceptsClicks => MapClickEnable && WorldSwitchMgr.I.ShowWorldType != WorldTypeEnum.CITY;

    public static Vector3 GetLastClickPosition() => lastClickPosition;

    /// <summary>
    /// The handler is called for all taps while something is being placed, and otherwise for taps on the ground from close up, unless they
    /// close a popup.
    /// </summary>
    public static void RegisterMapClick(object owner, Action<Vector3> handler) => clickHandlers[owner] = handler;

    public static void UnregisterMapClick(object owner) => clickHandlers.Remove(owner);

    public static bool IsPointInMapField(float x, float z) =>
        x >= MapMgr.MinSize && x <= MapMgr.MaxSize && z >= MapMgr.MinSize && z <= MapMgr.MaxSize;

    /// <summary>
    /// Whether the ground is suitable for an object of this radius, regardless of who owns the land and what already stands there.
    /// </summary>
    public static bool IsFreeGround(Vector3 place, float radius) =>
        FreeGround.IsInField(place.X, place.Z) && !MapMgr.IsIntersectWithObstacle(place.X, place.Z, radius);

    /// <summary>
    /// Returns the entity that a tap on this point of the ground hits. If there are several, returns the one closest to the camera.
    /// </summary>
    public static Entity? EntityAt(Vector3 ground)
    {
        Entity? found = null;
        foreach (var entity in RMapEntityManager.I.Entities)
        {
            if (entity.IsHitBy(ground) && (found == null || entity.VisualPosition.Z < found.VisualPosition.Z))
                found = entity;
        }

        return found;
    }

    /// <summary>Returns the entity under a finger, which may touch its picture or its widget.</summary>
    public static Entity? EntityUnder(Vector2 finger) =>
        EntityAt(MapMgr.ConvertScreenPositionToWorldPosition(finger)) ?? UIMapWidgets.Instance.EntityAt(finger);

    /// <summary>Returns what the mouse can do at this point: click an entity, or drag the map.</summary>
    static Reach ReachAt(Vector2 point, SceneObject? over)
    {
        if (!AcceptsClicks) return Hand.None;
        if (!IsPlacing && !TouchManager.BlocksClick(point, over) && EntityUnder(point) is { } entity)
            return new(Hand.Click, entity.Picture);

        return TouchManager.BlocksDrag(point, over) ? Hand.None : Hand.Drag;
    }

    static void OnMapClick(Gesture gesture)
    {
        if (!AcceptsClicks || gesture is not OneFingerTapGesture { state: GestureState.Ending } tap) return;

        bool hasClosed = TabWindows.CloseOnOutsideClick(WORLD);
        var place = MapMgr.ConvertScreenPositionToWorldPosition(tap.position);
        lastClickPosition = place;

        if (IsPlacing)
            OnGroundClick(place);
        else if (EntityUnder(tap.position) is { } entity)
            OnEntityClick(entity);
        else if (!hasClosed)
            OnEmptyClick(place);
    }

    /// <summary>From close up, the tap applies to the ground. From higher up, it moves the camera down.</summary>
    static void OnEmptyClick(Vector3 place)
    {
        bool isOnParchment = MapCameraMgr.currentCameraHeight >= MIN_PAGER_CAMERA_HEIGHT;
        if (MapMgr.CurrentLod <= MaxGroundLod)
            OnGroundClick(place);
        else if (isOnParchment || IsPointInMapField(place.X, place.Z))
            FlyTo(place);
    }

    /// <summary>Also cancels a long tap on the entity, because it would be selected twice.</summary>
    static void OnEntityClick(Entity entity)
    {
        RMapLongTap.Cancel();
        entity.OnClick();
    }

    /// <summary>
    /// Passes the place to all registered handlers. If there are none, shows who owns the land, unless the window of a long tap does.
    /// </summary>
    static void OnGroundClick(Vector3 place)
    {
        foreach (var handler in clickHandlers.Values.ToArray()) handler(place);
        if (clickHandlers.Count > 0 || RMapLongTap.HasChosenPosition) return;

        var isStillThere = MainTabs.Watch();
        LandOwners.I.Ask(place, owner =>
        {
            if (isStillThere()) FloatTips.FloatMsg(LocalizationMgr.Format("Land_owner", $"{owner}"));
        });
    }

    static void OnMapLongTap(Gesture gesture)
    {
        if (!AcceptsClicks || IsPlacing || MapMgr.CurrentLod > MaxGroundLod) return;
        if (gesture is not LongTapGesture tap) return;

        lastClickPosition = tap.worldPosition;
        if (IsPointInMapField(lastClickPosition.X, lastClickPosition.Z)) RMapLongTap.OnLongTap(tap);
    }
}
