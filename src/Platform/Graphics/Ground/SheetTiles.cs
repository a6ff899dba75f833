namespace Platform;

/// <summary>The tiles of one pile in and around the view.</summary>
/// <param name="cutters">The free cutters, shared by all piles.</param>
sealed class SheetTiles(GroundPile source, Stack<SheetCutter> cutters) : IDisposable
{
    /// <summary>Number of rings of tiles around the view that are cut in advance.</summary>
    const int Ahead = 1;

    /// <summary>Number of rings of tiles around the view that are kept.</summary>
    const int Kept = 2;

    /// <summary>How many bytes are uploaded per frame once all visible tiles are ready.</summary>
    const int UploadChunkSize = 512 << 10;

    /// <summary>How many cutters the pile may hold at once.</summary>
    static readonly int maxCutters = Math.Clamp(Environment.ProcessorCount - 2, 1, 6);

    /// <summary>The farthest first.</summary>
    readonly List<Tile> tiles = [];

    /// <summary>Dropped tiles, which are reused.</summary>
    readonly Stack<Tile> spares = [];

    readonly ReusedBuffer.Room largestTile = new();

    /// <summary>The buffers of dropped tiles, from the smallest to the largest.</summary>
    readonly List<ReusedBuffer> freeBuffers = [];

    int busyCutters;

    public GroundPile Source => source;

    /// <summary>
    /// Cuts the tiles in the view and one ring around it. While visible tiles are missing, each frame uploads one finished tile, and
    /// afterwards a piece of one. Returns true if all visible tiles are ready.
    /// </summary>
    public bool Reach(Rect view)
    {
        var cells = Cells.Under(view, source.Level.Side);
        DropBeyond(cells.Expanded(Kept));

        // With a stepped clock, the frame waits for the visible tiles, so that tests can count frames.
        while (!Advance(cells, int.MaxValue))
        {
            if (!Host.Options.IsStepped) return false;
            Thread.Yield();
        }

        Advance(cells.Expanded(Ahead), Host.Options.IsStepped ? int.MaxValue : UploadChunkSize);
        return true;
    }

    public void Draw(Material material, Camera camera)
    {
        // The visible ground is narrower at the front than at the back, so its bounding rectangle includes invisible tiles.
        float side = source.Level.Side;
        foreach (var tile in tiles)
        {
            var middle = new Vector3((tile.X + .5f) * side, 0, (tile.Z + .5f) * side);
            tile.IsVisible = tile.State == TileState.Ready && camera.Sees(new(middle, new(side, 1, side)));
        }

        for (int sheet = 0; sheet < source.Sheets.Length; sheet++)
        {
            var values = source.Sheets[sheet].Values;
            foreach (var tile in tiles)
            {
                var (first, count) = tile.Runs[sheet];
                if (tile.IsVisible && count > 0)
                    Painter.Draw(tile.Buffer!, first, count, Matrix4x4.Identity, material, values);
            }
        }
    }

    public void Dispose()
    {
        foreach (var tile in tiles)
        {
            if (tile.State == TileState.Cut) cutters.Push(tile.ReleaseCutter());
            tile.Buffer?.Dispose();
        }

        foreach (var buffer in freeBuffers) buffer.Dispose();
        tiles.Clear();
        spares.Clear();
        freeBuffers.Clear();
    }

    /// <summary>Starts cutting missing tiles, as long as there are cutters, and uploads a finished one.</summary>
    /// <param name="maxBytes">Maximum number of bytes to upload of that tile.</param>
    /// <returns>Whether all tiles are ready.</returns>
    bool Advance(Cells cells, int maxBytes)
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
                    if (busyCutters < maxCutters) Order(x, z);
                }
                else if (tile.State == TileState.Cut && (!hasTakenOne || Host.Options.IsStepped))
                {
                    hasTakenOne = true;
                    if (TryUpload(tile, maxBytes)) continue;
                }

                isComplete = false;
            }
        }

        // All cutters may still hold tiles outside these cells. Uploading one frees its cutter.
        if (!isComplete && !hasTakenOne && tiles.Find(static tile => tile.State == TileState.Cut) is { } other)
            TryUpload(other, maxBytes);
        return isComplete;
    }

    /// <returns>Whether the tile is completely uploaded.</returns>
    bool TryUpload(Tile tile, int maxBytes)
    {
        tile.Buffer ??= BufferFor(tile.Cutter!);
        if (!tile.Upload(maxBytes)) return false;

        Release(tile);
        return true;
    }

    /// <summary>Returns the smallest free buffer that is large enough, or else the smallest one. Creates one if none is free.</summary>
    ReusedBuffer BufferFor(SheetCutter cut)
    {
        if (freeBuffers.Count == 0) return new(largestTile);

        int at = 0;
        while (at < freeBuffers.Count && !freeBuffers[at].HasRoomFor(cut.Corners, cut.Triangles)) at++;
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

    /// <summary>Returns the tile's cutter to the free ones.</summary>
    void Release(Tile tile)
    {
        cutters.Push(tile.ReleaseCutter());
        busyCutters--;
    }

    void DropBeyond(Cells cells)
    {
        for (int i = tiles.Count - 1; i >= 0; i--)
        {
            // Cutting can't be cancelled, so a tile that is being cut is dropped afterwards.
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

    /// <summary>A range of tiles by column and row, including the last ones.</summary>
    readonly record struct Cells(int Left, int Low, int Right, int High)
    {
        /// <summary>The tiles touched by a rectangle on the ground.</summary>
        public static Cells Under(Rect area, float side) => new(
            (int)MathF.Floor(area.X / side), (int)MathF.Floor(area.Y / side),
            (int)MathF.Floor(area.Max.X / side), (int)MathF.Floor(area.Max.Y / side));

        public Cells Expanded(int by) => new(Left - by, Low - by, Right + by, High + by);
        public bool Has(int x, int z) => x >= Left && x <= Right && z >= Low && z <= High;
    }

    enum TileState
    {
        Cutting,

        /// <summary>The tile is cut and waits to be uploaded.</summary>
        Cut,

        /// <summary>The tile is on the graphics card.</summary>
        Ready,
    }

    sealed class Tile(GroundPile source) : IThreadPoolWorkItem
    {
        // Also set by the thread that cuts the tile.
        volatile TileState state;

        /// <summary>The offset of the next piece to upload.</summary>
        int written;

        public int X { get; private set; }
        public int Z { get; private set; }

        /// <summary>The cutter that is working on the tile or holds its result. Null once the tile is uploaded.</summary>
        public SheetCutter? Cutter { get; private set; }

        /// <summary>Null until the upload begins.</summary>
        public ReusedBuffer? Buffer { get; set; }

        /// <summary>One for each sheet.</summary>
        public SheetCutter.Run[] Runs { get; } = new SheetCutter.Run[source.Sheets.Length];

        public TileState State => state;

        /// <summary>Whether the camera that is drawing sees it.</summary>
        public bool IsVisible { get; set; }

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

        /// <returns>Whether the upload is complete.</returns>
        public bool Upload(int maxBytes)
        {
            written = Buffer!.Write(Cutter!.Corners, Cutter.Triangles, written, maxBytes);
            if (written > 0) return false;

            Cutter.Runs.CopyTo(Runs);
            state = TileState.Ready;
            return true;
        }

        public SheetCutter ReleaseCutter()
        {
            var free = Cutter!;
            Cutter = null;
            return free;
        }
    }
}
