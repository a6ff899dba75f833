namespace Skeln.Map;

/// <summary>Finds the decorations of a tile's template, at all its levels, by the ground that they take.</summary>
public sealed class TileQuadTree
{
    readonly QuadTree<TileObjectInfo> tree;
    readonly List<TileObjectInfo> touched = [];

    /// <param name="area">The tile's area in its own coordinates.</param>
    public TileQuadTree(ModelTemplate tileModelTemplate, Rect area, int maxDepth)
    {
        tree = new(area, maxDepth);
        for (byte lod = 0; lod < tileModelTemplate.lodCount; lod++)
        {
            var places = tileModelTemplate.GetChildTemplateTransform(lod);
            for (short i = 0; i < places.Count; i++)
            {
                if (TileObjectData.IsDecoration(places[i].objectType))
                    AddObject(new(lod, i, places[i].localBoundsInTemplate));
            }
        }
    }

    public void AddObject(TileObjectInfo info) => tree.AddObject(info, info.bounds);

    public void GetIntersection(Vector3 center, float radius, List<TileObjectInfo> intersections) =>
        GetIntersection(Utils.SquareAround(center.X, center.Z, radius), intersections);

    /// <summary>Adds the decorations that share ground with the rectangle. Touching isn't enough.</summary>
    public void GetIntersection(Rect bounds, List<TileObjectInfo> intersections)
    {
        touched.Clear();
        tree.GetIntersection(bounds, touched);
        foreach (var info in touched)
            if (info.bounds.Overlaps(bounds)) intersections.Add(info);
    }
}

/// <param name="index">Its place among the things of its level.</param>
public readonly record struct TileObjectInfo(byte lod, short index, Rect bounds);

/// <summary>Finds the thing on a tile that stands in the same place at the next level, up or down.</summary>
public sealed class TileModelTemplateLODConnectionManager
{
    readonly Dictionary<(int Lod, int Index), List<(int Lod, int Index)>> sharedTemplates = [];

    public void CalculateLODConnections(ModelTemplate template)
    {
        sharedTemplates.Clear();
        for (int lod = 0; lod + 1 < template.lodCount; lod++)
        {
            var here = template.GetChildTemplateTransform(lod);
            var above = template.GetChildTemplateTransform(lod + 1);
            for (int i = 0; i < here.Count; i++)
            {
                int same = 0;
                while (same < above.Count && !IsTemplateConnected(here[i], above[same])) same++;
                if (same == above.Count) continue;

                Connect((lod, i), (lod + 1, same));
                Connect((lod + 1, same), (lod, i));
            }
        }
    }

    /// <summary>-1 if there is none.</summary>
    public int GetConnectedTemplateIndexInNextLOD(int curLODTemplateIndex, int curLOD, int nextLOD)
    {
        if (!sharedTemplates.TryGetValue((curLOD, curLODTemplateIndex), out var connected)) return -1;

        int place = connected.FindIndex(other => other.Lod == nextLOD);
        return place < 0 ? -1 : connected[place].Index;
    }

    static bool IsTemplateConnected(in ChildTemplateTransform here, in ChildTemplateTransform above) =>
        Utils.Same(here.position, above.position);

    void Connect((int, int) from, (int, int) to) => sharedTemplates.GetOrAdd(from).Add(to);
}

/// <summary>Shows a tile layer's tiles with their numbers, to those who build the map.</summary>
public sealed class TileLayerDebugger : Component
{
    const float Height = 10;

    static readonly Color even = Color.Parse("#22B14C"), odd = Color.Parse("#A349A4");

    readonly List<SceneObject> sceneObjects = [];

    /// <summary>Only the first call does anything.</summary>
    public void Create(TileGridObjectLayerData layerData)
    {
        if (sceneObjects.Count > 0) return;

        for (int y = 0; y < layerData.verticalTileCount; y++)
        {
            for (int x = 0; x < layerData.horizontalTileCount; x++)
            {
                int number = layerData.GetTileIndex(x, y);
                var middle = layerData.FromCoordinateToWorldPositionCenter(x, y);
                var tile = new SceneObject($"{number}, ({x},{y})", SceneObject);
                tile.Transform.Position = middle;
                tile.Add<DrawRegion>().Init(middle, new(layerData.tileWidth, Height, layerData.tileHeight), number % 2 == 0 ? even : odd);
                MapLabel.Create(tile, $"{number}");
                sceneObjects.Add(tile);
            }
        }
    }
}
