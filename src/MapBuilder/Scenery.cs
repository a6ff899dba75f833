using System.Numerics;
using System.Xml.Linq;
using Skeln.Map;

namespace MapBuilder;

/// <summary>
/// Woods, mountains and what stands alone on the meadows, tile by tile. From afar fewer and larger pictures stand for them.
/// </summary>
sealed class Scenery
{
    const string Folder = "Assets/Res/map/land/";

    /// <summary>Woods and rock begin so far within their ground, or they would hang over its rim.</summary>
    const float WoodRim = 1.5f, RockRim = 9;

    /// <summary>On a meadow nothing grows nearer to its rim than this.</summary>
    const float MeadowRim = 8;

    /// <summary>Groves stand where the <see cref="Growth"/> of a meadow is above this.</summary>
    const float Grove = .57f;

    /// <summary>The same, seen from high above.</summary>
    const float FarGrove = .54f;

    /// <summary>Single things are fewest where the growth is no more than this.</summary>
    const float Clearing = .3f;

    /// <summary>The share of those cells with something on its own, from clearing to grove.</summary>
    const float FewSingles = .1f, ManySingles = .4f;

    // How many times as large as its picture something stands there. What is far is seen from high above, what is paper on the parchment.
    const float Plain = 1;
    const float Field = 1.4f;
    const float FarSmall = 3;
    const float FarLarge = 3.5f;
    const float PaperMountain = 24;
    const float PaperSmallWood = 36;
    const float PaperLargeWood = 44;

    /// <summary>Near the ground woods and mountains come in three sizes.</summary>
    static readonly float[] nearSizes = [1.15f, 1.35f, 1.55f];

    /// <summary>The size of the cells that have at most one farm each, in units.</summary>
    static readonly Vector2 farmCell = new(30, 24);

    /// <summary>The share of these cells that could have a farm.</summary>
    const float Farms = .5f;

    /// <summary>How far a farm keeps from everything else, in units.</summary>
    const float FarmReach = 6.5f;

    /// <summary>The side of the cells around a line that stay clear, in units.</summary>
    const int LineCell = 6;

    readonly LandSource land;

    /// <summary>For each corner of the land's grid the distance to the rim of such ground, positive inside.</summary>
    readonly float[] wood, rock, free, throne;

    readonly (string Kind, float[] Within)[] lands;
    readonly HashSet<(int, int)> cellsOfLines = [];
    readonly List<(string Picture, float Size)> templates = [];

    public Scenery(WorldPlan plan, LandSource land, LandLines lines)
    {
        this.land = land;
        wood = land.Distances(ground => ground.Name == "wood");
        rock = land.Distances(ground => ground.Name == "rock");
        free = land.Distances(ground => ground.CityMayStand);
        throne = land.Distances(plan.Regions.Find(region => region.Name == "gold")
            ?? throw new InvalidDataException($"{WorldPlan.FileName}: there is no region \"gold\"."));
        lands = [.. plan.Regions.Where(region => region.Name is "red" or "snow").Select(region => (region.Name, land.Distances(region)))];
        foreach (var point in lines.All.SelectMany(line => line.Points))
        {
            var (x, z) = LineCellAt(point);
            cellsOfLines.UnionWith(CellsAround(x, z));
        }
    }

    /// <summary>The templates that the tiles name, to be asked for when all tiles are made.</summary>
    /// <param name="folder">Where their files lie.</param>
    public TemplateInitInfo[] TemplatesIn(string folder) =>
        [.. templates.Select(template =>
            new TemplateInitInfo($"{Folder}{template.Picture}.template", 0, 0, 0, 0, Quaternion.Identity, new(template.Size), 0)
            {
                maxVisibleQuality = QualityOf(Path.Combine(folder, template.Picture + ".xml")),
            })];

    /// <summary>One set for the levels near the ground, one for those above and one for the parchment. Empty tiles have none.</summary>
    public OptimizedTileData.LOD[] TileAt(Vector2 corner, float side)
    {
        Plant[] near = [.. NearTheGround(corner, side)];
        Plant[] far = [.. FromAfar(corner, side)];
        Plant[] paper = [.. OnTheParchment(corner, side)];
        return near.Length + far.Length + paper.Length == 0
            ? []
            : [ToLevel(near, corner), ToLevel(far, corner), ToLevel(paper, corner, TileObjectType.AlwaysVisible)];
    }

    IEnumerable<Plant> NearTheGround(Vector2 corner, float side)
    {
        foreach (var (place, chance) in Scatter(corner, side, cell: new(5.2f, 3.4f)))
        {
            bool isGrove = IsGrove(place);
            bool isMeadow = !isGrove && At(free, place) > MeadowRim && !IsFarmNear(place);
            if (At(wood, place) > WoodRim || isGrove && chance < .65f)
                yield return new(Wood(place, chance), place, nearSizes[OneOfThree(chance, factor: 300)]);
            else if (isMeadow && chance < Singles(place))
                yield return new(Single(chance / Singles(place), place), place, nearSizes[OneOfThree(chance, factor: 3000)]);
        }

        foreach (var (place, chance) in Scatter(corner, side, farmCell))
        {
            if (!HasFarm(place, chance)) continue;

            foreach (var thing in Farm(place, chance / Farms)) yield return thing;
        }

        foreach (var (place, chance) in Scatter(corner, side, cell: new(17, 10)))
            if (At(rock, place) > RockRim) yield return new(Mountains(isFirst: chance < .5f), place, nearSizes[0]);
    }

    IEnumerable<Plant> FromAfar(Vector2 corner, float side)
    {
        foreach (var (place, chance) in Scatter(corner, side, cell: new(13, 8.5f)))
        {
            bool isGrove = Growth(place) > FarGrove && At(free, place) > MeadowRim;
            if (At(wood, place) > 5 || isGrove) yield return new(Wood(place, chance), place, chance < .3f ? FarLarge : FarSmall);
        }

        foreach (var (place, chance) in Scatter(corner, side, cell: new(34, 22)))
            if (At(rock, place) > RockRim) yield return new(Mountains(isFirst: chance < .5f), place, FarSmall);
    }

    IEnumerable<Plant> OnTheParchment(Vector2 corner, float side)
    {
        foreach (var (place, chance) in Scatter(corner, side, cell: new(300, 210)))
        {
            if (land.DistanceTo("land", place.X, place.Y) < 60 || At(throne, place) > -40) continue;

            if (chance < .22f && KindAt(place) != "snow")
                yield return new(Mountains(isFirst: chance < .11f), place, PaperMountain);
            else if (chance < .85f)
                yield return new(Wood(place, chance), place, chance < .5f ? PaperSmallWood : PaperLargeWood);
        }
    }

    static short QualityOf(string template)
    {
        var limit = XElement.Load(template).Element(nameof(ObjectLoadingControl));
        return (short?)(int?)limit?.Attribute(nameof(ObjectLoadingControl.maxVisibleQuality)) ?? short.MaxValue;
    }

    static string Mountains(bool isFirst) => isFirst ? "mountains1" : "mountains2";

    string Wood(Vector2 place, float chance) => $"wood_{KindAt(place)}{(chance < .5f ? 1 : 2)}";

    string Single(float chance, Vector2 place) => chance switch
    {
        < .06f when KindAt(place) == "green" => chance < .03f ? "hill1" : "hill2",
        < .2f => "stone",
        < .4f => "bush",
        _ => $"tree_{KindAt(place)}{(chance < .7f ? 1 : 2)}",
    };

    /// <summary>How thickly the meadow is grown there, from 0 to 1.</summary>
    static float Growth(Vector2 place) =>
        .65f * PlaceDice.Noise(place.X / 24, place.Y / 24, 14) + .35f * PlaceDice.Noise(place.X / 9, place.Y / 9, 15);

    static float Singles(Vector2 place) =>
        float.Lerp(FewSingles, ManySingles, Math.Clamp((Growth(place) - Clearing) / (Grove - Clearing), 0, 1));

    bool IsGrove(Vector2 place) => Growth(place) > Grove && At(free, place) > MeadowRim && !IsFarmNear(place);

    bool HasFarm(Vector2 place, float chance) => chance < Farms && At(free, place) > 16 && Growth(place) < Grove && KindAt(place) != "snow";

    bool IsFarmNear(Vector2 place)
    {
        int nearestX = (int)MathF.Round(place.X / farmCell.X);
        int nearestZ = (int)MathF.Round(place.Y / farmCell.Y);
        foreach (var (x, z) in CellsAround(nearestX, nearestZ))
        {
            var farm = SpotIn(x, z, farmCell);
            if (Vector2.Distance(farm, place) < FarmReach && HasFarm(farm, Chance(x, z, 13))) return true;
        }

        return false;
    }

    /// <summary>One or two fields, a mill or a house behind them, and now and then some sheep.</summary>
    static IEnumerable<Plant> Farm(Vector2 place, float chance)
    {
        yield return new($"field{OneOfThree(chance, factor: 300) + 1}", place, Field);

        string building = chance < .4f ? "mill"
            : chance < .7f ? "house1"
            : "house2";
        yield return new(building, place + new Vector2(chance < .5f ? -3.6f : 3.2f, 1), Plain);

        if (chance is < .2f or > .7f)
            yield return new("sheep", place + new Vector2(chance < .5f ? 5 : -5, -3.4f), Plain);
    }

    /// <summary>A place in each cell of a grid, if it is clear, with a number from 0 to 1 that is its own.</summary>
    IEnumerable<(Vector2 Place, float Chance)> Scatter(Vector2 corner, float side, Vector2 cell)
    {
        // The first cell of the next tile ends this one, however the division rounds.
        int left = (int)MathF.Ceiling(corner.X / cell.X);
        int right = (int)MathF.Ceiling((corner.X + side) / cell.X);
        int low = (int)MathF.Ceiling(corner.Y / cell.Y);
        int high = (int)MathF.Ceiling((corner.Y + side) / cell.Y);
        for (int z = low; z < high; z++)
        {
            for (int x = left; x < right; x++)
            {
                var place = SpotIn(x, z, cell);
                bool isClear = land.DistanceTo("land", place.X, place.Y) > 13 && !cellsOfLines.Contains(LineCellAt(place));
                if (isClear) yield return (place, Chance(x, z, 13));
            }
        }
    }

    /// <summary>The cell and its eight neighbours.</summary>
    static IEnumerable<(int X, int Z)> CellsAround(int x, int z)
    {
        for (int up = -1; up <= 1; up++)
        {
            for (int right = -1; right <= 1; right++) yield return (x + right, z + up);
        }
    }

    static (int X, int Z) LineCellAt(Vector2 place) => ((int)(place.X / LineCell), (int)(place.Y / LineCell));

    /// <summary>0, 1 or 2, by later digits of the chance, which have nothing to do with its size.</summary>
    static int OneOfThree(float chance, int factor) => (int)(chance * factor) % 3;

    static Vector2 SpotIn(int x, int z, Vector2 cell) =>
        new Vector2(x + .7f * (Chance(x, z, 11) - .5f), z + .7f * (Chance(x, z, 12) - .5f)) * cell;

    /// <summary>Drawn twice, or the eye would find columns in the woods.</summary>
    static float Chance(int x, int z, uint seed) => PlaceDice.Chance((int)(1e6f * PlaceDice.Chance(x, z, seed)), z - x, seed + 20);

    string KindAt(Vector2 place)
    {
        // The innermost land counts.
        for (int i = lands.Length - 1; i >= 0; i--)
            if (At(lands[i].Within, place) > 0) return lands[i].Kind;

        return "green";
    }

    /// <param name="type">On the parchment things are larger than the margin around the view.</param>
    OptimizedTileData.LOD ToLevel(Plant[] plants, Vector2 corner, TileObjectType type = TileObjectType.NoneScaleDecorationObject) =>
        new("", [.. plants.Select(plant =>
            new ChildTemplateTransform2(plant.Place.X - corner.X, plant.Place.Y - corner.Y, NumberOf(plant), type))]);

    short NumberOf(Plant plant)
    {
        var template = (plant.Picture, plant.Size);
        if (!templates.Contains(template)) templates.Add(template);
        return (short)templates.IndexOf(template);
    }

    static float At(float[] heights, Vector2 place) =>
        heights[(int)MathF.Round(place.Y / LandSource.Cell) * LandSource.Side + (int)MathF.Round(place.X / LandSource.Cell)];

    readonly record struct Plant(string Picture, Vector2 Place, float Size);
}
