namespace Testing;

/// <summary>The pictures in artifacts/tour/. Look at them: overlaps, cut texts and empty frames are bugs.</summary>
public static class Tour
{
    static readonly string folder = Environment.GetEnvironmentVariable("SCREEN") is { } screen ? $"tour-{screen}" : "tour";

    /// <summary>Adds the screen as it is now. Needs <c>Stage.Run(…, window: true)</c>.</summary>
    public static void Add(string name) => Host.SavePicture(Path.Combine(Repo.Artifacts, folder, $"{name}.png"));
}
