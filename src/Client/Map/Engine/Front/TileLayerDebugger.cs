/*
 * Draws a colored box and a label for each cell of the grid, as children of this component's scene
 * object, so that a tile's index and coordinates can be read on the map.
 */
namespace Skeln.Map;

/// <summary>Shows the tiles of a tile layer with their numbers, for map developers.</summary>
public sealed class TileLayerDebugger : Component
{
    const float Height = 10;

    static readonly Color even = Color.Parse("#22B14C"), odd = Color.Parse("#A349A4");

    readonly List<SceneObject> sceneObjects = [];

    /// <summary>Only the first call has an effect.</summary>
    public void Create(TileGridObjectLayerData layerData)
    {
        // The list doubles as the mark of an earlier call. A grid without tiles leaves it empty,
        // so a later call can still draw.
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
