using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// Files that the player can't afford to lose. The previous version of each file is kept, and is read if the current one is lost or
/// damaged. Several threads may use this class at once, but not for the same file.
/// </summary>
public static class SavedFile
{
    const string Previous = ".old";
    const string DamagedExtension = ".broken";

    static readonly ConcurrentQueue<FileProblem> problems = [];

    public static bool Exists(string path) => File.Exists(path) || File.Exists(path + Previous);

    /// <exception cref="IOException">The disk is full, or the location isn't writable.</exception>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Prepare(path, bytes);
        Commit(path);
    }

    /// <summary>The first half of a write, which includes everything that needs disk space. May overwrite the previous version.</summary>
    /// <exception cref="IOException">The disk is full, or the location isn't writable.</exception>
    public static void Prepare(string path, ReadOnlySpan<byte> bytes) => SafeFile.Prepare(path, bytes, spare: path + Previous);

    /// <summary>The second half of a write, which replaces the existing file with the prepared one.</summary>
    /// <exception cref="IOException">The location isn't writable.</exception>
    static void Commit(string path) => SafeFile.Commit(path, backup: path + Previous);

    /// <summary>
    /// Like <see cref="Commit"/>, but for all files or none: once the note lists them, they count as written, whatever happens.
    /// </summary>
    /// <param name="note">The path of a file in a folder that contains them all. That folder may be moved before the commit is
    /// finished.</param>
    /// <exception cref="IOException">The disk is full, or the location isn't writable.</exception>
    public static void CommitTogether(string note, IReadOnlyList<string> paths)
    {
        if (paths.Count == 0) return;
        if (paths is [var only])
        {
            Commit(only);
            return;
        }

        SafeFile.Write(note, string.Join('\n', paths.Select(path => Path.GetRelativePath(FolderOf(note), path).Replace('\\', '/'))));
        try
        {
            Finish(note);
        }
        catch (IOException delay)
        {
            Log.Warning($"{delay.Message} It will be retried.");
        }
    }

    /// <summary>
    /// Completes a <see cref="CommitTogether"/> that was interrupted by the end of the process or by another program with an open file.
    /// </summary>
    /// <exception cref="IOException">It still can't be completed.</exception>
    public static void Finish(string note)
    {
        if (!File.Exists(note)) return;

        foreach (string path in File.ReadAllLines(note).Select(name => Path.Combine(FolderOf(note), name)))
            if (SafeFile.IsPrepared(path)) Commit(path);
        File.Delete(note);
    }

    static string FolderOf(string note) => Path.GetDirectoryName(Path.GetFullPath(note))!;

    /// <summary>Reads the latest version that is intact. Returns null if there is none.</summary>
    /// <param name="parse">Throws if the file is damaged.</param>
    /// <exception cref="IOException">It can't be read at the moment, for instance because it belongs to another user or is still in a
    /// cloud.</exception>
    /// <exception cref="NewerFileException">Thrown by <paramref name="parse"/>.</exception>
    public static T? Read<T>(string path, Func<byte[], T> parse) where T : class
    {
        if (!Exists(path)) return null;

        // A commit was interrupted between its two moves.
        if (!File.Exists(path) && SafeFile.IsPrepared(path)) Commit(path);
        if (TryRead(path, parse) is { } last) return last;

        var previous = TryRead(path + Previous, parse);
        Report(new(path, previous == null ? FileOutcome.Lost : FileOutcome.Restored));
        return previous;
    }

    /// <summary>Records a problem with a file, so that the player can be informed.</summary>
    public static void Report(FileProblem trouble)
    {
        string fate = trouble.Outcome switch
        {
            FileOutcome.Lost => "is lost.",
            FileOutcome.Second => "is a conflicting version of a saved file, and isn't used.",
            _ => "was lost or damaged; the previous version is used.",
        };
        Log.Warning($"{trouble.Path} {fate}");
        problems.Enqueue(trouble);
    }

    /// <summary>Returns all problems reported since the last call.</summary>
    public static FileProblem[] CollectProblems()
    {
        List<FileProblem> result = [];
        while (problems.TryDequeue(out var trouble)) result.Add(trouble);
        return [.. result];
    }

    static T? TryRead<T>(string path, Func<byte[], T> parse) where T : class
    {
        if (!File.Exists(path)) return null;

        byte[] bytes = SafeFile.Read(path);
        try
        {
            return parse(bytes);
        }
        catch (Exception damage) when (damage is not NewerFileException) // Whatever the parser throws, the file is unusable.
        {
            Log.Warning($"{path} is damaged and was renamed: {damage.Message}");
            SafeFile.Move(path, FreeName(path + DamagedExtension));
            return null;
        }
    }

    /// <summary>Returns an unused name, as a file set aside earlier may be the only remaining copy of a game.</summary>
    static string FreeName(string path)
    {
        string name = path;
        for (int number = 2; File.Exists(name); number++) name = $"{path}{number}";
        return name;
    }
}

public sealed record FileProblem(string Path, FileOutcome Outcome);

/// <summary>The problems that a saved file can have, the most serious first.</summary>
public enum FileOutcome
{
    Lost,

    /// <summary>
    /// Another version next to the one in use. A synchronised folder keeps both versions if two machines have written to it.
    /// </summary>
    Second,

    /// <summary>An older version or a part of it is used instead.</summary>
    Restored,
}

/// <summary>The file is intact, but only a newer version of the program can read it. It is left unchanged.</summary>
public sealed class NewerFileException(string message) : Exception(message);
