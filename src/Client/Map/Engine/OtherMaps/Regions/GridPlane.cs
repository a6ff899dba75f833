namespace Skeln.Map;

/// <summary>Colours the cells of a grid on the ground. Each cell is a pixel of its texture.</summary>
public sealed class GridPlane
{
    const int AboveGround = 3200;

    readonly SceneObject planeObject;
    readonly Texture gridTexture;
    readonly MeshRenderer renderer;

    /// <param name="corner">The corner of the first cell, relative to the root.</param>
    public GridPlane(SceneObject root, Vector3 corner, int columns, int rows, float width, float height)
    {
        gridTexture = new(columns, rows) { Smooth = false };
        planeObject = new("region plane", root);
        planeObject.Transform.LocalPosition = corner;
        renderer = planeObject.Add<MeshRenderer>();
        renderer.Material = new(Shader.Find("Gridwright/DiffuseTransparent")!) { MainTexture = gridTexture, Queue = AboveGround };
        renderer.Mesh = GroundPlane.CreateMesh(new(width, height));
    }

    public bool active { get => planeObject.Active; set => planeObject.Active = value; }

    /// <param name="colorOf">Returns the colour of a cell by its column and row.</param>
    public void Refresh(Rect2D cells, Func<int, int, Color> colorOf)
    {
        if (cells.IsEmpty()) return;

        byte[] rgba = new byte[4 * cells.width * cells.height];
        int place = 0;
        foreach (var (x, y) in cells)
        {
            var color = colorOf(x, y);
            foreach (float part in (ReadOnlySpan<float>)[color.R, color.G, color.B, color.A])
                rgba[place++] = (byte)MathF.Round(255 * part);
        }

        gridTexture.SetPixels(cells.minX, cells.minY, cells.width, cells.height, rgba);
    }

    public void OnDestroy()
    {
        renderer.Alive?.Mesh.Alive?.Destroy();
        planeObject.Alive?.Destroy();
        gridTexture.Destroy();
    }
}
