namespace Platform;

/// <summary>
/// Ground made of sheets of paper, cut into tiles on other threads. Each sheet is drawn for all tiles before the next one, so that no tile
/// covers the edge of its neighbour.
/// </summary>
public sealed class SheetRenderer : Renderer
{
    static readonly ShaderKey pixel = "_Pixel";

    readonly List<SheetTiles> known = [];
    readonly Stack<SheetCutter> cutters = [];

    /// <summary>The ground that is currently drawn.</summary>
    SheetTiles? shown;

    /// <summary>The requested ground. It is drawn as soon as all visible tiles are ready.</summary>
    SheetTiles? wanted;

    /// <summary>Ground that may be needed soon.</summary>
    SheetTiles? ahead;

    /// <summary>Coarse ground, drawn below the other while visible tiles are missing.</summary>
    SheetTiles? under;

    Rect view;

    public override Bounds Bounds => new(view.Center.OnGround, new(view.Width, 1, view.Height));

    /// <summary>Whether all visible tiles of the requested ground are ready.</summary>
    public bool IsComplete { get; private set; }

    private protected override bool IsEmpty => shown == null;

    /// <summary>Must be called once per frame. The previous ground is drawn until all visible tiles of the new one are ready.</summary>
    public void Show(GroundPile pile, Rect seen)
    {
        view = seen;
        ahead = null;
        wanted = TilesOf(pile);
        IsComplete = wanted.Reach(view);
        if (IsComplete) shown = wanted;
    }

    /// <summary>Prepares ground that the camera may need soon. Call it after <see cref="Show"/>.</summary>
    public void Prepare(GroundPile next, Rect seen)
    {
        if (!IsComplete) return;

        ahead = TilesOf(next);
        ahead.Reach(seen);
    }

    /// <summary>
    /// Keeps coarse ground ready for fast flights, in which the tiles can't be cut in time. It is only cut while no visible tile is
    /// missing. Call it after <see cref="Show"/>.
    /// </summary>
    public void SetRoughGround(GroundPile rough, Rect around)
    {
        // With a stepped clock, no tile is ever missing.
        if (Host.Options.IsStepped) return;

        under = TilesOf(rough);
        if (IsComplete) under.Reach(around);
    }

    protected override void OnLateUpdate()
    {
        for (int i = known.Count - 1; i >= 0; i--)
        {
            var old = known[i];
            if (old == wanted || old == ahead || old == shown || old == under) continue;

            known.RemoveAt(i);
            old.Dispose();
        }
    }

    protected override void OnDestroy()
    {
        foreach (var tiles in known) tiles.Dispose();
        known.Clear();
        shown = null;
        wanted = null;
        ahead = null;
        under = null;
    }

    private protected override void Draw(Camera? camera)
    {
        Material ??= new(Shader.Find("Map/Sheets")!);
        Material.Values.Set(pixel, new Vector4(camera!.PixelAtOne, 0, -1 / camera.Axes.Forward.Y, 0));
        if (!IsComplete) under?.Draw(Material, camera);
        shown!.Draw(Material, camera);
    }

    SheetTiles TilesOf(GroundPile source)
    {
        foreach (var tiles in known)
            if (tiles.Source == source) return tiles;

        known.Add(new(source, cutters));
        return known[^1];
    }
}
