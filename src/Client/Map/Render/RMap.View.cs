using Skeln.Map;

namespace Render;

// The server tells what stands in an area somewhat larger than the view, and is asked again when the view leaves it.
static partial class RMap
{
    /// <summary>In units a second. While the view flies faster, nothing is asked.</summary>
    const float CAMERA_SPEED_THRESHOLD = 30;

    const float CLIENT_SERVER_VIEW_TIMES = 1.4f;

    /// <summary>Milliseconds from the last change of the level, or of how much is seen, to the request.</summary>
    const long ZoomPatience = 300;

    /// <summary>While the middle of the view stays in here, all that is seen is known.</summary>
    static ViewRect diffViewRect;

    /// <summary>What the server was last asked for.</summary>
    static Rect known;

    static Vector3 viewCenter;
    static long zoomTime;

    /// <summary>Asks for what stands around a point.</summary>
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

    /// <summary>Lets go of all that is in view, and asks for it anew.</summary>
    public static void LookAnew()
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

        // The camera may rise within a level, and the window become wider.
        var seen = Map.currentMap!.originalViewport;
        if (zoomTime == 0 && !(known.Contains(seen.Min) && known.Contains(seen.Max)))
            zoomTime = GameTime.LocalTime;

        bool hasZoomed = zoomTime > 0 && GameTime.LocalTime - zoomTime > ZoomPatience;
        if (hasZoomed || !diffViewRect.IsPointInBound(center)) RequestViewport(center);
    }

    static void ForgetRequests()
    {
        diffViewRect = default;
        known = default;
        viewCenter = default;
        zoomTime = 0;
    }
}
