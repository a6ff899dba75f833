namespace Testing;

/// <summary>The pictures in artifacts/tour/. Look at them: overlaps, cut texts and empty frames are bugs.</summary>
public static class Tour
{
    /// <summary>Another language than English for all tests, such as TEXTS=cn. Those that read English words fail then.</summary>
    public static readonly string? Language = Environment.GetEnvironmentVariable("TEXTS");

    static readonly string folder =
        string.Join('-', new[] { "tour", Language, Environment.GetEnvironmentVariable("SCREEN") }.OfType<string>());

    /// <summary>Adds the screen as it is now. Needs <c>Stage.Run(…, window: true)</c>.</summary>
    public static void Add(string name) => Host.SavePicture(Path.Combine(Repo.Artifacts, folder, $"{name}.png"));
}
