/*
 * Builds a chequered grid of ground cells under one root object. The constructor does all the
 * building, and the other members then only show, hide or destroy that root. All cells share one
 * unit mesh and two materials, so OnDestroy has to destroy the mesh separately from the scene
 * objects.
 */
namespace Skeln.Map;

/// <summary>Shows the cells of a grid in two alternating colours, with their numbers.</summary>
public sealed class GridViewer
{
    const int AboveGround = 3100;

    readonly SceneObject root;
    readonly Mesh mesh = GroundPlane.CreateMesh(Vector2.One);

    /// <param name="cells">The cells to show. Cells outside the layer are ignored.</param>
    public GridViewer(
        string name, SceneObject? parent, Rect2D cells, Rect layer, Vector2 regionSize, Color color0, Color color1, float planeHeight,
        bool showText = true)
    {
        root = new(name, parent);
        Material[] materials = [MaterialOf(color0), MaterialOf(color1)];
        // Rounds up, so a partly covered cell still counts: a width of 100 with regions of 30
        // gives 4 columns, and the last reaches past the layer's edge.
        int columns = (int)MathF.Ceiling(layer.Width / regionSize.X);
        int rows = (int)MathF.Ceiling(layer.Height / regionSize.Y);
        foreach (var (x, y) in cells.GetIntersection(Rect2D.Grid(columns, rows)))
        {
            var region = new SceneObject($"Region_{x}_{y}", root);
            region.Transform.LocalPosition = new(layer.X + x * regionSize.X, planeHeight, layer.Y + y * regionSize.Y);
            region.Transform.LocalScale = new(regionSize.X, 1, regionSize.Y);
            var renderer = region.Add<MeshRenderer>();
            renderer.Mesh = mesh;
            renderer.Material = materials[(x + y) % 2];
            if (!showText) continue;

            // The text hangs under the root, not the region, so that the region's scale doesn't
            // stretch it.
            var middle = new SceneObject("Text", root);
            middle.Transform.LocalPosition = region.Transform.LocalPosition + regionSize.OnGround / 2;
            MapLabel.Create(middle, $"{x}_{y}");
        }
    }

    public bool visible => root.Alive is { Active: true };
    public void SetVisible(bool value) => root.Alive?.Active = value;

    public void OnDestroy()
    {
        root.Alive?.Destroy();
        mesh.Destroy();
    }

    static Material MaterialOf(Color color) => new(Shader.Find("Gridwright/ColorTransparent")!) { Color = color, Queue = AboveGround };
}
