namespace Skeln.Map;

/// <summary>
/// Zooms by sliding along the line of sight. It measures a zoom by view distance times field of view ("VDF"), which grows evenly with what
/// the player sees.
/// </summary>
public abstract class ZoomActionBase : CameraAction
{
    AutoZoom autoZoom;
    float zoomStartVDF;

    protected ZoomActionBase(CameraActionType updateOrder) : base(updateOrder) => Init();

    /// <summary>Where the zoom has brought the camera.</summary>
    protected Vector3 mCameraPos { get; private set; }

    /// <summary>The distance from the camera to the ground in the middle of the picture.</summary>
    protected float mCameraViewDistance { get; private set; }

    static MapCameras Cameras => MapCameraMgr.MapCamera!;

    public Vector3 GetCameraPos() => mCameraPos;

    public float GetCurrentCameraVDF() => mCameraViewDistance * Cameras.fieldOfView;

    /// <summary>Begins a zoom that runs by itself. Ignored while another one does.</summary>
    public void AutoZoomToVDF(float targetVDF, float milliseconds) => autoZoom.Start(GetCurrentCameraVDF(), targetVDF, milliseconds);

    protected void Init()
    {
        autoZoom.Stop();
        Reset();
    }

    /// <summary>Begins a gesture, which zooms from what the player sees now.</summary>
    protected void Reset()
    {
        mCameraPos = MapCameraMgr.updatedCameraPosition;
        mCameraViewDistance = Vector3.Distance(mCameraPos, Cameras.ViewCenter(mCameraPos));
        zoomStartVDF = GetCurrentCameraVDF();
    }

    /// <summary>Takes one step of the zoom that runs by itself; true if it was the last one.</summary>
    protected bool UpdateZooming()
    {
        if (!autoZoom.IsRunning) return false;

        var center = Cameras.ViewCenter(MapCameraMgr.updatedCameraPosition);
        if (MapCameraMgr.cameraSetting.GetDistFovByVDF(autoZoom.Step(), out float distance, out _))
            Place(center, distance);
        return !autoZoom.IsRunning;
    }

    /// <summary>Takes one step of a gesture. The ground under that point of the screen stays there.</summary>
    /// <param name="scrollRate">The zoom since the beginning of the gesture, not since the last step.</param>
    protected void TouchZoomed(Vector2 screenPoint, float scrollRate)
    {
        if (autoZoom.IsRunning) return;
        if (!MapCameraMgr.cameraSetting.GetDistFovByVDF(zoomStartVDF * scrollRate, out float distance, out float fov)) return;

        var before = MapCameraMgr.updatedCameraPosition;
        var held = GroundAt(screenPoint, before, Cameras.fieldOfView);
        Place(Cameras.ViewCenter(before), distance);
        mCameraPos += held - GroundAt(screenPoint, mCameraPos, fov);
    }

    /// <summary>Puts the camera where it looks at a point of the ground from that distance.</summary>
    void Place(Vector3 center, float distance)
    {
        mCameraViewDistance = distance;
        mCameraPos = center - Cameras.transform.Forward * distance;
    }

    static Vector3 GroundAt(Vector2 screenPoint, Vector3 cameraPosition, float fov)
    {
        var sight = Utils.GetDirectionVectorFromScreenPoint(Cameras.firstCamera, fov, screenPoint);
        var ground = cameraPosition - sight * (cameraPosition.Y / sight.Y);
        return ground with { Y = 0 };
    }
}

/// <summary>Zooms a map without perspective: the camera keeps its height and shows more or less.</summary>
public abstract class ZoomActionBase2D : CameraAction
{
    AutoZoom autoZoom;

    protected ZoomActionBase2D(CameraActionType updateOrder) : base(updateOrder) => Init();

    protected Vector3 mCameraPos { get; private set; }

    public Vector3 GetCameraPos() => mCameraPos;
    public float GetCurrentCameraOrthoSize() => MapCameraMgr.updatedOrthographicSize;

    /// <inheritdoc cref="ZoomActionBase.AutoZoomToVDF"/>
    public void AutoZoomToOrthoSize(float targetOrthoSize, float milliseconds) =>
        autoZoom.Start(GetCurrentCameraOrthoSize(), targetOrthoSize, milliseconds);

    protected void Init()
    {
        autoZoom.Stop();
        Reset();
    }

    protected void Reset() => mCameraPos = MapCameraMgr.updatedCameraPosition;

    protected bool UpdateZooming()
    {
        if (!autoZoom.IsRunning) return false;

        MapCameraMgr.updatedOrthographicSize = autoZoom.Step();
        return !autoZoom.IsRunning;
    }

    protected void ZoomAt(Vector2 pivot, float deltaDistance)
    {
        if (autoZoom.IsRunning) return;

        var camera = MapCameraMgr.MapCamera!.firstCamera;
        float size = MapCameraMgr.updatedOrthographicSize;
        float change = Math.Clamp(size + deltaDistance, MapCameraMgr.minOrthoSize, MapCameraMgr.maxOrthoSize) - size;
        MapCameraMgr.updatedOrthographicSize = size + change / 2;

        var pixels = camera.PixelSize;
        var grown = pixels + new Vector2(change * camera.Aspect, change);

        // The picture grows around its middle, which would carry off what lies under the pivot.
        var carriedTo = pivot / pixels * grown + (pixels - grown) / 2;
        mCameraPos += (pivot - carriedTo).OnGround;
    }
}
