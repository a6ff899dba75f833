namespace Testing;

/// <summary>The paths of the repository that is being tested.</summary>
public static class Repo
{
    public static string Root { get; } = FindRoot();
    public static string Content => Path.Combine(Root, "content");
    public static string Artifacts => Path.Combine(Root, "artifacts");

    static string FindRoot()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "Game.slnx"))) return folder.FullName;

        throw new DirectoryNotFoundException($"No checkout above {AppContext.BaseDirectory}");
    }
}
