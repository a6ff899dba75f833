namespace Skeln.Map;

/// <summary>Says that there is land to see, on the templates of ground tiles and of the parchment.</summary>
public sealed class LandTile : Component
{
    public static int Shown { get; private set; }

    protected override void OnEnable() => Shown++;
    protected override void OnDisable() => Shown--;
}

/// <summary>
/// Lays the land below the ground layer. The layer says whether there is any; how finely it is cut follows from the camera's height alone,
/// so nothing can be seen of the layer's own levels.
/// </summary>
public sealed class Land : Component
{
    /// <summary>
    /// For each level but the parchment the greatest height of the camera, and the height from which the next level is cut ahead. They hold
    /// for a screen with <see cref="Rows"/> rows of pixels: at the greatest height half a pixel covers as much ground as the level's grain.
    /// On a screen with fewer rows each pixel covers more, so the coarser levels begin further down.
    /// </summary>
    static readonly (float Most, float Ahead)[] heights = [(200, 130), (400, 280), (800, 560), (float.MaxValue, float.MaxValue)];

    const float Rows = 1920;

    /// <summary>The height of the camera from which on the parchment is shown. The camera never rests between 820 and 7100.</summary>
    const float FirstOfParchment = 4000;

    /// <summary>How much of the world is seen on the parchment, from the lower edge of the picture to the upper one.</summary>
    const float ParchmentDepth = 6800;

    SheetRenderer land = null!;

    /// <summary>The data folder of the map to which the piles belong.</summary>
    string? folder;

    /// <summary>Null for a map without land.</summary>
    Task<(GroundPile[] Piles, byte[] Clouds)>? piles;

    /// <summary>Whether land in view is still being cut. Where it is missing, things stand on bare water.</summary>
    public static bool IsAwaited { get; private set; }

    /// <summary>Whether all land in view has been cut. True if there is none.</summary>
    public bool IsComplete => piles == null || LandTile.Shown == 0 || land.IsComplete;

    /// <summary>This map's <see cref="LandSource.Clouds"/>; null until they have been worked out, and for a map without land.</summary>
    public byte[]? Clouds => piles is { IsCompletedSuccessfully: true } ? piles.Result.Clouds : null;

    protected override void OnCreate()
    {
        land = SceneObject.Add<SheetRenderer>();
        land.SortingOrder = int.MinValue; // Everything stands on it.
    }

    protected override void OnDisable() => IsAwaited = false;

    protected override void OnLateUpdate()
    {
        var map = Map.currentMap;
        land.Enabled = LandTile.Shown > 0 && map != null;
        if (!land.Enabled)
        {
            IsAwaited = false;
            return;
        }

        if (folder != map!.dataFolder) Begin(map.dataFolder);
        if (piles is { Exception: { } failure }) GiveUp(failure);

        if (piles is { IsCompletedSuccessfully: true } done)
        {
            Show(done.Result.Piles, map);
            IsAwaited = !land.IsComplete;
        }
        else
        {
            IsAwaited = piles != null;
        }
    }

    /// <summary>Has the sheets of another map made in the background. A map without land has none.</summary>
    void Begin(string mapFolder)
    {
        folder = mapFolder;
        byte[]? plan = MapModuleResourceMgr.ReadOnce($"{folder}/{WorldPlan.FileName}");
        byte[]? png = MapModuleResourceMgr.ReadOnce($"{folder}/{WorldPlan.LandFile}");
        piles = plan == null || png == null ? null : Task.Run(() => Pile(plan, png));
        if (piles != null) Clock.HoldFor(piles);
    }

    /// <summary>Leaves the map without land.</summary>
    void GiveUp(AggregateException failure)
    {
        Log.Error(failure.GetBaseException());
        piles = null;
    }

    /// <summary>Shows the level for the camera's height, and has the next one cut ahead.</summary>
    void Show(GroundPile[] levels, Map map)
    {
        float height = MapCameraMgr.currentCameraHeight;
        var camera = map.camera.firstCamera;
        float asSeen = height * Rows / camera.PixelSize.Y;
        int parchment = levels.Length - 1;
        int level = height < FirstOfParchment ? LevelAt(asSeen) : parchment;
        var view = map.originalViewport;
        land.Show(levels[level], view);
        if (level == parchment) return;

        // A few tiles of the parchment hold the world, so it is there at once, and wherever a fast flight leads.
        var half = new Vector2(camera.Aspect, 1) * ParchmentDepth / 2;
        land.LayUnder(levels[parchment], Rect.Between(view.Center - half, view.Center + half));
        if (asSeen >= heights[level].Ahead) land.Prepare(levels[level + 1], view);
    }

    static int LevelAt(float height)
    {
        int level = 0;
        while (height >= heights[level].Most) level++;
        return level;
    }

    /// <summary>Makes a pile of sheets for each level.</summary>
    static (GroundPile[], byte[]) Pile(byte[] plan, byte[] png)
    {
        var source = new LandSource(new(System.Text.Encoding.UTF8.GetString(plan)), png);
        var near = source.Near();
        GroundPile[] piles =
        [
            new(near, SheetLevel.Near), new(near, SheetLevel.Middle), new(near, SheetLevel.Far), new(near, SheetLevel.Farthest),
            new(source.Parchment(), SheetLevel.Parchment),
        ];
        return (piles, source.Clouds());
    }
}
