namespace Platform.Tests;

public class SheetTests
{
    static readonly SheetLevel level = new(Size: 8, Step: 1, Parts: 8, Grain: .02f);

    [Theory]
    [InlineData("hills")]
    [InlineData("hole within a cell")]
    [InlineData("island within a cell")]
    public void A_sheet_covers_the_ground_where_its_height_is_above_zero(string land)
    {
        var sheet = new GroundSheet(land, Color.White, Thickness: 4, (x, z) => HeightOf(land, x, z));
        var cutter = new SheetCutter();
        cutter.Cut(new([sheet], level), column: 0, line: 0);
        var faces = FacesOf(cutter, sheet);

        int covered = 0, bare = 0;
        for (float z = .37f; z < level.Side; z += 1.1f)
        {
            for (float x = .37f; x < level.Side; x += 1.1f)
            {
                float height = SmoothHeight(sheet, x / GroundSheet.Cell, z / GroundSheet.Cell);
                if (MathF.Abs(height) < .02f) continue;

                Assert.True(height > 0 == faces.Exists(face => face.Has(new(x, z))), $"{land}: {height} at {x}, {z}");
                if (height > 0) covered++;
                else bare++;
            }
        }

        Assert.True(covered > 0 && bare > 0, $"{covered} covered, {bare} bare");
    }

    static float HeightOf(string land, int x, int z)
    {
        bool isInMiddle = x is 3 or 4 && z is 3 or 4;
        return land switch
        {
            "hills" => MathF.Sin(x * 1.9f + z * z) + MathF.Cos(z * 2.3f + x),
            "hole within a cell" => isInMiddle ? -.2f : 1,
            _ => isInMiddle ? .2f : -1,
        };
    }

    /// <summary>Returns the height of the cubic B-spline of the sixteen heights around a place. Coordinates are in cells.</summary>
    static float SmoothHeight(GroundSheet sheet, float x, float z)
    {
        int left = (int)x, low = (int)z;
        float height = 0;
        for (int b = -1; b <= 2; b++)
        {
            for (int a = -1; a <= 2; a++)
                height += Weight(x - left - a) * Weight(z - low - b) * sheet.Height(left + a, low + b);
        }

        return height;
    }

    static float Weight(float distance)
    {
        float far = MathF.Abs(distance);
        float rest = Math.Max(0, 2 - far);
        return far < 1 ? 2 / 3f - far * far + far * far * far / 2 : rest * rest * rest / 6;
    }

    /// <summary>Returns the triangles of the surface, without rims, edges and shadows.</summary>
    static List<Face> FacesOf(SheetCutter cutter, GroundSheet sheet)
    {
        List<Face> faces = [];
        for (int i = 0; i < cutter.Triangles.Length; i += 3)
        {
            var a = cutter.Corners[cutter.Triangles[i]];
            var b = cutter.Corners[cutter.Triangles[i + 1]];
            var c = cutter.Corners[cutter.Triangles[i + 2]];
            if (a.Rgba == sheet.Face && b.Rgba == sheet.Face && c.Rgba == sheet.Face)
                faces.Add(new(a.Position.XZ, b.Position.XZ, c.Position.XZ));
        }

        return faces;
    }

    readonly record struct Face(Vector2 A, Vector2 B, Vector2 C)
    {
        public bool Has(Vector2 place) => IsLeft(A, B, place) && IsLeft(B, C, place) && IsLeft(C, A, place);

        static bool IsLeft(Vector2 from, Vector2 to, Vector2 place) =>
            (to.X - from.X) * (place.Y - from.Y) - (to.Y - from.Y) * (place.X - from.X) >= 0;
    }
}
