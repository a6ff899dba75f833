using Skeln.Map;

namespace Render;

// The server reports what is in an area slightly larger than the view. A new request is sent when the view leaves that area, or changes its
// level of detail.
static partial class RMap
{
    /// <summary>In units per second. While the view moves faster, no requests are sent.</summary>
    const float CAMERA_SPEED_THRESHOLD = 30;

    const float CLIENT_SERVER_VIEW_TIMES = 1.4f;

    /// <summary>Milliseconds until a change of the level, or a view that has grown beyond the known area, causes a request.</summary>
    const long ZoomRequestDelay = 300;

    /// <summary>When the centre of the view leaves this rectangle, a new area is requested.</summary>
    static ViewRect diffViewRect;

    /// <summary>The area of the last request.</summary>
    static Rect known;

    static Vector3 viewCenter;
    static long zoomTime;

    /// <summary>Requests all entities around a point.</summary>
    public static void RequestViewport(Vector3 center)
    {
        var client = Map.currentMap!.CalculateViewSize(center);
        var server = client * CLIENT_SERVER_VIEW_TIMES;
        diffViewRect.Set(center, server - client);
        known = Rect.Between(center.XZ - server / 2, center.XZ + server / 2);

        LRandomMapBuilding.I.OnWildMapViewClientEnd(known);
        LMapEntityManager.RequestWildMapView(center, server, MapMgr.CurrentLod);
        zoomTime = 0;
    }

    /// <summary>Requests an empty area first, so that most entities in view are sent again.</summary>
    public static void ReloadView()
    {
        LMapEntityManager.RequestWildMapView(default, default, MapMgr.CurrentLod);
        RequestViewport(ViewCenter);
    }

    static void OnLodChanged(int lod, float cameraHeight) => zoomTime = GameTime.LocalTime;

    static void UpdateViewport(float deltaTime)
    {
        var center = MapMgr.GetLookAtPosition();
        float distance = Vector3.Distance(center, viewCenter);
        viewCenter = center;
        if (distance > CAMERA_SPEED_THRESHOLD * deltaTime) return;

        // The visible area can also grow within a level, when the camera rises or the window gets wider.
        var seen = Map.currentMap!.originalViewport;
        if (zoomTime == 0 && !(known.Contains(seen.Min) && known.Contains(seen.Max)))
            zoomTime = GameTime.LocalTime;

        bool hasZoomed = zoomTime > 0 && GameTime.LocalTime - zoomTime > ZoomRequestDelay;
        if (hasZoomed || !diffViewRect.IsPointInBound(center)) RequestViewport(center);
    }

    static void ClearRequests()
    {
        diffViewRect = default;
        known = default;
        viewCenter = default;
        zoomTime = 0;
    }
}
