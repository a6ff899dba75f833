using Skeln.Map;

namespace Render;

// The server tells what stands in an area somewhat larger than the view, and is asked again when the view leaves it.
static partial class RMap
{
    /// <summary>In units a second. While the view flies faster, nothing is asked.</summary>
    const float CAMERA_SPEED_THRESHOLD = 30;

    const float CLIENT_SERVER_VIEW_TIMES = 1.4f;

    /// <summary>Milliseconds from a change of the level to the request, which may find the camera at rest.</summary>
    const long LodPatience = 300;

    /// <summary>While the middle of the view stays in here, all that is seen is known.</summary>
    static ViewRect diffViewRect;

    static Vector3 viewCenter;
    static long lodChangeTime, lastRequestTime;

    /// <summary>Asks for what stands around a point.</summary>
    public static void RequestViewport(Vector3 center)
    {
        Vector2 client = Map.currentMap!.CalculateViewSize(center), server = client * CLIENT_SERVER_VIEW_TIMES;
        diffViewRect.Set(center, server - client);

        LRandomMapBuilding.I.OnWildMapViewClientEnd(Rect.Between(center.XZ - server / 2, center.XZ + server / 2));
        LMapEntityManager.RequestWildMapView(center, server, MapMgr.CurrentLod);
        lodChangeTime = 0;
        lastRequestTime = GameTime.LocalTime;
    }

    static void OnLodChanged(int lod, float cameraHeight) => lodChangeTime = GameTime.LocalTime;

    static void UpdateViewport(float deltaTime)
    {
        var center = MapMgr.GetLookAtPosition();
        float distance = Vector3.Distance(center, viewCenter);
        viewCenter = center;
        if (distance > CAMERA_SPEED_THRESHOLD * deltaTime) return;

        if (!diffViewRect.IsPointInBound(center))
            RequestViewport(center);
        else if (lodChangeTime > 0 && lodChangeTime - lastRequestTime < LodPatience)
            lodChangeTime = 0;
        else if (lodChangeTime > 0 && GameTime.LocalTime - lodChangeTime > LodPatience)
            RequestViewport(center);
    }

    static void ForgetRequests()
    {
        diffViewRect = default;
        viewCenter = default;
        lodChangeTime = 0;
        lastRequestTime = 0;
    }
}
