namespace Platform;

/// <summary>Files that only their user can read, and that a kill leaves either old or new. Any thread.</summary>
public static class SafeFile
{
    public static void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>Makes the folder if it is missing.</summary>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        try
        {
            WriteBeside(path, bytes);
            File.Move(path + ".new", path, overwrite: true);
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException)
        {
            // The last is how the class library reports a limit on the size of files.
            if (File.Exists(path + ".new")) File.Delete(path + ".new");
            throw new IOException($"Could not write {path}: {refusal.Message}", refusal);
        }
    }

    static void WriteBeside(string path, ReadOnlySpan<byte> bytes)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var beside = new FileStream(path + ".new", options);
        beside.Write(bytes);
        beside.Flush(flushToDisk: true);
    }
}
