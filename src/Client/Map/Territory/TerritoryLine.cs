namespace Skeln.Map;

/// <summary>
/// A border on the map, drawn along the inner edge of the land: a strip of cloth with a seam, or only a seam if the alliance doesn't fully
/// own the land. When the camera rises, it keeps a minimum width on the screen. On the parchment, where territories are tiny, fully owned
/// land is shown as a patch of thin paper instead.
/// </summary>
public sealed class TerritoryLine
{
    public static readonly Color Unowned = Color.Parse("#8A8175"), Unknown = Color.Parse("#55808F");

    /// <summary>Minimum width on the screen, in pixels per unit.</summary>
    const float MinPixels = 36;

    /// <summary>Draws the border below forests and everything else that stands on the land.</summary>
    const int SortingOrder = -30;

    static readonly Color cream = Color.Parse("#FCF4E1");

    /// <summary>Visibility of the cloth at each level of detail.</summary>
    static readonly List<bool> onLand = [.. Enumerable.Repeat(true, MapDef.ParchmentLod), false];

    /// <summary>Visibility of the paper at each level of detail.</summary>
    static readonly List<bool> onParchment = [.. Enumerable.Repeat(false, MapDef.ParchmentLod), true];

    readonly SceneObject node, cloth;
    readonly Color color;
    readonly Vector2[] corners;

    TerritoryLine(string name, SceneObject? parent, Vector2[] corners, Color color, List<GroundBand> bands)
    {
        this.corners = corners;
        this.color = color;
        node = new SceneObject(name, parent);
        cloth = Part("Cloth", onLand);
        AddLine(cloth, RoundCorners(corners), bands, SortingOrder);
    }

    public static TerritoryLine Border(SceneObject? parent, TerritoryBorder border, Color color) =>
        border.Status == TerritoryStatus.Full
            ? new TerritoryLine(border.Name, parent, border.Corners, color, Strip(color)).WithHem().WithPatch()
            : new TerritoryLine(border.Name, parent, border.Corners, color, Stitches(color));

    /// <summary>Creates a border around a rectangle.</summary>
    public static TerritoryLine Frame(SceneObject? parent, Rect area, Color color) =>
        new TerritoryLine("EditorLine", parent, CornersOf(area), color, Strip(color)).WithHem();

    public bool Shows(TerritoryBorder border, Color expectedColor) =>
        color == expectedColor && corners.AsSpan().SequenceEqual(border.Corners);

    public bool Shows(Rect area, Color expectedColor) => color == expectedColor && corners.AsSpan().SequenceEqual(CornersOf(area));

    /// <param name="turn">Rotation in degrees.</param>
    public void Place(Vector3 place, float turn)
    {
        node.Transform.Position = place;
        node.Transform.LocalEuler = new(0, turn, 0);
    }

    public void Destroy() => node.Alive?.Destroy();

    SceneObject Part(string name, List<bool> levels)
    {
        var part = new SceneObject(name, node);
        var visibility = part.Add<LodActive>();
        visibility.activeState = levels;
        visibility.Enable();
        return part;
    }

    static void AddLine(SceneObject part, Vector2[] points, List<GroundBand> bands, int order)
    {
        var line = new SceneObject("Band", part).Add<GroundLine>();
        line.SortingOrder = order;
        line.IsClosed = true;
        line.Bands = bands;
        line.Points = [.. points.SelectMany(point => (float[])[point.X, point.Y])];
    }

    /// <summary>Adds a pale inner edge. Uses the original corners, since a band this wide would overlap itself at rounded ones.</summary>
    TerritoryLine WithHem()
    {
        AddLine(cloth, corners, [Band(color with { A = .3f }, from: .5f, to: 1.5f)], SortingOrder - 1);
        return this;
    }

    TerritoryLine WithPatch()
    {
        Triangulator.TriangulatePolygon([.. corners.Select(corner => corner.OnGround)], out var vertices, out int[]? triangles);
        if (vertices == null) return this;

        var patch = Part("Patch", onParchment);
        var paper = new SceneObject("Paper", patch).Add<MeshRenderer>();
        paper.Mesh = new("Land") { Vertices = vertices, Uv = new Vector2[vertices.Length], Triangles = triangles };
        paper.Material = new(Shader.Find("Gridwright/DiffuseTransparent")!) { Color = color with { A = .8f } };
        paper.SortingOrder = SortingOrder - 1;
        AddLine(patch, corners, [Band(cream, from: 0, to: .04f)], SortingOrder);
        return this;
    }

    /// <summary>Rounds the corners by cutting them three times, by a smaller distance each time.</summary>
    internal static Vector2[] RoundCorners(Vector2[] corners)
    {
        const int times = 3;
        float cut = 1.2f;
        for (int time = 0; time < times; time++)
        {
            corners = CutCorners(corners, cut);
            cut /= 2;
        }

        return corners;
    }

    /// <summary>Replaces each corner with two points at this distance from it. Corners without enough space are kept.</summary>
    static Vector2[] CutCorners(Vector2[] corners, float distance)
    {
        List<Vector2> smoother = new(2 * corners.Length);
        for (int i = 0; i < corners.Length; i++)
        {
            var before = corners[(i + corners.Length - 1) % corners.Length];
            var corner = corners[i];
            var after = corners[(i + 1) % corners.Length];
            bool hasRoom = Vector2.Distance(before, corner) > 2 * distance && Vector2.Distance(corner, after) > 2 * distance;
            if (hasRoom)
                smoother.AddRange([corner + (before - corner).Unit * distance, corner + (after - corner).Unit * distance]);
            else
                smoother.Add(corner);
        }

        return [.. smoother];
    }

    static Vector2[] CornersOf(Rect area) => [area.Min, new(area.Max.X, area.Min.Y), area.Max, new(area.Min.X, area.Max.Y)];

    static List<GroundBand> Strip(Color color) =>
    [
        Band(cream, from: 0, to: .14f),
        Band(color, from: .12f, to: .55f),
        DashedBand(cream, from: .3f, to: .37f),
    ];

    static List<GroundBand> Stitches(Color color) => [DashedBand(color, from: .1f, to: .45f)];

    /// <summary>A band that begins and ends at two distances from the border, in units.</summary>
    static GroundBand Band(Color color, float from, float to) => new()
    {
        Color = color,
        Width = to - from,
        Aside = (from + to) / 2,
        Least = (to - from) * MinPixels,
    };

    static GroundBand DashedBand(Color color, float from, float to)
    {
        var thread = Band(color, from, to);
        thread.Dash = 1.6f;
        thread.Gap = 1.2f;
        return thread;
    }
}
