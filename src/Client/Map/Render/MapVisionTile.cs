namespace Skeln.Map;

/// <summary>
/// Divides the world into large squares. When a square on which an object has been registered enters or leaves the view, listeners are
/// notified. From very high up, there are no notifications. Currently only used for debugging.
/// </summary>
public static class MapVisionTile
{
    const int Columns = 45;
    const int Rows = 45;

    /// <summary>In world units.</summary>
    const int TileSize = 480;

    const int MaxLod = 8;

    static readonly Vector3 layerOffset = new(-540, 0, -540);

    /// <summary>The indices of the squares that contain something.</summary>
    static readonly HashSet<int> occupied = [];

    static Action<int, bool>? tileChanged;
    static Action? allReported;
    static Rect lastViewport;
    static Rect2D seen = Rect2D.empty;

    /// <summary>Whether <see cref="VisionTileDebug"/> is switched on.</summary>
    public static bool Debug { get; internal set; }

    /// <param name="action">Receives the index of a square that contains something, and whether it is now in view.</param>
    /// <param name="endAction">Called after all changed squares have been reported.</param>
    public static void Register(Action<int, bool> action, Action? endAction = null)
    {
        tileChanged += action;
        allReported += endAction;
    }

    public static void UnRegister(Action<int, bool> action, Action? endAction = null)
    {
        tileChanged -= action;
        allReported -= endAction;
    }

    /// <summary>Marks the square at this position as containing something.</summary>
    /// <returns>The index of the square.</returns>
    public static int OnAddObjectData(Vector3 position)
    {
        int index = IndexAt(position);
        occupied.Add(index);
        return index;
    }

    /// <summary>Clears the square at this position.</summary>
    public static void OnRemoveObjectData(Vector3 position) => occupied.Remove(IndexAt(position));

    public static Vector2Int FromWorldPositionToCoordinate(Vector3 position)
    {
        var tile = (position - layerOffset) / TileSize;
        return new((int)MathF.Floor(tile.X), (int)MathF.Floor(tile.Z));
    }

    public static Vector3 FromCoordinateToWorldPosition(int x, int y) => layerOffset + TileSize * new Vector3(x, 0, y);

    public static Vector3 FromCoordinateToWorldPositionCenter(int x, int y) => layerOffset + TileSize * new Vector3(x + .5f, 0, y + .5f);

    public static int GetIndex(int x, int y) => x + y * Columns;

    /// <summary>Whether the square at this position is in view.</summary>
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

    /// <summary>Reports the squares that have left the view first, then those that have entered it.</summary>
    public static void Update(Rect viewport, int lod)
    {
        if (lod > MaxLod || viewport == lastViewport) return;

        lastViewport = viewport;
        var before = seen;
        var now = GetViewRect(viewport).GetIntersection(new(0, 0, Columns - 1, Rows - 1));
        if (now == before) return;

        seen = now;
        NotifyTiles(before, except: now, isSeen: false);
        NotifyTiles(now, except: before, isSeen: true);
        allReported?.Invoke();
    }

    /// <summary>Clears all squares and listeners.</summary>
    public static void Unload()
    {
        Debug = false;
        tileChanged = null;
        allReported = null;
        occupied.Clear();
        lastViewport = default;
        seen = Rect2D.empty;
    }

    internal static int IndexAt(Vector3 position)
    {
        var tile = FromWorldPositionToCoordinate(position);
        return GetIndex(tile.X, tile.Y);
    }

    static void NotifyTiles(Rect2D tiles, Rect2D except, bool isSeen)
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
