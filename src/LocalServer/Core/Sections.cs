using System.Text.Json;

namespace LocalServer;

/// <summary>A saved file: one section for each class of state, under the class's name. Sections that no class asks for are kept.</summary>
sealed class Sections
{
    /// <summary>Raise it when older programs would misread a file, and convert the older files where they are read.</summary>
    const int Version = 1;

    readonly string path;
    readonly SortedDictionary<string, object> sections = new(StringComparer.Ordinal);
    string? written;
    bool touched;

    /// <exception cref="InvalidDataException">The file is damaged or from a later program. It is left as it is.</exception>
    public Sections(string path)
    {
        this.path = path;
        if (SaveFile.Read<Layout>(path) is not { } file) return;
        if (file is not { Version: > 0 and <= Version, Sections: not null }) throw new InvalidDataException($"{path} has an unknown format.");

        foreach (var (name, section) in file.Sections) sections[name] = section;
    }

    /// <param name="start">Is given the section if the file had none.</param>
    public T Get<T>(Action<T>? start = null) where T : class, new()
    {
        touched = true;
        string name = typeof(T).Name;
        if (!sections.ContainsKey(name)) TakeOverFormer(typeof(T));
        if (sections.TryGetValue(name, out object? found))
        {
            if (found is JsonElement saved) sections[name] = found = SaveFile.Restore<T>(saved)!;
            return (T)found;
        }

        var fresh = new T();
        sections[name] = fresh;
        start?.Invoke(fresh);
        return fresh;
    }

    public void Save()
    {
        if (!touched) return;

        string text = ToText();
        if (text != written) SaveFile.Write(path, text);
        (written, touched) = (text, false);
    }

    public string ToText() => SaveFile.ToText(new Layout(Version, sections));

    void TakeOverFormer(Type type)
    {
        foreach (string earlier in FormerlyAttribute.NamesOf(type))
            if (sections.Remove(earlier, out object? saved)) sections[type.Name] = saved;
    }

    sealed record Layout(int Version, SortedDictionary<string, object> Sections);
}
