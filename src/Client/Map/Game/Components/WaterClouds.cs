namespace Skeln.Map;

/// <summary>
/// Banks of paper clouds over open water, where there is nothing to see or to tap. Whatever stands on the land stands before them.
/// </summary>
public sealed class WaterClouds : Component
{
    /// <summary>Of the sheet: so many numbers of the banks. Where none lies nearby, it has holes.</summary>
    const int CellSide = 2;

    /// <summary>Over so many numbers they end towards the border of the sheet.</summary>
    const float Fading = 5;

    const int BanksSide = LandSource.Side / 2, Unit = 2 * LandSource.Cell;

    public Land land = null!;

    byte[]? laid;
    SceneObject? made;

    protected override void OnLateUpdate()
    {
        if (land.Clouds == laid) return;

        laid = land.Clouds;
        made.Alive?.Destroy();
        if (laid != null) Lay([.. laid.Select((bank, i) => (byte)(bank * Share(i % BanksSide, i / BanksSide)))]);
    }

    /// <summary>No bank is cut off by the border of the land on which the game is played.</summary>
    static float Share(int x, int z)
    {
        float beside = Math.Min(Math.Min(x, z) - MapMgr.MinSize / Unit, MapMgr.MaxSize / Unit - Math.Max(x, z));
        return Math.Clamp(beside / Fading, 0, 1);
    }

    void Lay(byte[] banks)
    {
        made = new("Clouds", SceneObject);
        var sheet = new SceneObject("Sheet", made);
        var clouds = sheet.Add<MeshRenderer>();
        clouds.Mesh = SheetOver(banks);
        clouds.Material = new(Shader.Find("Map/MaskedClouds")!) { Color = Theme.Color("mist") };
        clouds.SortingOrder = int.MinValue + 1; // Over the land, under all that stands on it.

        var area = new SceneObject("Area", made) { Layer = Layers.Number("cloud mask") };
        var mask = area.Add<MeshRenderer>();
        mask.Mesh = new("Area")
        {
            Vertices = [default, new(0, 0, 1), new(1, 0, 1), new(1, 0, 0)],
            Uv = [default, new(0, 1), new(1, 1), new(1, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        mask.Material = new(Shader.Find("Gridwright/Transparent")!) { MainTexture = White(BanksSide, banks) };
        area.Transform.LocalScale = new(LandSource.Side * LandSource.Cell, 1, LandSource.Side * LandSource.Cell);

        var above = new SceneObject("Mask", made);
        above.Add<Camera>().Depth = -20;
        var manager = above.Add<MapCloudManager>();
        (manager.CloudRoot, manager.MapArea) = (sheet, area);
    }

    /// <summary>A unit wide, like the square in which the game is played.</summary>
    static Mesh SheetOver(byte[] banks)
    {
        const int thinnest = 100, reach = 2; // A disc is that thick at its middle, and no wider.
        List<Vector3> corners = [];
        List<int> triangles = [];
        float side = MapMgr.MaxSize - MapMgr.MinSize;
        for (int z = 0; z < BanksSide; z += CellSide)
            for (int x = 0; x < BanksSide; x += CellSide)
            {
                if (!IsCloudy(x, z)) continue;

                int first = corners.Count;
                corners.AddRange([Corner(x, z), Corner(x, z + CellSide), Corner(x + CellSide, z + CellSide), Corner(x + CellSide, z)]);
                triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        return new("Clouds") { Vertices = [.. corners], Triangles = [.. triangles] };

        Vector3 Corner(int x, int z) => new((x * Unit - MapMgr.MinSize) / side, 0, (z * Unit - MapMgr.MinSize) / side);

        bool IsCloudy(int left, int low)
        {
            for (int z = Math.Max(0, low - reach); z < Math.Min(BanksSide, low + CellSide + reach); z++)
                for (int x = Math.Max(0, left - reach); x < Math.Min(BanksSide, left + CellSide + reach); x++)
                    if (banks[z * BanksSide + x] > thinnest) return true;
            return false;
        }
    }

    static Texture White(int side, byte[] alphas)
    {
        byte[] pixels = new byte[4 * alphas.Length];
        Array.Fill(pixels, byte.MaxValue);
        for (int i = 0; i < alphas.Length; i++) pixels[4 * i + 3] = alphas[i];
        var texture = new Texture(side, side);
        texture.SetPixels(pixels);
        return texture;
    }
}
