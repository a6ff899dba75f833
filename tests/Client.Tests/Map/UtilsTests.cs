using Skeln.Map;

namespace Client.Tests;

public class UtilsTests
{
    static readonly Vector2 Min = new(0, 0), Max = new(10, 10);

    [Theory]
    [InlineData(1.0001f, true, true, false)]
    [InlineData(1.00005f, false, true, true)]
    [InlineData(.9998f, false, false, true)]
    public void Comparisons_tolerate_a_difference_of_a_ten_thousandth(float value, bool greater, bool atLeast, bool atMost)
    {
        const float Epsilon = 1e-4f - 1e-7f; // the precision of floats near 1
        Assert.Equal(greater, Utils.GT(value, 1, Epsilon));
        Assert.Equal(greater, Utils.GTE(value, 1, Epsilon));
        Assert.Equal(atLeast, Utils.GE(value, 1, Epsilon));
        Assert.Equal(atMost, Utils.LE(value, 1, Epsilon));
    }

    /// <summary>The arc is described by the directions of its ends and the number of its points.</summary>
    [Theory]
    [InlineData(360, 37, 0, 0)]
    [InlineData(90, 10, -45, 45)]
    [InlineData(45, 5, -22, 22)]
    [InlineData(5, 1, 2, 2)]
    public void A_sector_is_as_wide_as_its_angle(int angle, int points, int first, int last) => Stage.Run(() =>
    {
        var arc = GizmosTools.DrawWireSemicircle(new(7, 0, 0), Vector3.UnitZ, 2, angle);
        Assert.Equal(points, arc.Count);
        if (angle < 360) Assert.Equal((first, last), (Turn(arc[0]), Turn(arc[^1])));
        Assert.All(arc, point => Assert.Equal(2, Vector3.Distance(new(7, 0, 0), point), .001f));

        if (angle == 360) return;
        var mesh = GizmosTools.SemicircleMesh(2, angle, Vector3.UnitY);
        Assert.Equal((points + 2, 3 * points), (mesh.Vertices.Length, mesh.Triangles.Length));

        static int Turn(Vector3 point) => (int)MathF.Round(float.RadiansToDegrees(MathF.Atan2(point.X - 7, point.Z)));
    });

    /// <summary>The outline is in world space, wherever its holder stands.</summary>
    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(30, 90, 2)]
    public void An_outline_encloses_several_objects_and_can_be_clamped_to_its_range(float place, float turn, float scale) => Stage.Run(() =>
    {
        var world = new SceneObject("World");
        var holder = new SceneObject("Holder", world);
        holder.Transform.Position = new(place, 0, 7);
        holder.Transform.LocalEuler = new(0, turn, 0);
        holder.Transform.LocalScale = new(scale);
        var outline = holder.Add<TemplateOutline>();

        outline.CreateFrom([SheetAt(10, 10), SheetAt(50, 20)]);
        Assert.Equal(["10 10", "10 14", "50 24", "54 24", "54 20", "14 10"], CornersOf(TemplateOutlineType.NavMeshObstacle));
        Assert.Equal(CornersOf(TemplateOutlineType.NavMeshObstacle), CornersOf(TemplateOutlineType.ObjectPlacementObstacle));
        Assert.True(outline.IsInValidRange(new(10, 10, 44, 14), TemplateOutlineType.NavMeshObstacle));
        Assert.False(outline.IsInValidRange(new(10, 10, 43, 14), TemplateOutlineType.NavMeshObstacle));

        outline.range = new(12, 0, 40, 22);
        outline.ClampToBorder();
        Assert.Contains("10 10", CornersOf(TemplateOutlineType.NavMeshObstacle));
        outline.hasRange = true;
        outline.ClampToBorder();
        Assert.Equal(["12 10", "12 14", "50 22", "52 22", "52 20", "14 10"], CornersOf(TemplateOutlineType.ObjectPlacementObstacle));

        // The corners can start anywhere, so they are rotated to begin at the leftmost one.
        IEnumerable<string> CornersOf(TemplateOutlineType type)
        {
            string[] corners = [.. outline.GetWorldSpaceOutlineVertices(type).Select(corner => $"{corner.X:0} {corner.Z:0}")];
            int first = Array.FindIndex(corners, corner => corner[3..] == "10" && corner[..2] is "10" or "12");
            return [.. corners[first..], .. corners[..first]];
        }

        SceneObject SheetAt(float x, float z)
        {
            var sheet = new SceneObject("Sheet", world);
            sheet.Transform.Position = new(x, 0, z);
            sheet.Add<MeshRenderer>().Mesh = new("Sheet") { Vertices = [default, new(0, 0, 4), new(4, 0, 4), new(4, 0, 0)] };
            return sheet;
        }
    });

    [Fact]
    public void Copying_the_material_of_a_river_keeps_the_course_of_the_target()
    {
        var shader = Shader.Find("Unlit/GroundBlend")!;
        Texture water = new(1, 1), course = new(1, 1), otherCourse = new(1, 1);
        var source = new Material(shader) { MainTexture = water, Color = Color.Black };
        var target = new Material(shader);
        source.Values.Set("_RiverMask", otherCourse);
        target.Values.Set("_RiverMask", course);
        target.Values.Set("_Strength", 1);

        Utils.CopyRiverMaterial(source, target);

        Assert.Equal((water, Color.Black, course, 0),
            (target.MainTexture, target.Color, target.Values.GetTexture("_RiverMask"), target.Values.GetFloat("_Strength")));
        Assert.Equal(["_MainTex", "_RiverMask"], target.Values.TextureNames.Order());
    }

    [Fact]
    public void Each_way_of_easing_out_follows_its_curve()
    {
        Assert.Equal(.9990234375f, Utils.EaseOutExpo(0, 1, 1));
        Assert.Equal((2, 6), (Utils.EaseOutCubic(2, 6, 0), Utils.EaseOutCubic(2, 6, 1)));
        Assert.Equal(2 + 4 * .9375f, Utils.EaseOutQuart(2, 6, .5f));
        Assert.Equal(5, Utils.EaseOutQuad(2, 6, .5f));
    }

    [Theory]
    [InlineData(.5f, 0, false)]
    [InlineData(0, .5f, true)]
    [InlineData(.5f, .5f, true)]
    [InlineData(.25f, .25f, true)]
    [InlineData(.6f, .6f, false)]
    public void A_triangle_includes_two_of_its_edges(float x, float y, bool inside) =>
        Assert.Equal(inside, Utils.PointInTriangle(new(x, y), new(0, 0), new(1, 0), new(0, 1)));

    [Theory]
    [InlineData(2, 2, 1, true)] // inside, far from every edge
    [InlineData(-1, 5, .9f, false)]
    [InlineData(-1, 5, 1.1f, true)]
    [InlineData(-1, -1, 1.3f, false)]
    [InlineData(-1, -1, 1.5f, true)]
    public void A_circle_intersects_a_triangle_only_if_it_reaches_it(float x, float z, float radius, bool meets) =>
        Assert.Equal(meets, Utils.TriangleCircleIntersection2D(x, z, radius, [new(0, 0), new(10, 0), new(0, 10)]));

    [Fact]
    public void Rectangles_intersect_circles_lines_and_triangles()
    {
        Assert.True(Utils.IsRectCircleIntersected(0, 0, 10, 10, 13, 5, 3));
        Assert.False(Utils.IsRectCircleIntersected(0, 0, 10, 10, 13, 5, 2.9f));
        Assert.True(Utils.IsCircleCircleOverlap(0, 0, 2, 3, 4, 3));
        Assert.False(Utils.IsCircleCircleOverlap(0, 0, 2, 3, 4, 2.9f));

        Assert.False(Utils.LineRectIntersectionTest(new(1, 1), new(9, 9), Min, Max));
        Assert.True(Utils.LineRectIntersectionTest(new(1, 1), new(11, 9), Min, Max));
        Assert.True(Utils.TriangleRectangleIntersection2D(Min, Max, new(1, 1), new(9, 1), new(1, 9)));
        Assert.False(Utils.TriangleRectangleIntersection2D(Min, Max, new(11, 1), new(19, 1), new(11, 9)));

        Assert.True(Utils.GetLineRectIntersection(new(-5, 5), new(5, 5), Min, Max, out var entry));
        Assert.Equal(new(0, 5), entry);
        Assert.False(Utils.GetLineRectIntersection(new(5, 5), new(15, 5), Min, Max, out _));
    }

    [Fact]
    public void Adjacent_rectangles_touch_but_share_no_area()
    {
        Rect left = new(0, 0, 5, 5), right = new(5, 0, 5, 5);
        Assert.True(Utils.RectOverlap(left, right));
        Assert.False(Utils.GetRectIntersection(left, right, out _));
        Assert.False(Utils.IsInBlock(new(5, 0, 2), 0, 0, 5) || Utils.IsInBlock(new(5, 0, 2), 1, 0, 5));
        Assert.True(Utils.GetRectIntersection(left, Utils.ExpandRect(right, 2), out var shared));
        Assert.Equal(new(4, 0, 1, 5), shared);
    }

    [Fact]
    public void Rotating_a_rectangle_returns_its_bounding_box()
    {
        var quarter = Quaternion.FromEuler(new(0, 90, 0));
        var turned = Utils.TransformRect(new(0, 0, 4, 2), new(10, 0, 10), Vector3.One, quarter);

        Assert.Equal(10, turned.X, .001f);
        Assert.Equal(6, turned.Y, .001f);
        Assert.Equal(2, turned.Width, .001f);
        Assert.Equal(4, turned.Height, .001f);
    }

    [Fact]
    public void The_winding_of_a_polygon_is_that_seen_from_above()
    {
        List<Vector3> square = [new(0, 0, 0), new(0, 0, 1), new(1, 0, 1), new(1, 0, 0)];
        Assert.True(Utils.IsPolygonCW(square));
        Assert.False(Utils.IsPolygonCW(Utils.GetReverseList(square)));
    }

    [Theory]
    [InlineData(5, -1, true, 1)]
    [InlineData(11, 5, true, 2)]
    [InlineData(-1, 5, true, 0)]
    [InlineData(-3, 1, false, 0)] // before the first corner of the open line
    [InlineData(5, 1, false, 1)]
    [InlineData(-4, 10, false, 4)] // beyond its last corner
    public void A_new_corner_is_inserted_into_the_nearest_edge(float x, float z, bool loop, int index)
    {
        Vector3[] corners = [new(0, 0, 0), new(10, 0, 0), new(10, 0, 10), new(0, 0, 10)];
        Assert.Equal(index, Utils.FindNearestEdgeDistance(new(x, 0, z), corners, loop));
        if (loop) Assert.Equal(index, Utils.FindNearestEdgeDistance(new(x, 0, z), [.. corners]));
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(4, 2, 2)]
    [InlineData(5, 4, 2)]
    [InlineData(17, 8, 4)]
    public void Textures_have_the_smallest_sides_that_hold_all_pixels(int pixels, int width, int height) =>
        Assert.Equal((width, height), Utils.CalculateSmallestPOTTextureSize(pixels));

    [Fact]
    public void Numbers_are_packed_as_files_and_messages_expect()
    {
        Assert.Equal(131075, Utils.MakeInt32Key(3, 2));
        Assert.Equal(-1, Utils.MakeInt64Key(1, -1));
        Assert.Equal((4, -1), (Utils.Mod(-1, 5), Utils.Mod(-6, 5)));
        Assert.Equal((1999, -1), (Utils.F2I(1.9999f), Utils.F2I(-.0015f)));
    }

    [Theory]
    [InlineData(2, -1, new[] { 2, 3, 4 })]
    [InlineData(1, 3, new[] { 1, 2 })]
    [InlineData(5, 5, new int[0])]
    public void A_slice_excludes_its_end_index(int start, int end, int[] expected) =>
        Assert.Equal(expected, new[] { 0, 1, 2, 3, 4 }.Slice(start, end));

    [Theory]
    [InlineData(100, 200, 150, 1.0156f)]
    [InlineData(100, 200, 900, 1.5f)]
    [InlineData(100, 100, 100, 1)] // no range for growth
    public void Objects_of_constant_size_can_grow_towards_the_maximum_camera_height(
        float lowest, float highest, float height, float expected) =>
        Assert.Equal(
            expected,
            new ScaleInfo { minimumCameraHeight = lowest, maximumCameraHeight = highest, increasedScale = .5f }.MagnificationAt(height),
            1e-4f);
}
