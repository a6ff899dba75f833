namespace Platform;

/// <summary>
/// The XML files of the content, described in docs/templates.md. A tree of nodes stays outside the world, and is copied whenever it is
/// opened.
/// </summary>
public static class Templates
{
    static Classes? classes;
    static System.Reflection.Assembly[]? classesOf;

    internal static Classes GameClasses
    {
        get
        {
            if (classes != null && classesOf == Host.Options.Classes) return classes;

            classesOf = Host.Options.Classes;
            classes = new(classesOf);
            return classes;
        }
    }

    /// <summary>All files that can be loaded on their own, which excludes the theme, samples and parts.</summary>
    public static IEnumerable<string> Files => Content.Files().Where(path =>
        path.EndsWith(".xml") && path != Theme.File && !Sample.IsSample(path) && !path.StartsWith(Expander.PartsFolder));

    /// <summary>Returns all errors in a file, its parts and its includes, without logging them.</summary>
    public static IReadOnlyList<string> Check(string path)
    {
        var mistakes = new Mistakes();
        mistakes.Try(new(path, 1), () => Read(ShortNames.TemplateFile(path), mistakes)?.DestroyNow());
        return mistakes.Lines;
    }

    /// <summary>Loads a template by its path or its short name, such as "Hero/Info". Throws when there is none.</summary>
    public static SceneObject Load(string name) => ShortNames.Load<SceneObject>(name);

    /// <summary>Lists an object as ".", then every path below it, each with its public components.</summary>
    public static IEnumerable<string> Describe(SceneObject root) =>
        root.NamedBelow().Prepend((Path: ".", Node: root)).Select(entry => Describe(entry.Path, entry.Node));

    internal static EngineObject? Read(ContentFile file)
    {
        var mistakes = new Mistakes();
        var asset = Read(file, mistakes);
        foreach (string line in mistakes.Lines) Log.Error(line);
        AssetReader.Prepare(asset);
        return asset;
    }

    static EngineObject? Read(ContentFile file, Mistakes mistakes)
    {
        var root = new Expander(mistakes).Expand(file);
        if (root == null) return Placeholder(file.Name);

        var assets = new AssetFile(root, mistakes);
        return assets.IsAsset ? assets.Read(file.Name) : new TemplateBuilder(mistakes, GameClasses).Build(root, file.Name);
    }

    static string Describe(string path, SceneObject node)
    {
        var types = node.Components.ToArray().Where(component => component is not Transform).Select(component => component.GetType());
        string names = string.Join(", ", types.Where(type => type.IsVisible).Select(type => type.Name));
        string line = names == "" ? path : $"{path} : {names}";
        return node.Active ? line : line + "  (hidden)";
    }

    /// <summary>Returns a replacement for a file that can't be read.</summary>
    static SceneObject Placeholder(string name)
    {
        var window = new TemplateBuilder(new(), GameClasses).Build(new("window", default), name);
        var sign = new SceneObject("", window) { Layer = window.Layer };
        sign.Add<Image>().Picture = Picture.Missing;
        sign.RectTransform.Place(new() { At = TextAlign.Center, Width = 300, Height = 300 });
        return window;
    }
}
