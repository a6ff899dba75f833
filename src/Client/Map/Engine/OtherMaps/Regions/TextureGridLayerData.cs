namespace Skeln.Map;

/// <summary>An id that can be painted, with its colour.</summary>
public sealed record TextureGridData(int id, Color color);

/// <summary>Grids for map developers, who paint ids into the cells with a square brush.</summary>
public sealed class TextureGridLayerData(MapLayerDataHeader header, List<TextureGridLayerData.Layer> layers) : MapLayerData(header, null)
{
    Action<Layer, Rect2D>? onSetPixels;

    public int layerCount => layers.Count;

    /// <summary>Returns null for an unknown index.</summary>
    public Layer? GetLayer(int idx) => (uint)idx < layers.Count ? layers[idx] : null;

    public bool HasLayer(string name) => layers.Exists(layer => layer.name == name);
    public void AddLayer(Layer layer) => layers.Add(layer);

    public void RemoveLayer(int idx)
    {
        if (GetLayer(idx) is { } layer) layers.Remove(layer);
    }

    /// <summary>Sets the callback for painted cells. It receives the grid and the cells.</summary>
    public void SetOnPixelsChangeCallback(Action<Layer, Rect2D> callback) => onSetPixels = callback;

    /// <param name="brushSize">In cells.</param>
    public void SetGrid(int layerIdx, Vector3 position, int brushSize, int gridID)
    {
        var layer = layers[layerIdx];
        var (x, y) = layer.FromWorldPositionToCoordinate(position);
        int left = x - brushSize / 2;
        int low = y - brushSize / 2;
        var brush = new Rect2D(left, low, left + brushSize - 1, low + brushSize - 1);
        var painted = brush.GetIntersection(layer.cells);
        if (painted.IsEmpty()) return;

        foreach (var (column, row) in painted)
            layer.gridIDs[row, column] = gridID;

        onSetPixels?.Invoke(layer, painted);
    }

    public override void RefreshObjectsInViewport() { }
    public override bool UpdateViewport(Rect newViewport, float newZoom) => false;
    public override bool Contains(int objectID) => false;
    public override void OnDestroy() { }

    /// <param name="gridIDs">The ids of the cells, by row and column.</param>
    public sealed class Layer(string name, int[,] gridIDs, float tileWidth, float tileHeight)
    {
        public string name { get; } = name;
        public int[,] gridIDs { get; } = gridIDs;

        /// <summary>The ids that have a colour. Cells with another id are transparent.</summary>
        public List<TextureGridData> grids { get; } = [];

        public int horizontalTileCount => gridIDs.GetLength(1);
        public int verticalTileCount => gridIDs.GetLength(0);
        public Rect2D cells => Rect2D.Grid(horizontalTileCount, verticalTileCount);
        public float width => horizontalTileCount * tileWidth;
        public float height => verticalTileCount * tileHeight;

        public Vector2Int FromWorldPositionToCoordinate(Vector3 position) =>
            new((int)MathF.Floor(position.X / tileWidth), (int)MathF.Floor(position.Z / tileHeight));

        /// <summary>Returns the centre of a cell.</summary>
        public Vector3 GetGridPosition(int x, int y) => new((x + .5f) * tileWidth, 0, (y + .5f) * tileHeight);

        public TextureGridData? FindGrid(int id) => grids.Find(grid => grid.id == id);
    }
}
