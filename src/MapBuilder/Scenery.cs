using System.Numerics;
using Skeln.Map;
using Skeln.Map.config;

namespace MapBuilder;

/// <summary>
/// Woods, mountains and what stands alone on the meadows, tile by tile. From afar fewer and larger pictures stand for them.
/// </summary>
sealed class Scenery
{
    const string Folder = "Assets/Res/map/land/";

    /// <summary>Woods and rock begin so far within their ground, or they would hang over its rim.</summary>
    const float WoodRim = 1.5f, RockRim = 9;

    /// <summary>The share of a meadow's cells with something on its own.</summary>
    const float Singles = .035f;

    /// <summary>So many units around a line stay clear, in cells.</summary>
    const int LineCell = 6;

    static readonly float[] sizes = [1.15f, 1.35f, 1.55f, 3, 3.5f];

    readonly LandSource land;
    readonly float[] wood, rock, free;
    readonly (string Kind, float[] Within)[] lands;
    readonly HashSet<(int, int)> lines = [];
    readonly List<string> paths = [];

    public Scenery(WorldPlan plan, LandSource land, LandLines lines)
    {
        this.land = land;
        wood = land.Distances(ground => ground.Name == "wood");
        rock = land.Distances(ground => ground.Name == "rock");
        free = land.Distances(ground => ground.CityMayStand);
        lands = [.. plan.Regions.Where(region => region.Name is "red" or "snow").Select(region => (region.Name, land.Distances(region)))];
        foreach (var point in lines.All.SelectMany(line => line.Points))
            for (int i = 0; i < 9; i++) this.lines.Add(((int)(point.X / LineCell) + i % 3 - 1, (int)(point.Y / LineCell) + i / 3 - 1));
    }

    public static Vector3[] Sizes => [.. sizes.Select(size => new Vector3(size))];

    /// <summary>The templates that the tiles name, to be asked for when all tiles are made.</summary>
    public string[] Paths => [.. paths];

    /// <summary>One set for the levels near the ground and one for those above. Empty tiles have none.</summary>
    public ModelTemplateChildrenTemplateInfo[] TileAt(Vector2 corner, float side)
    {
        List<Plant> near = [], far = [];
        Scatter(corner, side, new(5.2f, 3.4f), (place, chance) =>
        {
            if (At(wood, place) > WoodRim) near.Add(new($"wood_{KindAt(place)}{(chance < .5f ? 1 : 2)}", place, (int)(chance * 300) % 3));
            else if (At(free, place) > 8 && chance < Singles) near.Add(new(Single(chance / Singles, place), place, (int)(chance * 3000) % 3));
        });
        Scatter(corner, side, new(13, 8.5f), (place, chance) =>
        {
            if (At(wood, place) > 5) far.Add(new($"wood_{KindAt(place)}{(chance < .5f ? 1 : 2)}", place, chance < .3f ? 4 : 3));
        });
        Scatter(corner, side, new(17, 10), (place, chance) =>
        {
            if (At(rock, place) <= RockRim) return;

            near.Add(new($"mountains{(chance < .5f ? 1 : 2)}", place, 0));
        });
        Scatter(corner, side, new(34, 22), (place, chance) =>
        {
            if (At(rock, place) > RockRim) far.Add(new($"mountains{(chance < .5f ? 1 : 2)}", place, 3));
        });
        return near.Count + far.Count == 0 ? [] : [ToSet(near, corner), ToSet(far, corner)];
    }

    string Single(float chance, Vector2 place) => chance switch
    {
        < .03f when KindAt(place) == "green" => chance < .015f ? "hill1" : "hill2",
        < .2f => "stone",
        < .4f => "bush",
        _ => $"tree_{KindAt(place)}",
    };

    /// <summary>A place in each cell of a grid, if it is clear, with a number from 0 to 1 that is its own.</summary>
    void Scatter(Vector2 corner, float side, Vector2 cell, Action<Vector2, float> put)
    {
        // The first cell of the next tile ends this one, however the division rounds.
        for (int z = (int)MathF.Ceiling(corner.Y / cell.Y); z < (int)MathF.Ceiling((corner.Y + side) / cell.Y); z++)
            for (int x = (int)MathF.Ceiling(corner.X / cell.X); x < (int)MathF.Ceiling((corner.X + side) / cell.X); x++)
            {
                float aside = Chance(x, z, 11) - .5f, up = Chance(x, z, 12) - .5f;
                var place = new Vector2(x + .7f * aside, z + .7f * up) * cell;
                bool isClear = land.DistanceTo("land", place.X, place.Y) > 13 && !lines.Contains(((int)(place.X / LineCell), (int)(place.Y / LineCell)));
                if (isClear) put(place, Chance(x, z, 13));
            }
    }

    /// <summary>Drawn twice, or the eye would find columns in the woods.</summary>
    static float Chance(int x, int z, uint seed) => LandSource.Chance((int)(1e6f * LandSource.Chance(x, z, seed)), z - x, seed + 20);

    string KindAt(Vector2 place)
    {
        // The innermost land counts.
        for (int i = lands.Length - 1; i >= 0; i--)
            if (At(lands[i].Within, place) > 0) return lands[i].Kind;

        return "green";
    }

    ModelTemplateChildrenTemplateInfo ToSet(List<Plant> plants, Vector2 corner) => new()
    {
        childrenTemplatePathIndices = [.. plants.Select(plant => (short)PathOf(plant.Picture))],
        childrenTemplateTileObjectType = new byte[plants.Count],
        childrenTemplateBounds = new Rect[plants.Count],
        childrenTemplatePosition = [.. plants.Select(plant => new Vector3(plant.Place.X - corner.X, 0, plant.Place.Y - corner.Y))],
        childrenTemplateScalingIndex = [.. plants.Select(plant => (short)plant.Size)],
        childrenTemplateRotationIndex = new short[plants.Count],
    };

    int PathOf(string picture)
    {
        string path = $"{Folder}{picture}.template";
        if (!paths.Contains(path)) paths.Add(path);
        return paths.IndexOf(path);
    }

    static float At(float[] heights, Vector2 place) =>
        heights[(int)MathF.Round(place.Y / LandSource.Cell) * LandSource.Side + (int)MathF.Round(place.X / LandSource.Cell)];

    readonly record struct Plant(string Picture, Vector2 Place, int Size);
}
