namespace Skeln.Map;

/// <summary>Grids that divide neutral land into bands. Each cell contains the id of a band, or 0 for none.</summary>
public sealed class NPCRegionLayerData(MapLayerDataHeader header, List<NPCRegionLayerData.Layer> layers) : MapLayerData(header, null)
{
    public List<Layer> layers { get; } = layers;

    /// <summary>Returns null for an unknown index.</summary>
    public Layer? GetLayer(int layerIndex) => (uint)layerIndex < layers.Count ? layers[layerIndex] : null;

    /// <summary>Returns -1 for an unknown name.</summary>
    public int GetLayerIndex(string layerName) => layers.FindIndex(layer => layer.name == layerName);

    /// <param name="width">In cells; 0 to use the same number as the layer.</param>
    /// <param name="height">In cells; 0 to use the same number as the layer.</param>
    public Layer AddLayer(string name, int width, int height)
    {
        if (width == 0) width = horizontalTileCount;
        if (height == 0) height = verticalTileCount;
        var size = new Vector2(GetLayerWidthInMeter() / width, GetLayerHeightInMeter() / height);
        var added = new Layer(name, width, height, size, layerOffset.XZ);
        layers.Add(added);
        return added;
    }

    /// <returns>False for an unknown index.</returns>
    public bool RemoveLayer(int layerIndex) => GetLayer(layerIndex) is { } layer && layers.Remove(layer);

    public override void RefreshObjectsInViewport() { }
    public override bool UpdateViewport(Rect newViewport, float newZoom) => false;
    public override bool Contains(int objectID) => false;
    public override void OnDestroy() { }

    /// <summary>One of the grids.</summary>
    /// <param name="tileSize">In units.</param>
    /// <param name="origin">The corner of the first cell.</param>
    public sealed class Layer(string name, int width, int height, Vector2 tileSize, Vector2 origin)
    {
        /// <summary>Row by row.</summary>
        readonly int[] gridData = new int[width * height];

        public string name { get; set; } = name;
        public int width { get; } = width;
        public int height { get; } = height;
        public Vector2 size => tileSize * new Vector2(width, height);
        public Vector3 corner => origin.OnGround;
        public List<NPCRegionTemplate> templates { get; } = [];

        public Vector2Int FromWorldPositionToCoordinate(Vector3 pos)
        {
            var cell = (pos.XZ - origin) / tileSize;
            return new((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        }

        /// <summary>Returns the lower corner of the cell.</summary>
        public Vector3 FromCoordinateToWorldPosition(int x, int y) => (origin + tileSize * new Vector2(x, y)).OnGround;

        /// <summary>Returns 0 outside the grid.</summary>
        public int GetTileBandID(int x, int y) => IsOnGrid(x, y) ? gridData[x + y * width] : 0;

        public int GetTileBandID(Vector3 pos)
        {
            var (x, y) = FromWorldPositionToCoordinate(pos);
            return GetTileBandID(x, y);
        }

        public void SetTileBandID(int x, int y, int bandID)
        {
            if (IsOnGrid(x, y)) gridData[x + y * width] = bandID;
        }

        /// <summary>Fills the list with the bands in the square around the circle, without duplicates.</summary>
        public void GetIntersectedRegions(Vector3 center, float radius, List<int> intersectedRegions)
        {
            var extent = new Vector3(radius, 0, radius);
            var (left, low) = FromWorldPositionToCoordinate(center - extent);
            var (right, high) = FromWorldPositionToCoordinate(center + extent);
            new Rect2D(left, low, right, high).GetNumbers(GetTileBandID, intersectedRegions);
        }

        /// <summary>Returns the highest band id of the templates, or <see cref="int.MinValue"/> if there are none.</summary>
        public int GetMaxBandID() => templates.Select(template => template.bandID).DefaultIfEmpty(int.MinValue).Max();

        public NPCRegionTemplate? GetNPCRegionTemplateByBandID(int bandID) => templates.Find(template => template.bandID == bandID);
        public NPCRegionTemplate? GetNPCRegionTemplateByCoord(int x, int y) =>
            IsOnGrid(x, y) ? GetNPCRegionTemplateByBandID(GetTileBandID(x, y)) : null;

        public NPCRegionTemplate? GetNPCRegionTemplateByIndex(int index)
        {
            if ((uint)index < templates.Count) return templates[index];

            Log.Error($"npc region template {index} not found!");
            return null;
        }

        /// <summary>Returns 0 where there is no band.</summary>
        public int GetLayerTileTypeByPosition(float x, float z) => GetNPCRegionTemplateByBandID(GetTileBandID(new(x, 0, z)))?.tileType ?? 0;

        public void Clear()
        {
            Array.Clear(gridData);
            templates.Clear();
        }

        bool IsOnGrid(int x, int y) => (uint)x < width && (uint)y < height;
    }
}

public sealed record NPCRegionTemplate(string name, int bandID, int level, int tileType, Color color);
