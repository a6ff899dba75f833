namespace Testing;

/// <summary>Saves pictures in artifacts/tour/ for people to look at. Overlaps, cut-off texts and empty frames are bugs.</summary>
public static class Tour
{
    /// <summary>A language other than English for all tests, for example TEXTS=cn. Tests that read English texts then fail.</summary>
    public static readonly string? Language = Environment.GetEnvironmentVariable("TEXTS");

    static readonly string folder =
        string.Join('-', new[] { "tour", Language, Environment.GetEnvironmentVariable("SCREEN") }.OfType<string>());

    /// <summary>Adds a picture of the current screen. Needs <c>Stage.Run(…, window: true)</c>.</summary>
    public static void Add(string name) => Host.SavePicture(Path.Combine(Repo.Artifacts, folder, $"{name}.png"));
}
