namespace Skeln.Map;

/// <summary>A value on its way in real time: it gathers speed for most of the way and settles in the rest.</summary>
struct AutoZoom
{
    const float Settling = .7f;

    float from, to;
    int startTime, endTime;

    public bool IsRunning { get; private set; }

    static int Now => (int)(Clock.RealTime * 1000);

    /// <summary>A running one goes on as it was.</summary>
    public void Start(float from, float to, float milliseconds)
    {
        if (IsRunning) return;

        IsRunning = true;
        (this.from, this.to) = (from, to);
        startTime = Now;
        endTime = startTime + (int)milliseconds;
    }

    public void Stop() => IsRunning = false;

    /// <summary>The value now. It stops running with the last one.</summary>
    public float Step()
    {
        if (Now >= endTime)
        {
            IsRunning = false;
            return to;
        }

        float t = (Now - startTime) / (float)(endTime - startTime);
        float done = t < Settling ? t * t / Settling : Settling + (1 - Settling) * MathF.Sqrt((t - Settling) / (1 - Settling));
        return float.Lerp(from, to, done);
    }
}

/// <summary>
/// Zooms by sliding along the line of sight. Its measure is the product of view distance and field of view, which goes evenly with what
/// the player sees.
/// </summary>
public abstract class ZoomActionBase : CameraAction
{
    AutoZoom autoZoom;
    float zoomStartVDF;

    protected ZoomActionBase(CameraActionType updateOrder) : base(updateOrder) => Init();

    /// <summary>What it proposes.</summary>
    protected Vector3 mCameraPos { get; private set; }

    /// <summary>Between the camera and the ground it looks at.</summary>
    protected float mCameraViewDistance { get; private set; }

    static MapCameras Cameras => MapCameraMgr.MapCamera!;

    public Vector3 GetCameraPos() => mCameraPos;

    public float GetCurrentCameraVDF() => mCameraViewDistance * Cameras.fieldOfView;

    /// <summary>A request while one runs changes nothing.</summary>
    public void AutoZoomToVDF(float targetVDF, float milliseconds) => autoZoom.Start(GetCurrentCameraVDF(), targetVDF, milliseconds);

    protected void Init()
    {
        autoZoom.Stop();
        mCameraPos = MapCameraMgr.updatedCameraPosition;
        mCameraViewDistance = Vector3.Distance(mCameraPos, Cameras.ViewCenter(mCameraPos));
    }

    /// <summary>A gesture begins: it zooms from what the player sees now.</summary>
    protected void Reset()
    {
        mCameraPos = MapCameraMgr.updatedCameraPosition;
        mCameraViewDistance = Vector3.Distance(mCameraPos, Cameras.ViewCenter(mCameraPos));
        zoomStartVDF = GetCurrentCameraVDF();
    }

    /// <summary>One step of the zoom that runs by itself; true with the last one.</summary>
    protected bool UpdateZooming()
    {
        if (!autoZoom.IsRunning) return false;

        var center = Cameras.ViewCenter(MapCameraMgr.updatedCameraPosition);
        if (MapCameraMgr.cameraSetting.GetDistFovByVDF(autoZoom.Step(), out float distance, out _))
            Place(center, distance);
        return !autoZoom.IsRunning;
    }

    /// <summary>One step of a gesture. The ground under that point of the screen stays there.</summary>
    /// <param name="scrollRate">Against the beginning of the gesture, so steps don't add up.</param>
    protected void TouchZoomed(Vector2 screenPoint, float scrollRate)
    {
        if (autoZoom.IsRunning) return;
        if (!MapCameraMgr.cameraSetting.GetDistFovByVDF(zoomStartVDF * scrollRate, out float distance, out float fov)) return;

        var before = MapCameraMgr.updatedCameraPosition;
        var held = GroundAt(screenPoint, before, Cameras.fieldOfView);
        Place(Cameras.ViewCenter(before), distance);
        mCameraPos += held - GroundAt(screenPoint, mCameraPos, fov);
    }

    /// <summary>Looks at a point of the ground from that distance.</summary>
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

/// <summary>For maps without perspective: the camera keeps its height and shows more or less.</summary>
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
        mCameraPos += (pivot - (pivot / pixels * grown + (pixels - grown) / 2)).OnGround;
    }
}
