namespace Skeln.Map;

/// <summary>What the camera sees of the map, and the conversion between camera height and zoom.</summary>
partial class Map
{
    // A low camera that looks almost parallel to the ground would see as far as the horizon, so its viewport has a fixed size.
    const float FlatHeight = 10;

    /// <summary>In degrees.</summary>
    const float FlatPitch = 25;

    const float FlatWidth = 100;
    const float FlatDepth = 300;

    /// <summary>How far behind the camera that viewport begins.</summary>
    const float FlatBackOffset = 5;

    /// <summary>Returns the rectangle of ground that a camera would see from this position.</summary>
    public Rect GetViewportRect(float fov, Vector3 cameraPos) => camera.Footprint(fov, cameraPos);

    public Rect GetViewportRect() => GetViewportRect(camera.fieldOfView, camera.transform.Position);

    public Vector2 GetViewportSize(float widthExtension, float heightExtension) =>
        GetViewportRect().Size * new Vector2(widthExtension, heightExtension);

    public Vector2 CalculateViewportSizeFromHeight(float height) =>
        GetViewportRect(GetCameraFOVAtHeight(height), camera.transform.Position with { Y = height }).Size;

    /// <summary>Returns the size of a rectangle around this centre that contains everything visible.</summary>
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

    /// <summary>
    /// For a map that is open for editing: makes the layers show this area. With <see cref="enableLOD"/>, it is shown at the highest level
    /// of detail.
    /// </summary>
    public void SetEditorLookAtPosition(Vector3 newViewCenter, Vector2 viewportSize)
    {
        SetLookAtPosition(newViewCenter);
        var corner = newViewCenter.XZ - viewportSize / 2;
        viewport = Rect.Between(corner, corner + viewportSize);
        originalViewport = viewport;
        foreach (var layer in mapLayers) layer.UpdateViewport(viewport, 0);
    }

    public float GetCameraFOVAtHeight(float cameraHeight) => MapCameraMgr.cameraSetting.GetFOVAtHeight(cameraHeight);

    /// <summary>Returns the minimum and the maximum height, or (0, 0) if there is no camera setting yet.</summary>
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
            // Makes the camera count as moved when editing ends.
            lastAspect = 0;
            return;
        }

        var position = camera.transform.Position;
        var moved = Vector3.Abs(position - lastUpdateCameraPos);
        float aspect = camera.firstCamera.Aspect;
        if (MathF.Max(moved.X, MathF.Max(moved.Y, moved.Z)) <= MinMove && aspect == lastAspect) return;

        lastUpdateCameraPos = position;
        lastAspect = aspect;
        if (position.Y < FlatHeight && camera.transform.Euler.X < FlatPitch)
        {
            originalViewport = new(position.X - FlatWidth / 2, position.Z - FlatBackOffset, FlatWidth, FlatDepth);
            viewport = originalViewport;
            return;
        }

        float margin = data.backExtendedSize;
        originalViewport = GetViewportRect(camera.fieldOfView, position);
        viewport = Rect.Between(originalViewport.Min - new Vector2(margin), originalViewport.Max + new Vector2(margin));
    }
}
