using System.Xml.Linq;
using Skeln.Map;

namespace MapBuilder;

/// <summary>Woods, mountains, farms and single objects, by tile. For a higher camera, there are fewer and larger pictures.</summary>
sealed class Scenery
{
    const string Folder = "Assets/Res/map/land/";

    /// <summary>Minimum distance of woods and mountains from the edge of their ground, in units. The parchment ignores it.</summary>
    const float WoodMargin = 1.5f, RockMargin = 9;

    /// <summary>Minimum distance from the edge of a meadow, in units.</summary>
    const float MeadowMargin = 8, FarmMargin = 16;

    /// <summary>Width of the empty strip along the shore, in units.</summary>
    const float ShoreWidth = 13;

    /// <summary>Parts of a meadow with a higher <see cref="Growth"/> are groves.</summary>
    const float GroveThreshold = .57f;

    /// <summary>Like <see cref="GroveThreshold"/>, but for a high camera.</summary>
    const float FarGroveThreshold = .54f;

    /// <summary>Up to this growth, there are the fewest single objects.</summary>
    const float ClearingThreshold = .3f;

    /// <summary>Fraction of the cells with a single object, from clearings to groves.</summary>
    const float MinSingles = .1f, MaxSingles = .4f;

    // Scale of the pictures: "Far" for a high camera, "Paper" for the parchment.
    const float FarSmall = 3;
    const float FarLarge = 3.5f;
    const float PaperMountain = 24;
    const float PaperSmallWood = 36;
    const float PaperLargeWood = 44;

    /// <summary>Scales of woods and single objects for a low camera. Mountains only use the first one.</summary>
    static readonly float[] nearSizes = [1.15f, 1.35f, 1.55f];

    /// <summary>Width of the cells that are kept free around lines, in units.</summary>
    const int LineCellSize = 6;

    readonly LandSource land;

    /// <summary>Distances to the edge of an area in units, for each point of the land's grid. Positive inside.</summary>
    readonly float[] wood, rock, free, throne;

    readonly (string Kind, float[] Within)[] lands;
    readonly HashSet<(int, int)> lineCells = [];
    readonly List<(string Picture, float Size)> templates = [];
    readonly Farms farms;

    public Scenery(WorldPlan plan, LandSource land, LandLines lines)
    {
        this.land = land;
        wood = land.Distances(ground => ground.Name == "wood");
        rock = land.Distances(ground => ground.Name == "rock");
        free = land.Distances(ground => ground.AllowsCity);
        throne = land.Distances(plan.Regions.Find(region => region.Name == "gold")
            ?? throw new InvalidDataException($"{WorldPlan.FileName}: there is no region \"gold\"."));
        lands = [.. plan.Regions.Where(region => region.Name is "red" or "snow").Select(region => (region.Name, land.Distances(region)))];
        farms = new(place => At(free, place) > FarmMargin && Growth(place) < GroveThreshold && KindAt(place) != "snow");
        foreach (var point in lines.All.SelectMany(line => line.Points))
        {
            var (x, z) = LineCellAt(point);
            lineCells.UnionWith(ScatterGrid.CellsAround(x, z));
        }
    }

    /// <summary>Returns all templates used by the tiles. Must be called after all tiles have been created.</summary>
    /// <param name="folder">Folder with the templates' files.</param>
    public TemplateInitInfo[] TemplatesIn(string folder) =>
        [.. templates.Select(template =>
            new TemplateInitInfo($"{Folder}{template.Picture}.template", 0, 0, 0, 0, Quaternion.Identity, new(template.Size), 0)
            {
                maxVisibleQuality = QualityOf(Path.Combine(folder, template.Picture + ".xml")),
            })];

    /// <summary>Returns three levels of detail: for a low camera, for a high one and for the parchment. Empty tiles have none.</summary>
    public OptimizedTileData.LOD[] TileAt(Vector2 corner, float side)
    {
        Plant[] near = [.. NearPlants(corner, side)];
        Plant[] far = [.. FarPlants(corner, side)];
        Plant[] paper = [.. ParchmentPlants(corner, side)];
        return near.Length + far.Length + paper.Length == 0
            ? []
            : [ToLevel(near, corner), ToLevel(far, corner), ToLevel(paper, corner, TileObjectType.AlwaysVisible)];
    }

    IEnumerable<Plant> NearPlants(Vector2 corner, float side)
    {
        const float treesOfGrove = .65f;
        foreach (var (place, chance) in Scatter(corner, side, new(5.2f, 3.4f)))
        {
            bool isMeadow = At(free, place) > MeadowMargin && !farms.AreNear(place);
            bool isGrove = isMeadow && Growth(place) > GroveThreshold;
            if (At(wood, place) > WoodMargin || isGrove && chance < treesOfGrove)
                yield return new(Wood(place, chance), place, nearSizes[ScatterGrid.OneOfThree(chance, factor: 300)]);
            else if (isMeadow && !isGrove && chance < ShareOfSingles(place))
                yield return new(
                    Single(place, chance / ShareOfSingles(place)), place, nearSizes[ScatterGrid.OneOfThree(chance, factor: 3000)]);
        }

        foreach (var (place, chance) in Scatter(corner, side, Farms.Grid))
        {
            foreach (var part in farms.PartsAt(place, chance)) yield return part;
        }

        foreach (var (place, chance) in Scatter(corner, side, new(17, 10)))
            if (At(rock, place) > RockMargin) yield return new(Mountains(isFirst: chance < .5f), place, nearSizes[0]);
    }

    IEnumerable<Plant> FarPlants(Vector2 corner, float side)
    {
        const float farWoodRim = 5, largeWoods = .3f;
        foreach (var (place, chance) in Scatter(corner, side, new(13, 8.5f)))
        {
            bool isGrove = Growth(place) > FarGroveThreshold && At(free, place) > MeadowMargin;
            if (At(wood, place) > farWoodRim || isGrove)
                yield return new(Wood(place, chance), place, chance < largeWoods ? FarLarge : FarSmall);
        }

        foreach (var (place, chance) in Scatter(corner, side, new(34, 22)))
            if (At(rock, place) > RockMargin) yield return new(Mountains(isFirst: chance < .5f), place, FarSmall);
    }

    IEnumerable<Plant> ParchmentPlants(Vector2 corner, float side)
    {
        const float paperShore = 60, aroundThrone = 40;

        // Ranges of the random number: up to the first value for mountains (small woods in the snow), then small woods, then large woods.
        // Above the last one, there is nothing.
        const float mountains = .22f, smallWoods = .5f, largeWoods = .85f;
        foreach (var (place, chance) in Scatter(corner, side, new(300, 210)))
        {
            if (land.DistanceTo("land", place.X, place.Y) < paperShore || At(throne, place) > -aroundThrone) continue;

            if (chance < mountains && KindAt(place) != "snow")
                yield return new(Mountains(isFirst: chance < mountains / 2), place, PaperMountain);
            else if (chance < largeWoods)
                yield return new(Wood(place, chance), place, chance < smallWoods ? PaperSmallWood : PaperLargeWood);
        }
    }

    static short QualityOf(string template)
    {
        var limit = XElement.Load(template).Element(nameof(ObjectLoadingControl));
        return (short?)(int?)limit?.Attribute(nameof(ObjectLoadingControl.maxVisibleQuality)) ?? short.MaxValue;
    }

    static string Mountains(bool isFirst) => isFirst ? "mountains1" : "mountains2";

    string Wood(Vector2 place, float chance) => $"wood_{KindAt(place)}{(chance < .5f ? 1 : 2)}";

    string Single(Vector2 place, float chance) => chance switch
    {
        < .06f when KindAt(place) == "green" => chance < .03f ? "hill1" : "hill2",
        < .2f => "stone",
        < .4f => "bush",
        _ => $"tree_{KindAt(place)}{(chance < .7f ? 1 : 2)}",
    };

    /// <summary>Density of the vegetation on a meadow, from 0 to 1.</summary>
    static float Growth(Vector2 place) =>
        .65f * PositionRandom.Noise(place.X / 24, place.Y / 24, 14) + .35f * PositionRandom.Noise(place.X / 9, place.Y / 9, 15);

    static float ShareOfSingles(Vector2 place) =>
        float.Lerp(MinSingles, MaxSingles, Math.Clamp((Growth(place) - ClearingThreshold) / (GroveThreshold - ClearingThreshold), 0, 1));

    /// <summary>The places of a grid that are clear.</summary>
    IEnumerable<(Vector2 Place, float Chance)> Scatter(Vector2 corner, float side, ScatterGrid grid) =>
        grid.In(corner, side).Where(spot => IsClear(spot.Place));

    bool IsClear(Vector2 place) => land.DistanceTo("land", place.X, place.Y) > ShoreWidth && !lineCells.Contains(LineCellAt(place));

    static (int X, int Z) LineCellAt(Vector2 place) => ((int)(place.X / LineCellSize), (int)(place.Y / LineCellSize));

    string KindAt(Vector2 place)
    {
        // Regions can be nested. The innermost one comes last.
        for (int i = lands.Length - 1; i >= 0; i--)
            if (At(lands[i].Within, place) > 0) return lands[i].Kind;

        return "green";
    }

    /// <param name="type">AlwaysVisible for the parchment, whose objects are larger than the margin around the view.</param>
    OptimizedTileData.LOD ToLevel(Plant[] plants, Vector2 corner, TileObjectType type = TileObjectType.NoneScaleDecorationObject) =>
        new("", [.. plants.Select(plant =>
            new ChildTemplateTransform2(plant.Place.X - corner.X, plant.Place.Y - corner.Y, TemplateIndexOf(plant), type))]);

    short TemplateIndexOf(Plant plant)
    {
        var template = (plant.Picture, plant.Size);
        if (!templates.Contains(template)) templates.Add(template);
        return (short)templates.IndexOf(template);
    }

    static float At(float[] heights, Vector2 place) =>
        heights[(int)MathF.Round(place.Y / LandSource.Cell) * LandSource.Side + (int)MathF.Round(place.X / LandSource.Cell)];
}

/// <summary>An object on the land.</summary>
/// <param name="Size">Scale of the picture.</param>
readonly record struct Plant(string Picture, Vector2 Place, float Size);
