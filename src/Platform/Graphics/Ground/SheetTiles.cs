namespace Platform;

/// <summary>The tiles of one pile around the view.</summary>
/// <param name="cutters">The free cutters, which all piles share.</param>
sealed class SheetTiles(GroundPile source, Stack<SheetCutter> cutters) : IDisposable
{
    /// <summary>How many rings of tiles around the view are cut ahead.</summary>
    const int Ahead = 1;

    /// <summary>How many rings around the view may stay once they are cut.</summary>
    const int Kept = 2;

    /// <summary>
    /// How many bytes of a tile that isn't in view yet go to the graphics card in a frame. The largest tiles have somewhat more.
    /// </summary>
    const int Piece = 512 << 10;

    /// <summary>More than other threads can cut at once would only take up memory.</summary>
    static readonly int mostCutters = Math.Clamp(Environment.ProcessorCount - 2, 1, 6);

    /// <summary>The far ones first, as everything on the map.</summary>
    readonly List<Tile> tiles = [];

    // Tiles are used again, so that a flight makes no garbage.
    readonly Stack<Tile> spares = [];
    readonly ReusedBuffer.Room largestTile = new();

    /// <summary>The buffers of tiles that have gone, from the smallest to the largest.</summary>
    readonly List<ReusedBuffer> freeBuffers = [];

    int busyCutters;

    public GroundPile Source => source;

    /// <summary>
    /// Has the view cut and a ring around it. Of the finished tiles one a frame goes to the graphics card, or a piece of one that isn't in
    /// view yet. True when all in view is there.
    /// </summary>
    public bool Reach(Rect view)
    {
        var cells = Cells.Under(view, source.Level.Side);
        DropBeyond(cells.Wider(Kept));

        // With a stepped clock the frame waits for what is in view, so that tests can count frames.
        while (!Advance(cells, int.MaxValue))
        {
            if (!Host.Options.Stepped) return false;
            Thread.Yield();
        }

        Advance(cells.Wider(Ahead), Host.Options.Stepped ? int.MaxValue : Piece);
        return true;
    }

    public void Draw(Material material, Camera camera)
    {
        // The ground in view is narrower in front than at the back, so its rectangle would bring tiles that nobody sees.
        float side = source.Level.Side;
        foreach (var tile in tiles)
        {
            var middle = new Vector3((tile.X + .5f) * side, 0, (tile.Z + .5f) * side);
            tile.IsSeen = tile.State == TileState.Ready && camera.Sees(new(middle, new(side, 1, side)));
        }

        for (int sheet = 0; sheet < source.Sheets.Length; sheet++)
        {
            var values = source.Sheets[sheet].Values;
            foreach (var tile in tiles)
            {
                var (first, count) = tile.Runs[sheet];
                if (tile.IsSeen && count > 0)
                    Painter.Draw(tile.Buffer!, first, count, Matrix4x4.Identity, material, values);
            }
        }
    }

    public void Dispose()
    {
        foreach (var tile in tiles)
        {
            if (tile.State == TileState.Cut) cutters.Push(tile.GiveBack());
            tile.Buffer?.Dispose();
        }

        foreach (var buffer in freeBuffers) buffer.Dispose();
        tiles.Clear();
        spares.Clear();
        freeBuffers.Clear();
    }

    /// <summary>Has the tiles cut that are missing, as far as there are cutters, and takes in one that is done.</summary>
    /// <param name="most">How many bytes of that one may go to the graphics card.</param>
    /// <returns>Whether all of them are ready.</returns>
    bool Advance(Cells cells, int most)
    {
        bool isComplete = true;
        bool hasTakenOne = false;
        for (int z = cells.High; z >= cells.Low; z--)
        {
            for (int x = cells.Left; x <= cells.Right; x++)
            {
                var tile = Find(x, z);
                if (tile is { State: TileState.Ready }) continue;

                if (tile == null)
                {
                    if (busyCutters < mostCutters) Order(x, z);
                }
                else if (tile.State == TileState.Cut && (!hasTakenOne || Host.Options.Stepped))
                {
                    hasTakenOne = true;
                    if (TakeIn(tile, most)) continue;
                }

                isComplete = false;
            }
        }

        // What was cut ahead may hold all the cutters, which the rest of the view is waiting for.
        if (!isComplete && !hasTakenOne && tiles.Find(static tile => tile.State == TileState.Cut) is { } other)
            TakeIn(other, most);
        return isComplete;
    }

    /// <returns>Whether all of it is there.</returns>
    bool TakeIn(Tile tile, int most)
    {
        tile.Buffer ??= BufferFor(tile.Cutter!);
        if (!tile.Upload(most)) return false;

        Release(tile);
        return true;
    }

    /// <summary>
    /// The smallest free buffer that has the room, since new room takes longer than all else. If none has, the smallest of all grows.
    /// </summary>
    ReusedBuffer BufferFor(SheetCutter cut)
    {
        if (freeBuffers.Count == 0) return new(largestTile);

        int at = 0;
        while (at < freeBuffers.Count && !freeBuffers[at].Holds(cut.Corners, cut.Triangles)) at++;
        if (at == freeBuffers.Count) at = 0;
        var found = freeBuffers[at];
        freeBuffers.RemoveAt(at);
        return found;
    }

    void Free(ReusedBuffer buffer)
    {
        int at = 0;
        while (at < freeBuffers.Count && freeBuffers[at].Size < buffer.Size) at++;
        freeBuffers.Insert(at, buffer);
    }

    /// <summary>Frees the tile's cutter.</summary>
    void Release(Tile tile)
    {
        cutters.Push(tile.GiveBack());
        busyCutters--;
    }

    void DropBeyond(Cells cells)
    {
        for (int i = tiles.Count - 1; i >= 0; i--)
        {
            // A tile that is being cut can't be stopped; it goes when it is done.
            var tile = tiles[i];
            if (cells.Has(tile.X, tile.Z) || tile.State == TileState.Cutting) continue;

            if (tile.State == TileState.Cut) Release(tile);
            if (tile.Buffer != null) Free(tile.Buffer);
            tile.Buffer = null;
            tiles.RemoveAt(i);
            spares.Push(tile);
        }
    }

    Tile? Find(int x, int z)
    {
        foreach (var tile in tiles)
            if (tile.X == x && tile.Z == z) return tile;

        return null;
    }

    void Order(int x, int z)
    {
        if (!spares.TryPop(out var tile)) tile = new(source);
        if (!cutters.TryPop(out var cutter)) cutter = new();
        busyCutters++;

        int at = 0;
        while (at < tiles.Count && tiles[at].Z >= z) at++;
        tiles.Insert(at, tile);
        tile.Begin(x, z, cutter);
    }

    /// <summary>The columns and rows of some tiles, the last ones included.</summary>
    readonly record struct Cells(int Left, int Low, int Right, int High)
    {
        /// <summary>The cells that a rectangle of the ground touches.</summary>
        public static Cells Under(Rect area, float side) => new(
            (int)MathF.Floor(area.X / side), (int)MathF.Floor(area.Y / side),
            (int)MathF.Floor(area.Max.X / side), (int)MathF.Floor(area.Max.Y / side));

        public Cells Wider(int by) => new(Left - by, Low - by, Right + by, High + by);
        public bool Has(int x, int z) => x >= Left && x <= Right && z >= Low && z <= High;
    }

    enum TileState
    {
        Cutting,

        /// <summary>The cutter is done, and its work waits to be taken over.</summary>
        Cut,

        /// <summary>The tile is on the graphics card.</summary>
        Ready,
    }

    sealed class Tile(GroundPile source) : IThreadPoolWorkItem
    {
        // Another thread says when it has been cut.
        volatile TileState state;

        /// <summary>Where the next piece begins.</summary>
        int written;

        public int X { get; private set; }
        public int Z { get; private set; }

        /// <summary>The one that cuts it, or has cut it and not been freed yet.</summary>
        public SheetCutter? Cutter { get; private set; }

        /// <summary>Null until it is cut.</summary>
        public ReusedBuffer? Buffer { get; set; }

        /// <summary>One for each sheet.</summary>
        public SheetCutter.Run[] Runs { get; } = new SheetCutter.Run[source.Sheets.Length];

        public TileState State => state;

        /// <summary>The camera that draws just now sees it.</summary>
        public bool IsSeen { get; set; }

        public void Begin(int x, int z, SheetCutter with)
        {
            X = x;
            Z = z;
            Cutter = with;
            written = 0;
            state = TileState.Cutting;
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        }

        void IThreadPoolWorkItem.Execute()
        {
            Cutter!.Cut(source, X, Z);
            state = TileState.Cut;
        }

        /// <returns>Whether it is ready.</returns>
        public bool Upload(int most)
        {
            written = Buffer!.Write(Cutter!.Corners, Cutter.Triangles, written, most);
            if (written > 0) return false;

            Cutter.Runs.CopyTo(Runs);
            state = TileState.Ready;
            return true;
        }

        public SheetCutter GiveBack()
        {
            var free = Cutter!;
            Cutter = null;
            return free;
        }
    }
}
