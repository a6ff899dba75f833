namespace Skeln.Map;

/// <summary>On the template of a ground tile and of the parchment: there is land to see.</summary>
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
    /// The greatest height of each level, and that from which the next one is cut ahead. Between 820 and 7100 no camera stands.
    /// </summary>
    static readonly (float Most, float Ahead)[] heights = [(175, 105), (640, 400), (4000, 600), (float.MaxValue, float.MaxValue)];

    /// <summary>How much of the world is seen on the parchment, from the lower edge of the picture to the upper one.</summary>
    const float ParchmentDepth = 6800;

    SheetRenderer land = null!;
    string? folder;
    Task<GroundPile[]>? piles;

    /// <summary>There is land to see, and it is still being cut: where it is missing, things stand on bare water.</summary>
    public static bool IsAwaited { get; private set; }

    /// <summary>All land in view is there, or there is none.</summary>
    public bool IsComplete => piles == null || LandTile.Shown == 0 || land.IsComplete;

    protected override void OnCreate()
    {
        land = SceneObject.Add<SheetRenderer>();
        land.SortingOrder = int.MinValue; // Everything stands on it.
    }

    protected override void OnDisable() => IsAwaited = false;

    protected override void OnLateUpdate()
    {
        land.Enabled = LandTile.Shown > 0 && Map.currentMap != null;
        var levels = land.Enabled ? PilesOf(Map.currentMap!) : null;
        IsAwaited = land.Enabled && piles != null && levels == null;
        if (levels == null) return;

        float height = MapCameraMgr.currentCameraHeight;
        var view = Map.currentMap!.originalViewport;
        int level = 0;
        while (height >= heights[level].Most) level++;

        land.Show(levels[level], view);
        IsAwaited = !land.IsComplete;
        if (height < heights[level].Ahead) return;

        bool isParchment = level + 2 == levels.Length;
        var half = new Vector2(Map.currentMap.camera.firstCamera.Aspect, 1) * ParchmentDepth / 2;
        land.Prepare(levels[level + 1], isParchment ? Rect.Between(view.Center - half, view.Center + half) : view);
    }

    /// <summary>Null while they are made in the background, and for a map without land.</summary>
    GroundPile[]? PilesOf(Map map)
    {
        if (folder != map.dataFolder)
        {
            folder = map.dataFolder;
            byte[]? plan = MapModuleResourceMgr.ReadOnce($"{folder}/{WorldPlan.FileName}"),
                png = MapModuleResourceMgr.ReadOnce($"{folder}/{WorldPlan.LandFile}");
            piles = plan == null || png == null ? null : Task.Run(() => Pile(plan, png));
            if (piles != null) Clock.HoldFor(piles);
        }

        if (piles is not { IsCompleted: true }) return null;
        if (piles.IsCompletedSuccessfully) return piles.Result;

        Log.Error(piles.Exception!.GetBaseException());
        piles = null;
        return null;
    }

    static GroundPile[] Pile(byte[] plan, byte[] png)
    {
        var source = new LandSource(new(System.Text.Encoding.UTF8.GetString(plan)), png);
        var near = source.Near();
        return [new(near, SheetLevel.Near), new(near, SheetLevel.Middle), new(near, SheetLevel.Far), new(
            source.Parchment(), SheetLevel.Parchment)];
    }
}
