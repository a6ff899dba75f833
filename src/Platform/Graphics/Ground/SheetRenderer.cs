namespace Platform;

/// <summary>
/// Ground made of sheets of paper, cut in tiles on other threads. All sheets are drawn over all tiles, so that no tile covers the edge of
/// the next.
/// </summary>
public sealed class SheetRenderer : Renderer
{
    static readonly ShaderKey pixel = "_Pixel";

    readonly List<SheetTiles> known = [];
    readonly Stack<SheetCutter> cutters = [];

    /// <summary>The ground in the picture.</summary>
    SheetTiles? shown;

    /// <summary>The ground that is shown as soon as all of it in view is there.</summary>
    SheetTiles? wanted;

    /// <summary>Ground that may soon be asked for.</summary>
    SheetTiles? ahead;

    /// <summary>Rough ground for where the other is missing.</summary>
    SheetTiles? under;

    Rect view;

    public override Bounds Bounds => new(view.Center.OnGround, new(view.Width, 1, view.Height));

    /// <summary>Whether all of the ground in view is there.</summary>
    public bool IsComplete { get; private set; }

    private protected override bool IsEmpty => shown == null;

    /// <summary>To be called once a frame. What was shown before stays until all of the new ground in view is there.</summary>
    public void Show(GroundPile pile, Rect seen)
    {
        view = seen;
        ahead = null;
        wanted = TilesOf(pile);
        IsComplete = wanted.Reach(view);
        if (IsComplete) shown = wanted;
    }

    /// <summary>Has ground cut that the camera may soon ask for. Call it after <see cref="Show"/>.</summary>
    public void Prepare(GroundPile next, Rect seen)
    {
        if (!IsComplete) return;

        ahead = TilesOf(next);
        ahead.Reach(seen);
    }

    /// <summary>
    /// Keeps rough ground ready for where a fast flight has left the cutters behind. It is cut while nothing in view is missing. Call it
    /// after <see cref="Show"/>.
    /// </summary>
    public void LayUnder(GroundPile rough, Rect around)
    {
        // With a stepped clock nothing is ever missing.
        if (Host.Options.Stepped) return;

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
