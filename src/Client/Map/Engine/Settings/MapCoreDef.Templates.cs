/*
 * Translates words from settings and tags into enum values, and reads facts out of template names.
 * The word lookups never fail: an unknown word falls to the last case. The name methods rely on
 * the "_lod" part of a name and report a name of another form with "", 0 or null, depending on the
 * method.
 */
using System.Text.RegularExpressions;

namespace Skeln.Map;

// What the words of settings mean, and what the name of a template tells about it.
partial class MapCoreDef
{
    /// <summary>
    /// The leading slash ties the match to the start of a folder or file name within the path.
    /// </summary>
    const string Generated180mTemplates = "/GeneratedTemplates", GeneratedTerrainTemplates = "/TerrainGeneratedTemplates";

    /// <summary>
    /// Null and misspelt words end in the last case, so a typing error goes unreported.
    /// </summary>
    public static NavigationCreateMode GetNavigationMode(string? modeName) => modeName switch
    {
        "island_ocean" => NavigationCreateMode.CreateIslandAndOceanNavigationMesh,
        "island" => NavigationCreateMode.CreateIslandNavigationMesh,
        "gate" => NavigationCreateMode.CreateClosedAreaAndGateNavMesh,
        _ => NavigationCreateMode.CreateLandNavigationMesh,
    };

    public static NavigationCreateMode GetObstacleMode(string? modeName) =>
        modeName == "island_ocean" ? NavigationCreateMode.CreateIslandAndOceanObstacles : NavigationCreateMode.CreateLandObstacles;

    /// <summary>
    /// Tags must match exactly, including case; "Decoration" gives StaticObject.
    /// </summary>
    public static TileObjectType GetTileObjectType(string tag) => tag switch
    {
        "decoration" => TileObjectType.NoneScaleDecorationObject,
        "decoration_scale" => TileObjectType.ScaleDecorationObject,
        "big_object" => TileObjectType.BigObject,
        "big_object_async_loading" => TileObjectType.BigObjectAsync,
        "always_visible" => TileObjectType.AlwaysVisible,
        _ => TileObjectType.StaticObject,
    };

    public static bool IsBigObject(TileObjectType type) => type is TileObjectType.BigObject or TileObjectType.BigObjectAsync;

    /// <summary>Whether a tool has written the template.</summary>
    public static bool IsModelTemplateGenerated(string templatePath) =>
        templatePath.Contains(Generated180mTemplates) || templatePath.Contains(GeneratedTerrainTemplates);

    /// <inheritdoc cref="IsModelTemplateGenerated(string)"/>
    public static bool IsModelTemplateGenerated(ModelTemplate modelTemplate) =>
        IsModelTemplateGenerated(modelTemplate.GetLODTemplatePath(0));

    /// <summary>The letters between the last "_" and "_lod": "a" for grass_a_lod0, and "" for grass_01_lod0.</summary>
    public static string GetGroundTileVariationName(string fullName)
    {
        int end = fullName.IndexOf(MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        // The search runs backwards from the character before "_lod". For grass_a_lod0, end is 7
        // and start is 5, which leaves "a". A name that begins with "_lod" has nothing to search,
        // hence the check of end.
        int start = end > 0 ? fullName.LastIndexOf('_', end - 1) : -1;
        if (start < 0) return "";

        string name = fullName[(start + 1)..end];
        // The first character decides: "01" counts as a number and gives "", while "a1" is kept
        // whole.
        return name == "" || char.IsAsciiDigit(name[0]) ? "" : name;
    }

    /// <summary>The number before "_lod", or 0.</summary>
    public static int GetNumberFromPath(string templateName) =>
        int.TryParse(NumberBeforeLod().Match(templateName).Groups[1].Value, out int number) ? number : 0;

    /// <summary>Gives "big_tree" for new_big_tree_2_3_lod1. Null for other names.</summary>
    public static string? GetOriginalTemplateNameFromGeneratedTemplateName(string generatedTemplateName)
    {
        // The order matters: MadeForAll also matches new_big_tree_2_3_lod1, but would give
        // "big_tree_2". It is meant for names with one number, such as new_big_tree_2_lod1.
        var match = MadeForTile().Match(generatedTemplateName);
        if (!match.Success) match = MadeForAll().Match(generatedTemplateName);
        return match.Success ? match.Groups[1].Value : null;
    }

    /// <summary>
    /// A slash isn't a word character, so a match stays within one part of a path. Without a match,
    /// or with a number too big for an int, GetNumberFromPath gives 0.
    /// </summary>
    [GeneratedRegex(@"\w+_(\d+)_lod")]
    private static partial Regex NumberBeforeLod();

    [GeneratedRegex(@"new_(\w+)_\d+_\d+_lod")]
    private static partial Regex MadeForTile();

    [GeneratedRegex(@"new_(\w+)_\d+_lod")]
    private static partial Regex MadeForAll();
}
