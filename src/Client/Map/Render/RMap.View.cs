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
    static ViewRect m_DiffViewRect;

    static Vector3 m_ViewCenter;
    static long m_LodChangeTime, m_LastRequestTime;

    /// <summary>Asks for what stands around a point.</summary>
    public static void RequestViewport(Vector3 center)
    {
        Vector2 client = Map.currentMap!.CalculateViewSize(center), server = client * CLIENT_SERVER_VIEW_TIMES;
        m_DiffViewRect.Set(center, server - client);

        LRandomMapBuilding.I.OnWildMapViewClientEnd(Rect.Between(center.XZ - server / 2, center.XZ + server / 2));
        LMapEntityManager.RequestWildMapView(center, server, MapMgr.CurrentLod);
        m_LodChangeTime = 0;
        m_LastRequestTime = GameTime.LocalTime;
    }

    static void OnLodChanged(int lod, float cameraHeight) => m_LodChangeTime = GameTime.LocalTime;

    static void UpdateViewport(float deltaTime)
    {
        var center = MapMgr.GetLookAtPosition();
        float distance = Vector3.Distance(center, m_ViewCenter);
        m_ViewCenter = center;
        if (distance > CAMERA_SPEED_THRESHOLD * deltaTime) return;

        if (!m_DiffViewRect.IsPointInBound(center))
            RequestViewport(center);
        else if (m_LodChangeTime > 0 && m_LodChangeTime - m_LastRequestTime < LodPatience)
            m_LodChangeTime = 0;
        else if (m_LodChangeTime > 0 && GameTime.LocalTime - m_LodChangeTime > LodPatience)
            RequestViewport(center);
    }

    static void ForgetRequests()
    {
        m_DiffViewRect = default;
        m_ViewCenter = default;
        m_LodChangeTime = 0;
        m_LastRequestTime = 0;
    }
}
