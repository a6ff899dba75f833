using System.Text.RegularExpressions;

namespace Testing;

/// <summary>What the player sees of a window, node by node: texts, pictures, and which parts are grey or disabled.</summary>
static partial class Look
{
    public static Dictionary<string, string> Of(SceneObject window)
    {
        Dictionary<string, string> seen = [];
        Add(window, "", seen);
        return seen;
    }

    /// <summary>Returns a line for each node that differs between the two looks or is in only one of them.</summary>
    public static IEnumerable<(string Node, string Line)> Compare(Dictionary<string, string> before, Dictionary<string, string> after)
    {
        foreach (string node in before.Keys.Union(after.Keys))
        {
            string was = before.GetValueOrDefault(node, "-");
            string now = after.GetValueOrDefault(node, "-");
            if (was != now) yield return (node, $"{node}: {was} → {now}");
        }
    }

    static void Add(SceneObject node, string path, Dictionary<string, string> seen)
    {
        if (!node.Active) return;

        seen[path] = Of(node.Components);

        foreach (var row in node.Children.GroupBy(child => child.Name))
        {
            foreach (var (place, child) in row.Index())
                Add(child, $"{path}/{row.Key}{(place == 0 ? "" : $"[{place}]")}", seen);
        }
    }

    /// <summary>Describes a single node, without its children.</summary>
    public static string Of(ReadOnlySpan<Component> parts)
    {
        List<string> looks = [];
        foreach (var part in parts)
        {
            if (!part.Enabled) continue;

            if (part is Text text) looks.Add($"\"{Times().Replace(text.Value, "#")}\"");
            if (part is Image { Picture.Alive: { } picture } image)
                looks.Add($"{picture.Name}{(image.Grey ? " grey" : "")}");
            if (part is Control { Interactable: false }) looks.Add("off");
            if (part is Toggle { On: true }) looks.Add("chosen");
        }

        return string.Join(' ', looks);
    }

    /// <summary>Matches times and countdowns, which change by themselves.</summary>
    [GeneratedRegex(@"(\d+ ?[dhms] ?)*\d+(:\d\d)+|(\d+ ?[dhms]\b ?)+")]
    private static partial Regex Times();
}
