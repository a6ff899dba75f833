namespace Skeln.Map;

/// <summary>Marks the templates of ground tiles and of the parchment. Land is only drawn while at least one of them is shown.</summary>
public sealed class LandTile : Component
{
    public static int Shown { get; private set; }

    protected override void OnEnable() => Shown++;
    protected override void OnDisable() => Shown--;
}

/// <summary>
/// Draws the land below the ground layer. The layer only determines whether there is any. How finely the land is cut depends on the camera
/// height and the screen, so the layer's own levels of detail aren't noticeable.
/// </summary>
public sealed class Land : Component
{
    /// <summary>
    /// For each level except the parchment, the maximum camera height, and the height from which the next level is prepared. The values
    /// apply to a screen with <see cref="Rows"/> rows of pixels. With fewer rows, the coarser levels start at a lower height.
    /// </summary>
    static readonly (float MaxHeight, float PreloadHeight)[] heights =
        [(200, 130), (400, 280), (800, 560), (float.MaxValue, float.MaxValue)];

    const float Rows = 1920;

    /// <summary>The camera height from which the parchment is shown.</summary>
    const float MinParchmentHeight = 4000;

    /// <summary>How much of the world is visible on the parchment, from the lower to the upper edge of the picture.</summary>
    const float ParchmentDepth = 6800;

    SheetRenderer land = null!;

    /// <summary>The data folder of the map that the piles belong to.</summary>
    string? folder;

    Task<(GroundPile[] Piles, byte[] Clouds)>? piles;

    /// <summary>Whether some of the visible land isn't ready yet.</summary>
    public static bool IsLoading { get; private set; }

    /// <summary>Whether all visible land has been cut. Also true if there is none.</summary>
    public bool IsComplete => piles == null || LandTile.Shown == 0 || land.IsComplete;

    /// <summary>
    /// The <see cref="LandSource.Clouds"/> of this map. Null until they have been calculated, and for a map without land.
    /// </summary>
    public byte[]? Clouds => piles is { IsCompletedSuccessfully: true } ? piles.Result.Clouds : null;

    protected override void OnCreate()
    {
        land = SceneObject.Add<SheetRenderer>();
        land.SortingOrder = int.MinValue;
    }

    protected override void OnDisable() => IsLoading = false;

    protected override void OnLateUpdate()
    {
        var map = Map.currentMap;
        land.Enabled = LandTile.Shown > 0 && map != null;
        if (!land.Enabled)
        {
            IsLoading = false;
            return;
        }

        if (folder != map!.dataFolder) StartLoading(map.dataFolder);
        if (piles is { Exception: { } failure }) OnLoadFailed(failure);

        if (piles is { IsCompletedSuccessfully: true } done)
        {
            Show(done.Result.Piles, map);
            IsLoading = !land.IsComplete;
        }
        else
        {
            IsLoading = piles != null;
        }
    }

    /// <summary>Starts creating the sheets of another map in the background. A map without land has none.</summary>
    void StartLoading(string mapFolder)
    {
        folder = mapFolder;
        byte[]? plan = MapModuleResourceMgr.ReadOnce($"{folder}/{WorldPlan.FileName}");
        byte[]? png = MapModuleResourceMgr.ReadOnce($"{folder}/{WorldPlan.LandFile}");
        piles = plan == null || png == null ? null : Task.Run(() => Pile(plan, png));
        if (piles != null) Clock.HoldFor(piles);
    }

    /// <summary>Logs the error and continues without land.</summary>
    void OnLoadFailed(AggregateException failure)
    {
        Log.Error(failure.GetBaseException());
        piles = null;
    }

    /// <summary>Shows the level for the current camera height, and prepares the next one.</summary>
    void Show(GroundPile[] levels, Map map)
    {
        float height = MapCameraMgr.currentCameraHeight;
        var camera = map.camera.firstCamera;
        float asSeen = height * Rows / camera.PixelSize.Y;
        int parchment = levels.Length - 1;
        int level = height < MinParchmentHeight ? LevelAt(asSeen) : parchment;
        var view = map.originalViewport;
        land.Show(levels[level], view);
        if (level == parchment) return;

        // The area that the parchment would show.
        var half = new Vector2(camera.Aspect, 1) * ParchmentDepth / 2;
        land.SetRoughGround(levels[parchment], Rect.Between(view.Center - half, view.Center + half));
        if (asSeen >= heights[level].PreloadHeight) land.Prepare(levels[level + 1], view);
    }

    static int LevelAt(float height)
    {
        int level = 0;
        while (height >= heights[level].MaxHeight) level++;
        return level;
    }

    /// <summary>Creates a pile of sheets for each level.</summary>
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
