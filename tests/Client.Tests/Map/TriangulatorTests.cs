using Skeln.Map;

namespace Client.Tests;

public sealed class TriangulatorTests
{
    /// <summary>The outline of a rectangle, with a corner every five units.</summary>
    static List<Vector3> Rectangle(float x, float z, float width, float height)
    {
        List<Vector3> corners = [];
        for (float at = 0; at < width; at += 5) corners.Add(new(x + at, 0, z));
        for (float at = 0; at < height; at += 5) corners.Add(new(x + width, 0, z + at));
        for (float at = width; at > 0; at -= 5) corners.Add(new(x + at, 0, z + height));
        for (float at = height; at > 0; at -= 5) corners.Add(new(x, 0, z + at));
        return corners;
    }

    [Fact]
    public void A_refined_mesh_covers_the_same_ground_and_keeps_its_outlines()
    {
        const float angle = 25, largest = 15;
        var field = Rectangle(6000, 6000, 60, 40);
        var pond = Rectangle(6020, 6010, 10, 15);

        Triangulator.Delaunay([field], [pond], angle, largest, out var corners, out int[]? indices);

        var triangles = indices!.Chunk(3).Select(triangle => Array.ConvertAll(triangle, index => corners![index])).ToArray();
        Assert.Equal(60 * 40 - 10 * 15, triangles.Sum(AreaOf), .1f);

        var sides = triangles.SelectMany(SidesOf).ToHashSet();
        Assert.All(
            [.. SidesOf(field), .. SidesOf(pond)], side => Assert.True(sides.Contains(side) || sides.Contains((side.To, side.From))));

        Assert.All(triangles, triangle => Assert.InRange(AreaOf(triangle), .1f, largest));
        Assert.All(triangles, triangle => Assert.InRange(SmallestAngleOf(triangle), angle, 60.1f));
    }

    static IEnumerable<(Vector3 From, Vector3 To)> SidesOf(IReadOnlyList<Vector3> corners) =>
        corners.Select((corner, i) => (corner, corners[(i + 1) % corners.Count]));

    /// <summary>Negative if the triangle is counter-clockwise, seen from above.</summary>
    static float AreaOf(Vector3[] triangle) => Vector3.Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]).Y / 2;

    static float SmallestAngleOf(Vector3[] triangle) => Enumerable.Range(0, 3).Min(i =>
    {
        var one = triangle[(i + 1) % 3] - triangle[i];
        var other = triangle[(i + 2) % 3] - triangle[i];
        return float.RadiansToDegrees(MathF.Acos(Vector3.Dot(one, other) / (one.Length() * other.Length())));
    });
}
