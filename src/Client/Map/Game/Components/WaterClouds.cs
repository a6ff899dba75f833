namespace Skeln.Map;

/// <summary>Paper clouds over open water, where there is nothing to see or tap. Everything on the land is drawn in front of them.</summary>
public sealed class WaterClouds : Component
{
    /// <summary>Width of the area at the map's border where the clouds thin out, in squares.</summary>
    const float FadeSquares = 7;

    /// <summary>Above this density, clouds cover the whole square.</summary>
    const byte Closed = 220;

    const int GridSize = LandSource.CloudGridSize;
    const int Unit = LandSource.CloudCellSize;

    public Land land;

    byte[]? shownDensities;
    SceneObject? clouds;

    protected override void OnLateUpdate()
    {
        if (land.Clouds == shownDensities) return;

        shownDensities = land.Clouds;
        clouds.Alive?.Destroy();
        if (shownDensities != null) CreateClouds(ThinAtBorder(shownDensities));
    }

    /// <summary>Reduces the density towards the border of the map, so that no clouds are cut off there.</summary>
    static byte[] ThinAtBorder(byte[] banks)
    {
        byte[] thinned = new byte[banks.Length];
        for (int i = 0; i < banks.Length; i++)
        {
            int x = i % GridSize;
            int z = i / GridSize;
            int fromLowerBorder = Math.Min(x, z) - MapMgr.MinSize / Unit;
            int fromUpperBorder = MapMgr.MaxSize / Unit - Math.Max(x, z);
            float share = Math.Clamp(Math.Min(fromLowerBorder, fromUpperBorder) / FadeSquares, 0, 1);
            thinned[i] = (byte)(banks[i] * share);
        }

        return thinned;
    }

    void CreateClouds(byte[] banks)
    {
        clouds = new("Clouds", SceneObject);
        var sheet = new SceneObject("Sheet", clouds);
        AddPart(sheet, "Map/MaskedClouds", CreateSheetMesh(banks, IsRim));
        AddPart(sheet, "Gridwright/ColorNoDepthTest", CreateSheetMesh(banks, IsMiddle));
        var area = CreateMask(banks);

        var above = new SceneObject("Mask", clouds);
        above.Add<Camera>().Depth = -20;
        var manager = above.Add<MapCloudManager>();
        manager.CloudRoot = sheet;
        manager.MapArea = area;
    }

    /// <summary>Creates what the mask's camera renders: a white texture with a pixel per square. Its alpha is the cloud density.</summary>
    SceneObject CreateMask(byte[] banks)
    {
        var area = new SceneObject("Area", clouds) { Layer = Layers.Number("cloud mask") };
        var mask = area.Add<MeshRenderer>();
        mask.Mesh = GroundPlane.CreateMesh(Vector2.One);
        mask.Material = new(Shader.Find("Gridwright/Transparent")!) { MainTexture = White(GridSize, banks) };
        area.Transform.LocalScale = new(GridSize * Unit, 1, GridSize * Unit);
        return area;
    }

    static void AddPart(SceneObject sheet, string shader, Mesh mesh)
    {
        // The cloud layer is scaled to the map, with a width of one unit. The mesh uses one unit per square.
        float side = MapMgr.MaxSize - MapMgr.MinSize;
        float toLand = -MapMgr.MinSize / side;
        var part = new SceneObject(mesh.Name, sheet).Add<MeshRenderer>();
        part.Transform.LocalPosition = new(toLand, 0, toLand);
        part.Transform.LocalScale = new(Unit / side, 1, Unit / side);
        part.Mesh = mesh;
        part.Material = new(Shader.Find(shader)!) { Color = Theme.Color("mist") };
        part.SortingOrder = int.MinValue + 1; // Above the land, but below everything that stands on it.
    }

    /// <summary>Whether a square is drawn without the mask. The mask is slow without a graphics card.</summary>
    static bool IsMiddle(byte[] banks, int x, int z) => banks[z * GridSize + x] > Closed;

    /// <summary>Whether a square is drawn with the mask. Includes neighbouring squares that discs and their shadows extend into.</summary>
    static bool IsRim(byte[] banks, int x, int z)
    {
        const int thinnest = 100;
        if (IsMiddle(banks, x, z)) return false;

        for (int nearZ = Math.Max(0, z - 1); nearZ <= Math.Min(GridSize - 1, z + 2); nearZ++)
        {
            for (int nearX = Math.Max(0, x - 1); nearX <= Math.Min(GridSize - 1, x + 1); nearX++)
                if (banks[nearZ * GridSize + nearX] > thinnest) return true;
        }

        return false;
    }

    /// <summary>Creates a mesh of all matching squares, each with a width of one unit. Adjacent squares in a row are combined.</summary>
    static Mesh CreateSheetMesh(byte[] banks, Func<byte[], int, int, bool> belongs)
    {
        var strips = new GroundSheets();
        for (int z = 0; z < GridSize; z++)
        {
            int left = 0;
            for (int x = 0; x <= GridSize; x++)
            {
                if (x < GridSize && belongs(banks, x, z)) continue;

                if (x > left) strips.Add(new(left, z, x - left, 1));
                left = x + 1;
            }
        }

        var mesh = new Mesh("Clouds");
        strips.Fill(mesh);
        return mesh;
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
