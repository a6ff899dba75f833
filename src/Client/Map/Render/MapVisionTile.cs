namespace Skeln.Map;

/// <summary>
/// The world in large squares. Whoever has something that costs too much to be kept everywhere puts it on its square, and hears when that
/// comes into view and leaves it again. From very high up nothing is told.
/// </summary>
public static class MapVisionTile
{
    const int Columns = 45;
    const int Rows = 45;

    /// <summary>In world units.</summary>
    const int TileSize = 480;

    const int FarthestLod = 8;

    static readonly Vector3 layerOffset = new(-540, 0, -540);

    /// <summary>The numbers of the squares with something on them.</summary>
    static readonly HashSet<int> occupied = [];

    static Action<int, bool>? tileChanged;
    static Action? allTold;
    static Rect lastViewport;
    static Rect2D seen = Rect2D.empty;

    /// <inheritdoc cref="VisionTileDebug"/>
    public static bool Debug { get; internal set; }

    /// <param name="action">Gets the number of a square with something on it, and whether it is in view now.</param>
    /// <param name="endAction">Called when all squares that have changed were told.</param>
    public static void Register(Action<int, bool> action, Action? endAction = null)
    {
        tileChanged += action;
        allTold += endAction;
    }

    public static void UnRegister(Action<int, bool> action, Action? endAction = null)
    {
        tileChanged -= action;
        allTold -= endAction;
    }

    /// <summary>Puts something on the square of a place.</summary>
    /// <returns>The number of the square.</returns>
    public static int OnAddObjectData(Vector3 position)
    {
        int index = IndexAt(position);
        occupied.Add(index);
        return index;
    }

    /// <summary>Clears the square of a place.</summary>
    public static void OnRemoveObjectData(Vector3 position) => occupied.Remove(IndexAt(position));

    public static Vector2Int FromWorldPositionToCoordinate(Vector3 position)
    {
        var tile = (position - layerOffset) / TileSize;
        return new((int)MathF.Floor(tile.X), (int)MathF.Floor(tile.Z));
    }

    public static Vector3 FromCoordinateToWorldPosition(int x, int y) => layerOffset + TileSize * new Vector3(x, 0, y);

    public static Vector3 FromCoordinateToWorldPositionCenter(int x, int y) => layerOffset + TileSize * new Vector3(x + .5f, 0, y + .5f);

    public static int GetIndex(int x, int y) => x + y * Columns;

    /// <summary>Whether the square of a place is in view.</summary>
    public static bool IsInViewRange(Vector3 position)
    {
        var tile = FromWorldPositionToCoordinate(position);
        return seen.Contains(tile.X, tile.Y);
    }

    public static Rect2D GetViewRect(Rect viewport)
    {
        var first = FromWorldPositionToCoordinate(viewport.Min.OnGround);
        var last = FromWorldPositionToCoordinate(viewport.Max.OnGround);
        return new(first.X, first.Y, last.X, last.Y);
    }

    /// <summary>Called every frame. First it tells what has left the view, then what has come.</summary>
    public static void Update(Rect viewport, int lod)
    {
        if (lod > FarthestLod || viewport == lastViewport) return;

        lastViewport = viewport;
        var before = seen;
        var now = GetViewRect(viewport).GetIntersection(new(0, 0, Columns - 1, Rows - 1));
        if (now == before) return;

        seen = now;
        Tell(before, except: now, isSeen: false);
        Tell(now, except: before, isSeen: true);
        allTold?.Invoke();
    }

    /// <summary>Forgets all squares and listeners. Both come anew with each session.</summary>
    public static void Unload()
    {
        Debug = false;
        tileChanged = null;
        allTold = null;
        occupied.Clear();
        lastViewport = default;
        seen = Rect2D.empty;
    }

    internal static int IndexAt(Vector3 position)
    {
        var tile = FromWorldPositionToCoordinate(position);
        return GetIndex(tile.X, tile.Y);
    }

    static void Tell(Rect2D tiles, Rect2D except, bool isSeen)
    {
        for (int y = tiles.minY; y <= tiles.maxY; y++)
        {
            for (int x = tiles.minX; x <= tiles.maxX; x++)
            {
                int index = GetIndex(x, y);
                if (occupied.Contains(index) && !except.Contains(x, y)) tileChanged?.Invoke(index, isSeen);
            }
        }
    }
}
