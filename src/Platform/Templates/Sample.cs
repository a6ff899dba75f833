namespace Platform;

/// <summary>Shows a template without any code of the game, filled from the file beside it that ends in .sample.xml.</summary>
public static class Sample
{
    /// <summary>Thirtieths of a second: by then effects are under way, and none is over.</summary>
    public const int FramesToSettle = 10;

    const string Ending = ".sample.xml";

    /// <summary>All sample files of the content.</summary>
    public static IEnumerable<string> Files => Content.Files().Where(IsSample);

    /// <summary>
    /// Brings a sample into the world; the result is its root. The name is that of a sample file or of a template, which shows bare when
    /// it has no sample. Mistakes are logged.
    /// </summary>
    public static SceneObject Show(string name)
    {
        var mistakes = new Mistakes();
        var stage = SceneObject.Unborn("Sample");
        List<Action> shows = [];
        mistakes.Try(new(name, 1), () => new SampleReader(mistakes, stage, shows).Read(Find(name)));
        stage.Enter();
        foreach (var show in shows) show();
        foreach (string line in mistakes.Lines) Log.Error(line);
        return stage;
    }

    /// <summary>"Info" for …/Info.sample.xml, "Info.stars" for …/Info.stars.sample.xml.</summary>
    public static string NameOf(string path) => Path.GetFileName(path).Replace(Ending, "").Replace(".xml", "");

    internal static bool IsSample(string path) => path.EndsWith(Ending, StringComparison.OrdinalIgnoreCase);

    internal static ContentFile Find(string name) =>
        ShortNames.FindTemplateFile((name.EndsWith(".xml") ? name[..^4] : name) + Ending) ?? ShortNames.TemplateFile(name);
}
