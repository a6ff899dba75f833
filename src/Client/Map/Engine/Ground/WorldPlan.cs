using System.Globalization;

namespace Skeln.Map;

/// <summary>
/// world.txt, the plan of a map that belongs to its land.png. Defines the meaning of the colours, the position of the named regions, the
/// sheets of paper, and the rivers, roads and borders.
/// </summary>
public sealed class WorldPlan
{
    /// <summary>A colour in land.png. Everything except water is land.</summary>
    public readonly record struct Ground(string Name, uint Color, bool AllowsCity, bool IsWalkable);

    /// <summary>A region with a jagged border around its centre.</summary>
    public sealed record Region(string Name, Vector2 Middle, float Reach);

    /// <summary>A river or a road through several points, or the border around a region.</summary>
    public sealed record Line(string Kind, Vector2[] Points, string Land);

    /// <param name="Rule">
    /// The sheet covers the places where all entries are above 0. An entry is the maximum of its terms, a term is the value of its source
    /// minus a number.
    /// </param>
    public sealed record Sheet(string Name, Color Color, float Thickness, (string Source, float Less)[][] Rule);

    public const string FileName = "world.txt";
    public const string LandFile = "land.png";
    public const string Water = "water";

    readonly string file;

    public WorldPlan(string text, string fileName = FileName)
    {
        file = fileName;
        foreach (var (index, line) in text.Split('\n').Index())
        {
            string[] words = line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words is [] || words[0].StartsWith('#')) continue;

            try
            {
                Read(words);
            }
            catch (Exception mistake) when (mistake is FormatException or OverflowException or IndexOutOfRangeException)
            {
                throw new InvalidDataException($"{file}({index + 1}): {mistake.Message}");
            }
        }
    }

    public uint Seed { get; private set; }
    public List<Ground> Grounds { get; } = [];
    public List<Region> Regions { get; } = [];
    public List<Line> Lines { get; } = [];

    /// <summary>The sheets of the land, from the lowest to the highest.</summary>
    public List<Sheet> Near { get; } = [];

    /// <summary>The sheets of the parchment, from the lowest to the highest.</summary>
    public List<Sheet> Far { get; } = [];

    void Read(string[] words)
    {
        switch (words)
        {
            case ["seed", var seed]:
                Seed = uint.Parse(seed);
                break;
            case ["ground", var name, var color, .. var more]:
                Grounds.Add(new(name, uint.Parse(color, NumberStyles.HexNumber), more.Contains("city"), more.Contains("walk")));
                break;
            case ["region", var name, var x, var z, var reach]:
                Regions.Add(new(name, new(Number(x), Number(z)), Number(reach)));
                break;
            case ["border", var land]:
                Lines.Add(new(words[0], [], land));
                break;
            case ["river" or "road", .. var numbers] when numbers.Length >= 4 && numbers.Length % 2 == 0:
                var points = numbers.Chunk(2).Select(place => new Vector2(Number(place[0]), Number(place[1])));
                Lines.Add(new(words[0], [.. points], ""));
                break;
            case ["near" or "far", var name, var color, var edge, .. var rule]:
                var sheets = words[0] == "near" ? Near : Far;
                sheets.Add(new(name, Color.Parse(color), Number(edge), RuleOf(rule)));
                break;
            default:
                throw new FormatException(
                    $"\"{string.Join(' ', words)}\" isn't a complete seed, ground, region, border, river, road, near or far.");
        }
    }

    /// <summary>Reads a rule like "land 12 and wood -2 or waves1 .63".</summary>
    static (string, float)[][] RuleOf(string[] words)
    {
        string[] entries = string.Join(' ', words).Split(" and ");
        return Array.ConvertAll(entries, entry => Array.ConvertAll(entry.Split(" or "), TermOf));
    }

    static (string, float) TermOf(string text) => text.Split(' ') switch
    {
        [var source, var less] => (source, Number(less)),
        _ => throw new FormatException($"\"{text}\" should be a source and a number."),
    };

    static float Number(string text) => float.Parse(text);
}
