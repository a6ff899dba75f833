namespace Skeln.Map;

/// <summary>Creates a ribbon along the inside of a region's border. Outlines must be clockwise.</summary>
public static class RegionMeshGenerator
{
    /// <summary>Makes a ribbon along a rectangle around <paramref name="center"/>.</summary>
    public static SceneObject GenerateRectangle(
        string name, Vector3 center, float width, float height, Material mtl, bool curveCorner, float borderSize, int cornerSegment,
        float uvScale)
    {
        float x = width / 2, z = height / 2;
        List<Vector3> outline = [new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z)];
        var ribbon = GeneratePolygon(name, outline, mtl, curveCorner, borderSize, cornerSegment, uvScale);
        ribbon.Transform.Position = center;
        return ribbon;
    }

    /// <param name="borderSize">The width of the ribbon, which is narrower at corners, and the radius of rounded corners.</param>
    /// <param name="uvScale">The length along the border after which the picture repeats, in units.</param>
    public static SceneObject GeneratePolygon(
        string name, List<Vector3> polygon, Material mtl, bool curveCorner, float borderSize, int cornerSegment, float uvScale)
    {
        var ribbon = new SceneObject(name);
        var renderer = ribbon.Add<MeshRenderer>();
        var outline = curveCorner ? ConvertToCurveOutline(polygon, borderSize, cornerSegment) : polygon;
        renderer.Mesh = CreateTerritoryMesh(outline, borderSize, uvScale);
        renderer.Material = mtl;
        return ribbon;
    }

    /// <summary>Rounds all corners, which must be right angles. With two segments or fewer, they are cut off in a straight line.</summary>
    public static List<Vector3> ConvertToCurveOutline(List<Vector3> outline, float borderSize, int cornerSegment)
    {
        List<Vector3> curved = [];
        for (int i = 0; i < outline.Count; i++)
        {
            var before = outline[Utils.Mod(i - 1, outline.Count)];
            var corner = outline[i];
            var after = outline[(i + 1) % outline.Count];
            var towards = (corner - before).Unit;
            var away = (after - corner).Unit;

            // The straight part before the corner, shortened by the curves at both ends.
            var start = corner - towards * borderSize;
            curved.AddRange([before + towards * borderSize, start]);

            var center = start + away * borderSize;
            int steps = cornerSegment - 1;
            float turn = IsLeftTurn(towards, away) ? -90 : 90;
            for (int step = 1; step < steps; step++)
                curved.Add(center + Utils.RotateY(start - center, turn * step / steps));
        }

        return curved;
    }

    public static bool IsLeftTurn(Vector3 a, Vector3 b) => Vector3.Cross(a, b).Y < 0;

    /// <summary>
    /// Creates the mesh of the ribbon, with two vertices for each point of the outline. The first two are repeated at the end, with other
    /// texture coordinates.
    /// </summary>
    public static Mesh CreateTerritoryMesh(List<Vector3> outline, float borderSize, float uvScale)
    {
        List<Vector3> vertices = [];
        List<Vector2> uvs = [];
        List<int> triangles = [];
        float length = 0;
        for (int i = 0; i <= outline.Count; i++)
        {
            int point = i % outline.Count;
            var before = outline[Utils.Mod(point - 1, outline.Count)];
            var corner = outline[point];
            var after = outline[(point + 1) % outline.Count];

            // At a corner, the ribbon is cut along the bisector of the angle.
            var along = ((corner - before).Unit + (after - corner).Unit).Unit;
            vertices.AddRange([corner, corner + new Vector3(along.Z, 0, -along.X) * borderSize]);
            uvs.AddRange([new(0, length / uvScale), new(1, length / uvScale)]);
            length += Vector3.Distance(corner, after);
            if (i == outline.Count) break;

            int first = 2 * i;
            triangles.AddRange([first, first + 2, first + 1, first + 2, first + 3, first + 1]);
        }

        return new("Border") { Vertices = vertices.ToArray(), Uv = uvs.ToArray(), Triangles = triangles.ToArray() };
    }
}
