namespace Skeln.Map;

/// <summary>
/// Calculates how far each point of a map is from the edges of the land and its types of ground in land.png. The heights of the sheets are
/// derived from these distances when a tile is cut, so nothing is stored per sheet. Can be created on any thread.
/// </summary>
public sealed class LandSource
{
    public const int Side = 720;
    public const int Cell = GroundSheet.Cell;

    /// <summary>In units. The shader "Map/CloudHems" uses squares of the same size.</summary>
    public const int CloudCellSize = 15;

    public const int CloudGridSize = Side * Cell / CloudCellSize;

    /// <summary>The maximum distance to an edge, in pixels. Longer distances are clamped to it.</summary>
    const float Far = 60;

    readonly WorldPlan plan;
    readonly byte[] grounds = new byte[Side * Side];
    readonly Dictionary<string, float[]> distances;

    /// <exception cref="InvalidDataException">The picture is damaged, or has the wrong size or a colour that isn't in the plan.</exception>
    public LandSource(WorldPlan plan, ReadOnlySpan<byte> png)
    {
        this.plan = plan;
        ReadGrounds(png);

        var kinds = plan.Grounds.Select(ground => ground.Name);
        string[] names = ["land", .. kinds.Where(name => name is not WorldPlan.Water && IsUsed(name))];
        float[][] maps = new float[names.Length][];
        Parallel.For(0, names.Length, i => maps[i] = DistancesOf(names[i]));
        distances = names.Zip(maps).ToDictionary();

        float[] DistancesOf(string name)
        {
            if (name == "land") return Distances(ground => ground.Name != WorldPlan.Water);
            return Distances(ground => ground.Name == name);
        }
    }

    /// <summary>Returns the type of ground at a position on the map, as painted in land.png.</summary>
    public WorldPlan.Ground At(float x, float z) => plan.Grounds[grounds[PixelAt(x, z)]];

    /// <summary>Returns the distance in units to the edge of "land" or of a type of ground that a sheet uses. Positive inside.</summary>
    public float DistanceTo(string ground, float x, float z) => distances[ground][PixelAt(x, z)];

    public GroundSheet[] Near() => [.. plan.Near.Select(ToSheet)];
    public GroundSheet[] Parchment() => [.. plan.Far.Select(ToSheet)];

    /// <summary>
    /// Returns where clouds lie over open water, as one number per square of <see cref="CloudCellSize"/> units, row by row: 0 for none, 255
    /// for the middle of a bank.
    /// </summary>
    public byte[] Clouds()
    {
        byte[] clouds = new byte[CloudGridSize * CloudGridSize];
        Parallel.For(0, CloudGridSize, row =>
        {
            float z = (row + .5f) * CloudCellSize;
            for (int column = 0; column < CloudGridSize; column++)
                clouds[row * CloudGridSize + column] = CloudAt((column + .5f) * CloudCellSize, z);
        });
        return clouds;
    }

    /// <summary>
    /// Returns the distances in units to the edge of several types of ground together, positive inside. There is one number per grid point,
    /// row by row.
    /// </summary>
    public float[] Distances(Predicate<WorldPlan.Ground> isInside)
    {
        float[] within = new float[Side * Side], beyond = new float[Side * Side];
        float[] depths = [.. plan.Grounds.Select(ground => isInside(ground) ? Far : 0)];
        for (int i = 0; i < grounds.Length; i++)
        {
            within[i] = depths[grounds[i]];
            beyond[i] = Far - within[i];
        }

        Sweep(within);
        Sweep(beyond);
        for (int i = 0; i < within.Length; i++) within[i] = Cell * (within[i] - beyond[i]);

        // Without a blur, every edge would show the pixels. The first step shifts to the corners between the pixels, the second one back.
        Blur(within, beyond, shift: -1);
        Blur(beyond, within, shift: 1);
        return within;
    }

    /// <summary>
    /// Returns the distances in units to the border of a region, positive inside. There is one number per grid point, row by row.
    /// </summary>
    public float[] Distances(WorldPlan.Region region)
    {
        float[] within = new float[Side * Side];
        for (int i = 0; i < within.Length; i++) within[i] = DistanceInside(region, i % Side, i / Side);
        return within;
    }

    void ReadGrounds(ReadOnlySpan<byte> png)
    {
        var picture = Texture.Decode(png).Alive;
        if (picture == null || picture.Width != Side || picture.Height != Side)
            throw new InvalidDataException($"{WorldPlan.LandFile} must be a picture of {Side} x {Side} pixels.");

        byte[] rgba = new byte[4 * Side * Side];
        picture.GetPixels(rgba);
        var groundsByColor = plan.Grounds.Index().ToDictionary(ground => ground.Item.Color, ground => (byte)ground.Index);
        for (int i = 0; i < grounds.Length; i++)
        {
            uint color = (uint)(rgba[4 * i] << 16 | rgba[4 * i + 1] << 8 | rgba[4 * i + 2]);
            if (!groundsByColor.TryGetValue(color, out byte ground))
            {
                throw new InvalidDataException(
                    $"{WorldPlan.LandFile} has the unknown colour {color:X6} at {i % Side}, {Side - 1 - i / Side}.");
            }

            grounds[i] = ground;
        }
    }

    byte CloudAt(float x, float z)
    {
        const float Shore = 20;
        const float Rim = 40;
        float water = -DistanceTo("land", x, z) - Shore;
        if (water <= -Rim) return 0;

        // There are wide banks and single clouds.
        float wide = PositionRandom.Noise(x / 80, z / 50, plan.Seed + 30) - .57f;
        float single = PositionRandom.Noise(x / 40, z / 32, plan.Seed + 31) - .62f;
        float depth = Math.Min(water, 300 * Math.Max(wide, single));
        return (byte)Math.Clamp(255 * (.5f + depth / Rim), 0, 255);
    }

    bool IsUsed(string ground)
    {
        var terms = plan.Near.Concat(plan.Far).SelectMany(sheet => sheet.Rule).SelectMany(entry => entry);
        return terms.Any(term => term.Source == ground);
    }

    GroundSheet ToSheet(WorldPlan.Sheet sheet)
    {
        var rule = Array.ConvertAll(sheet.Rule, terms => Array.ConvertAll(terms, term => Height(term.Source, term.Less)));
        return new(sheet.Name, sheet.Color, sheet.Thickness, (x, z) => EvaluateRule(rule, x, z));
    }

    /// <summary>Returns the minimum of a rule's entries, each of which is the maximum of its terms.</summary>
    static float EvaluateRule(Func<int, int, float>[][] rule, int x, int z)
    {
        float min = float.MaxValue;
        foreach (var terms in rule)
        {
            float max = float.MinValue;
            foreach (var term in terms) max = Math.Max(max, term(x, z));
            min = Math.Min(min, max);
        }

        return min;
    }

    Func<int, int, float> Height(string source, float less)
    {
        if (distances.TryGetValue(source, out float[]? map)) return (x, z) => ValueAt(map, x, z) - less;
        if (plan.Regions.Find(region => region.Name == source) is { } region) return (x, z) => DistanceInside(region, x, z) - less;
        if (source.StartsWith("waves") && uint.TryParse(source.AsSpan(5), out uint kind))
            return (x, z) => 100 * (Waves(x, z, plan.Seed + kind) - less);

        throw new InvalidDataException($"{WorldPlan.FileName}: there is neither a ground nor a region \"{source}\".");
    }

    /// <summary>Returns the distance in units to a region's jagged border. Positive inside.</summary>
    float DistanceInside(WorldPlan.Region region, int x, int z)
    {
        uint seed = plan.Seed + (uint)region.Reach;
        float bays = 90 * (PositionRandom.Noise(x / 16f, z / 16f, seed) - .5f);
        float jags = 40 * (PositionRandom.Noise(x / 5f, z / 5f, seed) - .5f);
        return region.Reach + (bays + jags) - Vector2.Distance(new Vector2(x, z) * Cell, region.Middle);
    }

    static float Waves(int x, int z, uint seed) =>
        .42f * PositionRandom.Noise(x / 7f, z / 7f, seed)
        + .4f * PositionRandom.Noise(x / 2.7f, z / 2.7f, seed + 50)
        + .18f * PositionRandom.Noise(x / 1.6f, z / 1.6f, seed + 90);

    static int PixelAt(float x, float z)
    {
        int column = Math.Clamp((int)(x / Cell), 0, Side - 1);
        int row = Math.Clamp((int)(z / Cell), 0, Side - 1);
        return row * Side + column;
    }

    static float ValueAt(float[] map, int x, int z) => (uint)x < Side && (uint)z < Side ? map[z * Side + x] : -Far * Cell;

    /// <summary>Replaces each <see cref="Far"/> by the distance to the nearest 0, in two sweeps over the picture.</summary>
    static void Sweep(float[] map)
    {
        for (int i = Side + 1; i < map.Length - Side - 1; i++) Reach(map, i, -1, -Side);
        for (int i = map.Length - Side - 2; i > Side; i--) Reach(map, i, 1, Side);
    }

    /// <summary>Lowers a point's distance if it is shorter by way of one of four neighbours.</summary>
    static void Reach(float[] map, int i, int beside, int row)
    {
        const float Straight = 1, Slanted = 1.4142f;
        float straight = float.MinNative(map[i + beside], map[i + row]) + Straight;
        float slanted = float.MinNative(map[i + row + 1], map[i + row - 1]) + Slanted;
        map[i] = float.MinNative(map[i], float.MinNative(straight, slanted));
    }

    static void Blur(float[] from, float[] to, int shift)
    {
        for (int z = 1; z < Side - 1; z++)
        {
            for (int x = 1, i = z * Side + 1; x < Side - 1; x++, i++)
                to[i] = (from[i] + from[i + shift] + from[i + shift * Side] + from[i + shift * Side + shift]) / 4;
        }
    }
}
