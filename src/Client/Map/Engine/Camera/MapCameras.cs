namespace Skeln.Map;

/// <summary>The cameras over the map, which look and move as one. What is read comes from the first; what is set goes to all.</summary>
public sealed class MapCameras
{
    readonly List<Camera> all;

    /// <param name="root">Has one active camera "MainCamera" below it, or a "MapCameraContainer" with any number.</param>
    /// <param name="sceneView">The root itself is the only camera.</param>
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

    // The next three are set in every frame of a flight, where lambdas would leave garbage.

    /// <summary>The angle from the lower edge of the picture to the upper one, in degrees.</summary>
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

    /// <summary>Half the height of what an orthographic camera sees.</summary>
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

    /// <summary>The point of the ground at which the rig looks from that position. Its y is exactly 0.</summary>
    public Vector3 ViewCenter(Vector3 cameraPosition)
    {
        var forward = transform.Forward;
        var center = cameraPosition - forward * (cameraPosition.Y / forward.Y);
        return center with { Y = 0 };
    }

    /// <summary>Where the rig must stand to look at a point from so high above it. The height is kept to the last digit.</summary>
    public Vector3 PositionFor(Vector3 point, float height)
    {
        var forward = transform.Forward;
        var position = point + forward * (height / forward.Y);
        return position with { Y = point.Y + height };
    }

    /// <summary>
    /// The rectangle around what the first camera would see of the ground from there, in x and z.
    /// A corner of the picture that shows no ground counts as the map's corner.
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
