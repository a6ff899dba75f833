namespace Skeln.Map;

/// <summary>What the camera sees of the map, and how its height and the zoom go together.</summary>
partial class Map
{
    // A low camera that looks almost along the ground would see to the horizon, so its view has a fixed size.
    const float FlatHeight = 10;

    /// <summary>In degrees.</summary>
    const float FlatPitch = 25;

    const float FlatWidth = 100;
    const float FlatDepth = 300;

    /// <summary>How far that view begins behind the camera.</summary>
    const float BehindFlatCamera = 5;

    /// <summary>The rectangle of the ground that a camera would see from there.</summary>
    public Rect GetViewportRect(float fov, Vector3 cameraPos) => camera.Footprint(fov, cameraPos);

    public Rect GetViewportRect() => GetViewportRect(camera.fieldOfView, camera.transform.Position);

    public Vector2 GetViewportSize(float widthExtension, float heightExtension) =>
        GetViewportRect().Size * new Vector2(widthExtension, heightExtension);

    public Vector2 CalculateViewportSizeFromHeight(float height) =>
        GetViewportRect(GetCameraFOVAtHeight(height), camera.transform.Position with { Y = height }).Size;

    /// <summary>The size of a rectangle with that center which holds all that is seen.</summary>
    public Vector2 CalculateViewSize(Vector3 around)
    {
        var seen = GetViewportRect();
        return seen.Size + 2 * Vector2.Abs(seen.Center - around.XZ);
    }

    public Vector3 GetViewCenterFromCamera(Vector3 cameraPos) => camera.ViewCenter(cameraPos);

    public Vector3 CalculateCameraPositionFromLookAtPosition(float posX, float posZ, float cameraHeight, float posY) =>
        camera.PositionFor(new(posX, posY, posZ), cameraHeight);

    public Vector3 FromScreenToWorldPosition(Vector2 screenPos, float planeHeight) =>
        Utils.FromScreenToWorldPosition(camera.firstCamera, screenPos, planeHeight);

    public Vector3 FromScreenCenterToWorldPosition() => FromScreenToWorldPosition(camera.firstCamera.PixelSize / 2, 0);

    public void SetLookAtPosition(Vector3 newViewCenter)
    {
        var delta = newViewCenter - viewCenter;
        data.MoveViewport(delta);
        view.MoveViewport(delta, moveCamera: false);
    }

    /// <summary>Makes every layer show what it has there, as finely as it can, on a map that is open for editing.</summary>
    public void SetEditorLookAtPosition(Vector3 newViewCenter, Vector2 viewportSize)
    {
        SetLookAtPosition(newViewCenter);
        var corner = newViewCenter.XZ - viewportSize / 2;
        viewport = Rect.Between(corner, corner + viewportSize);
        originalViewport = viewport;
        foreach (var layer in mapLayers) layer.UpdateViewport(viewport, 0);
    }

    public float GetCameraFOVAtHeight(float cameraHeight) => MapCameraMgr.cameraSetting.GetFOVAtHeight(cameraHeight);

    /// <summary>The lowest and the greatest height; (0, 0) before there is a camera setting.</summary>
    public Vector2 GetCameraMoveHeightRange() =>
        new(MapCameraMgr.cameraSetting.cameraMinHeight, MapCameraMgr.cameraSetting.cameraMaxHeight);

    public float CalculateCameraZoom(float cameraHeight) => data.lodManager.GetZoom(cameraHeight);
    public float CalculateCameraHeightFromZoom(float zoom) => data.lodManager.GetCameraHeight(zoom);

    /// <summary>-1 until it is first set.</summary>
    public float GetZoom() => data.zoom;

    public void SetZoom(float zoom)
    {
        data.zoom = zoom;
        ZoomChangeEvent?.Invoke(zoom);
    }

    void UpdateViewport()
    {
        if (isEditorMap)
        {
            // Makes the camera count as moved once editing is over.
            lastAspect = 0;
            return;
        }

        var position = camera.transform.Position;
        var moved = Vector3.Abs(position - lastUpdateCameraPos);
        float aspect = camera.firstCamera.Aspect;
        if (MathF.Max(moved.X, MathF.Max(moved.Y, moved.Z)) <= SmallestMove && aspect == lastAspect) return;

        lastUpdateCameraPos = position;
        lastAspect = aspect;
        if (position.Y < FlatHeight && camera.transform.Euler.X < FlatPitch)
        {
            originalViewport = new(position.X - FlatWidth / 2, position.Z - BehindFlatCamera, FlatWidth, FlatDepth);
            viewport = originalViewport;
            return;
        }

        float margin = data.backExtendedSize;
        originalViewport = GetViewportRect(camera.fieldOfView, position);
        viewport = Rect.Between(originalViewport.Min - new Vector2(margin), originalViewport.Max + new Vector2(margin));
    }
}
