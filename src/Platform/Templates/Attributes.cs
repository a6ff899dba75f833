namespace Platform;

/// <summary>
/// The attributes of an element, with those of its style as defaults. It keeps track of the attributes that were read, so that all others
/// can be reported with a suggestion. An invalid value is reported and treated as missing.
/// </summary>
sealed class Attributes(Element element, Mistakes mistakes, IReadOnlyList<Setting>? style = null)
{
    readonly HashSet<string> asked = [];

    public Element Element => element;

    public Setting? Take(string name)
    {
        asked.Add(name);
        return element.Find(name) ?? style?.FirstOrDefault(setting => setting.Name == name);
    }

    public Setting Need(string name) => Take(name) ?? throw new TemplateException($"<{element.Tag}> needs the attribute \"{name}\"");

    public string? Text(string name) => Take(name)?.Value;
    public float? Number(string name) => Value(name, Values.Number);
    public int? Whole(string name) => Value(name, Values.Whole);
    public bool? Flag(string name) => Value(name, Values.Flag);

    public T? Value<T>(string name, Func<string, T> read) where T : struct
    {
        T? value = null;
        Use(name, text => value = read(text));
        return value;
    }

    public T? Thing<T>(string name, Func<string, T> read) where T : class
    {
        T? value = null;
        Use(name, text => value = read(text));
        return value;
    }

    /// <summary>Calls <paramref name="use"/> only if the attribute is present.</summary>
    public void Use(string name, Action<string> use)
    {
        if (Take(name) is { } setting) mistakes.Try(setting.Origin, () => use(setting.Value));
    }

    /// <summary>Reports all attributes that were never read, and any text inside the element.</summary>
    public void ReportUnused()
    {
        var (tag, parameters) = element.Call ?? (element.Tag, []);
        foreach (var setting in element.Settings.Where(setting => !asked.Contains(setting.Name)))
        {
            string hint = Spelling.Hint(setting.Name, [.. parameters, .. asked.Except(Theme.Looks)]);
            mistakes.Add(setting.Origin, $"<{tag}> has no attribute \"{setting.Name}\"{hint}");
        }

        string stray = element.Text.Trim();
        if (stray != "") mistakes.Add(element.Origin, $"stray text \"{stray}\" in <{tag}>");
    }
}
