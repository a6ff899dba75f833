namespace Skeln.Map;

/// <summary>
/// Individual drifting clouds. When the camera is low, only their shadows on the ground are visible; higher up, the clouds themselves,
/// close to the camera.
/// </summary>
public sealed class MapLayerCloud(string name, SceneObject layerRootNode) : MapLayer(name, layerRootNode)
{
    const float MinCloudZoom = 1.5f, MaxZoom = 5;
    const float ShadowHeight = 1;

    /// <summary>Minimum and maximum time between two clouds, in seconds.</summary>
    static readonly Vector2 createDelta = new(1, 2);

    /// <summary>Minimum and maximum distance of clouds from the camera's near plane.</summary>
    static readonly Vector2 cloudDistance = new(20, 40);

    readonly List<MapCloud> clouds = [];

    /// <summary>Seconds until the next cloud.</summary>
    float createTimer;

    public override int GetCurrentLOD() => 0;

    public override void SetZoom(float v) => LayerEnable = v < MaxZoom;

    public override void SetLookAtPosition(Vector3 pos) { }

    /// <summary>Starts a new cloud at intervals, by reusing one that has faded out.</summary>
    public override void Update()
    {
        if (!LayerEnable) return;

        createTimer -= Clock.Delta;
        if (createTimer > 0) return;

        createTimer = MapCloud.Between(createDelta);
        if (clouds.Count == 0) CreateClouds();
        if (clouds.Find(static cloud => cloud.IsEnded).Alive is not { } cloud) return;

        bool isShadow = MapMgr.GetZoom() < MinCloudZoom;
        cloud.Transform.LocalPosition = isShadow ? RandomGroundPosition() : RandomPositionNearCamera();
        cloud.Begin(isShadow);
    }

    public override void Unload()
    {
        foreach (var cloud in clouds) cloud.Alive?.SceneObject.Destroy();
        clouds.Clear();
    }

    /// <summary>Creates as many clouds as can be visible at the same time, so that none has to be added later.</summary>
    void CreateClouds()
    {
        // The number depends on the clouds' lifetime, which is only known once the first one exists.
        int maxCount = 1;
        while (clouds.Count < maxCount)
        {
            var cloud = ResourceMgr.LoadSceneObject(MapDef.MAP_CLOUD_RES);
            if (cloud == null)
            {
                LayerEnable = false;
                return;
            }

            cloud.Active = false;
            cloud.SetParent(Node, keepPlace: false);
            clouds.Add(cloud.Get<MapCloud>());
            maxCount = 1 + (int)MathF.Ceiling(clouds[0].MaxLifetime / createDelta.X);
        }

        foreach (var picture in clouds[0].SpriteList.Concat(clouds[0].ShadowList)) picture.PrepareForWorld();
    }

    static Vector3 RandomGroundPosition()
    {
        var seen = MapMgr.GetRenderArea();
        return new(Dice.Between(seen.Min.X, seen.Max.X), ShadowHeight, Dice.Between(seen.Min.Y, seen.Max.Y));
    }

    static Vector3 RandomPositionNearCamera()
    {
        var camera = MapMgr.MapCamera!;
        float depth = camera.Near + MapCloud.Between(cloudDistance);
        return camera.ViewToWorld(new(Dice.Between(0f, 1f), Dice.Between(0f, 1f), depth));
    }
}
