namespace Skeln.Map;

/// <summary>Hides its object, and all below that, from a height of the camera on.</summary>
public sealed class HideAtHeight : Component
{
    public float hideHeight;

    Renderer[]? renderers;
    Map? map;

    protected override void OnEnable()
    {
        renderers ??= SceneObject.AllBelow<Renderer>(inactive: true);
        map = Map.currentMap;
        map?.ZoomChangeEvent += OnZoomChange;
        OnZoomChange(0);
    }

    protected override void OnDisable() => map?.ZoomChangeEvent -= OnZoomChange;

    void OnZoomChange(float zoom)
    {
        bool isSeen = MapCameraMgr.MapCamera is not { } cameras || cameras.transform.Position.Y < hideHeight;
        foreach (var renderer in renderers!)
            if (renderer != null) renderer.Enabled = isSeen;
    }
}

/// <summary>Marks the part of a model that a <see cref="CrossfadeModel"/> hides once the last level has faded out.</summary>
public sealed class HideLastLOD : Component;

/// <summary>Moves something between a place in the world and one fixed to a city, as the camera rises.</summary>
public sealed class LODMoveToTarget(Transform transform, Transform cityRootTransform)
{
    Vector3 worldStartPosition, localEndPosition;
    Vector2 cameraHeights = new(20, 70);

    public Vector3 worldEndPosition => cityRootTransform.ToWorld(localEndPosition);

    public void SetStartPosition(Vector3 worldStartPos) => worldStartPosition = worldStartPos;

    public void SetMoveInfo(Vector3 worldStartPos, Vector3 localEndPos, Vector2 cameraHeightRange)
    {
        worldStartPosition = worldStartPos;
        localEndPosition = localEndPos;
        cameraHeights = cameraHeightRange;
    }

    public void Update()
    {
        if (MapCameraMgr.MapCamera is not { } cameras) return;

        float share = (cameras.transform.Position.Y - cameraHeights.X) / (cameraHeights.Y - cameraHeights.X);
        transform.Position = Vector3.Lerp(worldStartPosition, worldEndPosition, Math.Clamp(share, 0, 1));
    }
}
