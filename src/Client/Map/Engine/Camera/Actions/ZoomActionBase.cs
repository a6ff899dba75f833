namespace Skeln.Map;

/// <summary>
/// Zooms by moving along the line of sight. A zoom is measured as view distance times field of view ("VDF"), which is roughly proportional
/// to the width of what the player sees.
/// </summary>
public abstract class ZoomActionBase : CameraAction
{
    AutoZoom autoZoom;
    float zoomStartVDF;

    protected ZoomActionBase(CameraActionType updateOrder) : base(updateOrder) => Init();

    /// <summary>The camera position after the zoom.</summary>
    protected Vector3 mCameraPos { get; private set; }

    /// <summary>The distance from the camera to the ground in the centre of the picture.</summary>
    protected float mCameraViewDistance { get; private set; }

    static MapCameras Cameras => MapCameraMgr.MapCamera!;

    public Vector3 GetCameraPos() => mCameraPos;

    public float GetCurrentCameraVDF() => mCameraViewDistance * Cameras.fieldOfView;

    /// <summary>Starts an automatic zoom. Does nothing while another one is running.</summary>
    public void AutoZoomToVDF(float targetVDF, float milliseconds) => autoZoom.Start(GetCurrentCameraVDF(), targetVDF, milliseconds);

    protected void Init()
    {
        autoZoom.Stop();
        Reset();
    }

    /// <summary>Starts a gesture, which zooms relative to the current view.</summary>
    protected void Reset()
    {
        mCameraPos = MapCameraMgr.updatedCameraPosition;
        mCameraViewDistance = Vector3.Distance(mCameraPos, Cameras.ViewCenter(mCameraPos));
        zoomStartVDF = GetCurrentCameraVDF();
    }

    /// <summary>Advances the automatic zoom by one step. Returns true if it was the last one.</summary>
    protected bool UpdateZooming()
    {
        if (!autoZoom.IsRunning) return false;

        var center = Cameras.ViewCenter(MapCameraMgr.updatedCameraPosition);
        if (MapCameraMgr.cameraSetting.GetDistFovByVDF(autoZoom.Step(), out float distance, out _))
            Place(center, distance);
        return !autoZoom.IsRunning;
    }

    /// <summary>Advances a gesture by one step. The ground under the given point of the screen stays there.</summary>
    /// <param name="scrollRate">The zoom since the start of the gesture, not since the last step.</param>
    protected void TouchZoomed(Vector2 screenPoint, float scrollRate)
    {
        if (autoZoom.IsRunning) return;
        if (!MapCameraMgr.cameraSetting.GetDistFovByVDF(zoomStartVDF * scrollRate, out float distance, out float fov)) return;

        var before = MapCameraMgr.updatedCameraPosition;
        var anchor = GroundAt(screenPoint, before, Cameras.fieldOfView);
        Place(Cameras.ViewCenter(before), distance);
        mCameraPos += anchor - GroundAt(screenPoint, mCameraPos, fov);
    }

    /// <summary>Positions the camera so that it looks at a point on the ground from this distance.</summary>
    void Place(Vector3 center, float distance)
    {
        mCameraViewDistance = distance;
        mCameraPos = center - Cameras.transform.Forward * distance;
    }

    static Vector3 GroundAt(Vector2 screenPoint, Vector3 cameraPosition, float fov)
    {
        var viewDirection = Utils.GetDirectionVectorFromScreenPoint(Cameras.firstCamera, fov, screenPoint);
        var ground = cameraPosition - viewDirection * (cameraPosition.Y / viewDirection.Y);
        return ground with { Y = 0 };
    }
}

/// <summary>Zooms a map without perspective. The camera keeps its height and shows a larger or smaller area.</summary>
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

        // The picture grows around its centre, which would move the ground away from under the pivot.
        var carriedTo = pivot / pixels * grown + (pixels - grown) / 2;
        mCameraPos += (pivot - carriedTo).OnGround;
    }
}
