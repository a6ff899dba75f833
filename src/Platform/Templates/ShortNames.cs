namespace Platform;

/// <summary>
/// Finds files by their full path or by a short name such as "icon/gold", relative to the theme's folders for that type of file. Where a
/// file is required, an unknown name throws with a suggestion.
/// </summary>
static class ShortNames
{
    public static T Load<T>(string name) where T : EngineObject => (T)Load(name, typeof(T));

    public static EngineObject Load(string name, Type kind) =>
        Content.Load(Need(name, kind), kind) ?? throw new TemplateException($"\"{name}\" isn't a {kind.Name}");

    /// <summary>Returns null if there is no such file.</summary>
    public static T? Find<T>(string name) where T : EngineObject =>
        FindFile(name, typeof(T)) is { } file ? (T?)Content.Load(file, typeof(T)) : null;

    public static ContentFile? FindTemplateFile(string name) => FindFile(name, typeof(SceneObject));

    public static ContentFile TemplateFile(string name) => Need(name, typeof(SceneObject));

    static ContentFile? FindFile(string name, Type kind) =>
        FoldersFor(kind).Select(folder => Content.Find(folder + name, kind)).FirstOrDefault(file => file != null);

    static ContentFile Need(string name, Type kind)
    {
        if (FindFile(name, kind) is { } file) return file;

        throw new TemplateException($"no {WordsFor(kind).Thing} \"{name}\"", name, FoldersFor(kind).SelectMany(NamesIn));

        static IEnumerable<string> NamesIn(string folder) =>
            Content.Files(folder).Select(path => Path.ChangeExtension(path[folder.Length..], null));
    }

    static IEnumerable<string> FoldersFor(Type kind) => Theme.Current.Folders(WordsFor(kind).Folders);

    /// <summary>The word for such a file in messages, and the name of its folders in the theme.</summary>
    static (string Thing, string Folders) WordsFor(Type kind) =>
        kind == typeof(Picture) || kind == typeof(Texture) ? ("picture", "pictures")
        : kind == typeof(Sound) ? ("sound", "sounds")
        : ("file", "templates");
}
