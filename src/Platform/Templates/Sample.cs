namespace Platform;

/// <summary>Shows a template without any game code. Its content comes from the .sample.xml file next to it.</summary>
public static class Sample
{
    /// <summary>Number of frames, at 30 per second, to wait before taking a picture, so that effects have started.</summary>
    public const int FramesToSettle = 10;

    const string Ending = ".sample.xml";

    /// <summary>All sample files of the content.</summary>
    public static IEnumerable<string> Files => Content.Files().Where(IsSample);

    /// <summary>
    /// Adds a sample to the world and returns its root. The name is that of a sample file or a template. A template without a sample is
    /// shown as it is. Errors are logged.
    /// </summary>
    public static SceneObject Show(string name)
    {
        var mistakes = new Mistakes();
        var stage = SceneObject.CreateDetached("Sample");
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
