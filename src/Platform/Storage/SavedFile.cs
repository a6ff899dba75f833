using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// Files that the player can't do without. The copy before the last write is kept beside the new one, and is read when that one is lost or
/// damaged. Any thread.
/// </summary>
public static class SavedFile
{
    const string Previous = ".old";
    const string Damaged = ".broken";

    static readonly ConcurrentQueue<FileTrouble> troubles = [];

    public static bool Exists(string path) => File.Exists(path) || File.Exists(path + Previous);

    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Prepare(path, bytes);
        Commit(path);
    }

    /// <summary>The first half of a write, with all that needs room on the disk. It takes the place of the copy before the last.</summary>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public static void Prepare(string path, ReadOnlySpan<byte> bytes) => SafeFile.Prepare(path, bytes, spare: path + Previous);

    /// <summary>The second half of a write: puts what was prepared in the file's place.</summary>
    /// <exception cref="IOException">The place can't be written.</exception>
    static void Commit(string path) => SafeFile.Commit(path, backup: path + Previous);

    /// <summary>
    /// <see cref="Commit"/> for several files, all or none: once the note names them, they count as written whatever happens.
    /// </summary>
    /// <param name="note">A file in a folder above them all, which may move to another place meanwhile.</param>
    /// <exception cref="IOException">None of them has changed.</exception>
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
            Log.Warning($"{delay.Message} It is tried again.");
        }
    }

    /// <summary>Goes on where a kill, or another program that has a file open, has stopped <see cref="CommitTogether"/>.</summary>
    /// <exception cref="IOException">It still can't be done.</exception>
    public static void Finish(string note)
    {
        if (!File.Exists(note)) return;

        foreach (string path in File.ReadAllLines(note).Select(name => Path.Combine(FolderOf(note), name)))
            if (SafeFile.IsPrepared(path)) Commit(path);
        File.Delete(note);
    }

    static string FolderOf(string note) => Path.GetDirectoryName(Path.GetFullPath(note))!;

    /// <summary>The last copy that can be read. Null when there never was one, or when none is any good.</summary>
    /// <param name="parse">Throws when the file is damaged.</param>
    /// <exception cref="IOException">It can't be read now: it may be another user's, or not yet fetched from a cloud.</exception>
    public static T? Read<T>(string path, Func<byte[], T> parse) where T : class
    {
        if (!Exists(path)) return null;

        // A kill came between the two moves of a swap.
        if (!File.Exists(path) && SafeFile.IsPrepared(path)) Commit(path);
        if (TryRead(path, parse) is { } last) return last;

        var previous = TryRead(path + Previous, parse);
        Report(new(path, previous == null ? FileFate.Lost : FileFate.Restored));
        return previous;
    }

    /// <summary>Notes what has become of a file, so that the player can be told.</summary>
    public static void Report(FileTrouble trouble)
    {
        string fate = trouble.Fate switch
        {
            FileFate.Lost => "is lost.",
            FileFate.Second => "is another version of a saved file, and isn't used.",
            _ => "was lost or damaged; the copy before it is used.",
        };
        Log.Warning($"{trouble.Path} {fate}");
        troubles.Enqueue(trouble);
    }

    /// <summary>What has been reported since the last call.</summary>
    public static FileTrouble[] TakeTroubles()
    {
        List<FileTrouble> taken = [];
        while (troubles.TryDequeue(out var trouble)) taken.Add(trouble);
        return [.. taken];
    }

    static T? TryRead<T>(string path, Func<byte[], T> parse) where T : class
    {
        if (!File.Exists(path)) return null;

        byte[] bytes = SafeFile.Read(path);
        try
        {
            return parse(bytes);
        }
        catch (Exception damage) when (damage is not LaterFileException) // Whatever parsing throws, the file is of no use.
        {
            Log.Warning($"{path} is damaged and was put aside: {damage.Message}");
            SafeFile.Move(path, FreeName(path + Damaged));
            return null;
        }
    }

    /// <summary>What was put aside earlier may be all that is left of a game.</summary>
    static string FreeName(string path)
    {
        string name = path;
        for (int number = 2; File.Exists(name); number++) name = $"{path}{number}";
        return name;
    }
}

public sealed record FileTrouble(string Path, FileFate Fate);

/// <summary>What has become of a saved file, the worst first.</summary>
public enum FileFate
{
    Lost,

    /// <summary>It is sound, but stands beside the one that is used: a synchronized folder keeps both when two have written.</summary>
    Second,

    /// <summary>The copy before the last is used.</summary>
    Restored,
}

/// <summary>The file is sound, but only a later program can read it. It is left as it is.</summary>
public sealed class LaterFileException(string message) : Exception(message);
