namespace Skeln.Map;

/// <summary>
/// Single clouds that drift by: from near only their shadows on the land, from higher up the clouds themselves, close to the camera.
/// </summary>
public sealed class MapLayerCloud(string name, SceneObject layerRootNode) : MapLayer(name, layerRootNode)
{
    const float ENABLE_LAYER_ZOOM_MIN = 1.5f, ENABLE_LAYER_ZOOM_MAX = 5;
    const float mCLOUD_SHADOW_HEIGHT = 1;

    /// <summary>Seconds from one cloud to the next.</summary>
    static readonly Vector2 createDelta = new(1, 2);

    /// <summary>How far clouds are behind the nearest plane that the camera sees.</summary>
    static readonly Vector2 cloudClampDistance = new(20, 40);

    readonly List<MapCloud> clouds = [];

    /// <summary>Seconds until the next cloud.</summary>
    float createTimer;

    public override int GetCurrentLOD() => 0;

    public override void SetZoom(float v) => LayerEnable = v < ENABLE_LAYER_ZOOM_MAX;

    public override void SetLookAtPosition(Vector3 pos) { }

    /// <summary>A cloud that has faded away is used again for the next one.</summary>
    public override void Update()
    {
        if (!LayerEnable) return;

        createTimer -= Clock.Delta;
        if (createTimer > 0) return;

        createTimer = MapCloud.Between(createDelta);
        if (clouds.Count == 0) CreateClouds();
        if (clouds.Find(static cloud => cloud.IsEnded).Alive is not { } cloud) return;

        bool isShadow = MapMgr.GetZoom() < ENABLE_LAYER_ZOOM_MIN;
        cloud.Transform.LocalPosition = isShadow ? OnTheLand() : BeforeTheCamera();
        cloud.Begin(isShadow);
    }

    public override void Unload()
    {
        foreach (var cloud in clouds) cloud.Alive?.SceneObject.Destroy();
        clouds.Clear();
    }

    /// <summary>Makes as many as can ever be seen at a time, so that none has to be made later.</summary>
    void CreateClouds()
    {
        // The first one tells how long clouds live, and so how many there can be.
        int most = 1;
        while (clouds.Count < most)
        {
            var made = ResourceMgr.LoadSceneObject(MapDef.MAP_CLOUD_RES);
            if (made == null)
            {
                LayerEnable = false;
                return;
            }

            made.Active = false;
            made.SetParent(Node, keepPlace: false);
            clouds.Add(made.Get<MapCloud>());
            most = 1 + (int)MathF.Ceiling(clouds[0].LongestLife / createDelta.X);
        }

        foreach (var picture in clouds[0].SpriteList.Concat(clouds[0].ShadowList)) picture.ExpectInWorld();
    }

    static Vector3 OnTheLand()
    {
        var seen = MapMgr.GetRenderArea();
        return new(Dice.Between(seen.Min.X, seen.Max.X), mCLOUD_SHADOW_HEIGHT, Dice.Between(seen.Min.Y, seen.Max.Y));
    }

    static Vector3 BeforeTheCamera()
    {
        var camera = MapMgr.MapCamera!;
        float depth = camera.Near + MapCloud.Between(cloudClampDistance);
        return camera.ViewToWorld(new(Dice.Between(0f, 1f), Dice.Between(0f, 1f), depth));
    }
}

/// <summary>Drifts to the right, fades in, and after some time out again.</summary>
public sealed class MapCloud : Component
{
    public float FadeInTime = 1, FadeOutTime = 1;

    /// <summary>In seconds: how long it is wholly seen.</summary>
    public Vector2 DurationTimeRandom = new(2, 6);

    /// <summary>In units a second.</summary>
    public Vector2 MoveSpeedRandom = new(.05f, .15f);

    public Picture[] SpriteList = [], ShadowList = [];

    /// <summary>How many times as large as its shadow a cloud before the camera is.</summary>
    public float CloudScale = 1;

    /// <summary>Seconds since it began.</summary>
    float liveTime;

    /// <summary>The <see cref="liveTime"/> at which it begins to fade out.</summary>
    float fadesAt;

    /// <summary>The <see cref="liveTime"/> at which it is gone.</summary>
    float endsAt;

    float speed;
    SpriteRenderer? spriteRenderer;
    Vector3 ownScale;

    /// <summary>Whether it has faded away, or hasn't begun yet.</summary>
    public bool IsEnded { get; private set; } = true;

    /// <summary>In seconds.</summary>
    public float LongestLife => FadeInTime + DurationTimeRandom.Y + FadeOutTime;

    /// <summary>Whether only its shadow is shown.</summary>
    public bool IsShadow { get; private set; }

    /// <summary>Begins to fade out at once.</summary>
    public void FadeOut() => liveTime = Math.Max(liveTime, fadesAt);

    internal static float Between(Vector2 range) => Dice.Between(range.X, range.Y);

    public void Begin(bool isShadow)
    {
        IsShadow = isShadow;
        liveTime = 0;
        IsEnded = false;
        SceneObject.Active = true;
        fadesAt = FadeInTime + Between(DurationTimeRandom);
        endsAt = fadesAt + FadeOutTime;
        speed = Between(MoveSpeedRandom);

        if (ownScale == default) ownScale = Transform.LocalScale;
        Transform.LocalScale = isShadow ? ownScale : ownScale * CloudScale;

        if (spriteRenderer == null) spriteRenderer = SceneObject.Find<SpriteRenderer>();
        if (spriteRenderer == null) return;

        var pictures = isShadow ? ShadowList : SpriteList;
        if (pictures.Length > 0) spriteRenderer.Picture = pictures[Dice.Between(0, pictures.Length)];
        spriteRenderer.SortingOrder = MapDef.LAYER_SORTING_CLOUD;
        Show(0);
    }

    protected override void OnUpdate()
    {
        liveTime += Clock.Delta;
        Transform.Position += new Vector3(speed * Clock.Delta, 0, 0);
        Show(Math.Min(liveTime / FadeInTime, (endsAt - liveTime) / FadeOutTime));
        if (liveTime < endsAt) return;

        SceneObject.Active = false;
        IsEnded = true;
    }

    void Show(float share)
    {
        if (spriteRenderer.Alive is { } cloud) cloud.Color = cloud.Color with { A = Math.Clamp(share, 0, 1) };
    }
}
