/*
 * Draws a polygon object as a closed line with square corner marks. The view creates a
 * PolygonObjectModel and at once passes it the outline that the layer view currently shows. The
 * model keeps a reference to the data but doesn't watch it, so Update must run after each change
 * of corners, colour or radius.
 */
namespace Skeln.Map;

public sealed class PolygonObjectView : MapObjectView
{
    public PolygonObjectView(IMapObjectData data, PolygonObjectLayerView layerView) : base(data, layerView) =>
        Refresh(layerView.layerData.currentLOD);

    public override void SetZoom(float zoom, bool lodChanged) { }

    protected override ModelBase CreateModelInternal(int lod)
    {
        var model = new PolygonObjectModel((PolygonObjectData)Data);
        model.Update(((PolygonObjectLayerView)layerView).Shown);
        return model;
    }
}

/// <summary>A closed line with a mark at each corner.</summary>
public sealed class PolygonObjectModel : ModelBase
{
    const float LineInPixels = 3;

    readonly PolygonObjectData data;
    readonly GroundLine outline;
    readonly MeshRenderer cornerMarks;

    public PolygonObjectModel(PolygonObjectData data)
    {
        this.data = data;
        sceneObject = new($"polygon {data.id}");
        outline = new SceneObject("Outline", sceneObject).Add<GroundLine>();
        outline.IsClosed = true;
        cornerMarks = new SceneObject("Corners", sceneObject).Add<MeshRenderer>();
        cornerMarks.Mesh = new("Corners");
        cornerMarks.Material = new(Shader.Find("Gridwright/ColorNoDepthTest")!);
    }

    /// <summary>Updates the model from the current data.</summary>
    /// <param name="shown">The outline to show; null for none.</param>
    public void Update(TemplateOutlineType? shown)
    {
        sceneObject!.Active = shown != null;
        if (shown is not { } type) return;

        var corners = data.GetOutlineVertices(type);
        // A display radius of 4 gives a line width of 2.
        outline.Bands = [new() { Color = data.activeColor, Width = data.displayRadius / 2, Least = LineInPixels }];
        // Flattens the corners to X and Z pairs: (1, 0, 2) and (3, 0, 4) become 1, 2, 3, 4.
        outline.Points = [.. corners.SelectMany(corner => (float[])[corner.X, corner.Z])];
        cornerMarks.Material!.Color = data.activeColor;

        var marks = new GroundSheets();
        foreach (var corner in corners)
            marks.Add(Utils.SquareAround(corner.X, corner.Z, data.displayRadius));
        // Fill clears the mesh first, so marks of moved or removed corners don't remain.
        marks.Fill(cornerMarks.Mesh!);
    }

    public override void Release()
    {
        // The mesh is reached through the renderer, so it goes before the scene object. Update
        // must not be called afterwards, as it needs sceneObject.
        cornerMarks.Alive?.Mesh.Alive?.Destroy();
        sceneObject.Alive?.Destroy();
        sceneObject = null;
    }
}
