namespace Platform;

/// <summary>
/// Finds files by names such as "icon/gold", in the folders that the theme gives for their kind, or by their whole path. A name that must
/// be there throws with a guess when it isn't.
/// </summary>
static class ShortNames
{
    public static T Load<T>(string name) where T : EngineObject => (T)Load(name, typeof(T));

    public static EngineObject Load(string name, Type kind) =>
        Content.Load(Need(name, kind), kind) ?? throw new TemplateException($"\"{name}\" is no {kind.Name}");

    /// <summary>Null when missing.</summary>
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

    /// <summary>What messages call such a file, and the theme its folders.</summary>
    static (string Thing, string Folders) WordsFor(Type kind) =>
        kind == typeof(Picture) || kind == typeof(Texture) ? ("picture", "pictures")
        : kind == typeof(Sound) ? ("sound", "sounds")
        : ("file", "templates");
}
