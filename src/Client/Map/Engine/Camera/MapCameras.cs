namespace Skeln.Map;

/// <summary>The cameras over the map, which act as one. Values are read from the first camera and set on all of them.</summary>
public sealed class MapCameras
{
    readonly List<Camera> all;

    /// <param name="root">Must contain either an active camera "MainCamera", or a "MapCameraContainer" with at least one camera.</param>
    /// <param name="sceneView">Whether the root itself is the only camera instead.</param>
    public MapCameras(SceneObject root, bool sceneView = false)
    {
        if (sceneView)
        {
            sceneObject = root;
            all = [root.Get<Camera>()];
        }
        else if (root.FindChild("MainCamera") is { Active: true } single)
        {
            sceneObject = single;
            all = [single.Get<Camera>()];
        }
        else
        {
            sceneObject = root.Child("MapCameraContainer");
            all = [.. sceneObject.AllBelow<Camera>(inactive: true)];
        }
    }

    public SceneObject sceneObject { get; }

    public Transform transform => sceneObject.Transform;

    public IReadOnlyList<Camera> cameras => all;

    public Camera firstCamera => all[0];

    // The field of view and the far plane are set every frame during a flight, so loops avoid the allocations of lambdas.

    /// <summary>The vertical field of view, in degrees.</summary>
    public float fieldOfView
    {
        get => firstCamera.FieldOfView;
        set
        {
            foreach (var camera in all) camera.FieldOfView = value;
        }
    }

    public float nearClipPlane
    {
        get => firstCamera.Near;
        set
        {
            foreach (var camera in all) camera.Near = value;
        }
    }

    public float farClipPlane
    {
        get => firstCamera.Far;
        set
        {
            foreach (var camera in all) camera.Far = value;
        }
    }

    public bool orthographic
    {
        get => firstCamera.Orthographic;
        set => all.ForEach(camera => camera.Orthographic = value);
    }

    /// <summary>Half the height of the area that an orthographic camera shows.</summary>
    public float orthographicSize
    {
        get => firstCamera.HalfHeight;
        set => all.ForEach(camera => camera.HalfHeight = value);
    }

    public bool enabled
    {
        set => all.ForEach(camera => camera.Enabled = value);
    }

    public Vector3 ViewportToWorldPoint(Vector3 point) => firstCamera.Alive?.ViewToWorld(point) ?? default;
    public Vector3 WorldToViewportPoint(Vector3 point) => firstCamera.Alive?.WorldToView(point) ?? default;
    public Vector3 ScreenToWorldPoint(Vector3 point) => firstCamera.Alive?.ScreenToWorld(point) ?? default;
    public Vector3 WorldToScreenPoint(Vector3 point) => firstCamera.Alive?.WorldToScreen(point) ?? default;

    public T? GetComponent<T>() where T : class
    {
        foreach (var camera in all)
            if (camera.SceneObject.Find<T>() is { } found) return found;

        return null;
    }

    /// <summary>Returns the point on the ground that the rig looks at from this position. Its y is exactly 0.</summary>
    public Vector3 ViewCenter(Vector3 cameraPosition)
    {
        var forward = transform.Forward;
        var center = cameraPosition - forward * (cameraPosition.Y / forward.Y);
        return center with { Y = 0 };
    }

    /// <summary>Returns where the rig must be to look at a point from this height above it. The returned height is exact.</summary>
    public Vector3 PositionFor(Vector3 point, float height)
    {
        var forward = transform.Forward;
        var position = point + forward * (height / forward.Y);
        return position with { Y = point.Y + height };
    }

    /// <summary>
    /// Returns the bounding rectangle of the ground, in x and z, that the first camera would see from this position. For a corner of the
    /// picture that shows no ground, the point (0, 0) is used.
    /// </summary>
    public Rect Footprint(float fov, Vector3 cameraPosition)
    {
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(0, 0), new(1, 0), new(0, 1), new(1, 1)])
        {
            var ray = Utils.GetDirectionVectorFromScreenPoint(firstCamera, fov, corner * firstCamera.PixelSize);
            var ground = ray.Y < 0 ? (cameraPosition - ray * (cameraPosition.Y / ray.Y)).XZ : default;
            min = Vector2.Min(min, ground);
            max = Vector2.Max(max, ground);
        }

        return Rect.Between(min, max);
    }
}
