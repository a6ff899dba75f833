namespace Platform;

/// <summary>
/// Writes files that, except on Windows, only the current user can read. If the program is killed during a write, either the old or the new
/// file remains, never a partial one. Several threads may write at once, but not the same file.
/// </summary>
public static class SafeFile
{
    /// <summary>Extension of a file that is written but hasn't replaced the old one yet.</summary>
    const string PreparedExtension = ".new";

    const UnixFileMode PrivateFileMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Creates the folder if it is missing and, except on Windows, denies access to all other users.</summary>
    /// <exception cref="IOException">It can't be created, or it belongs to another user.</exception>
    public static void CreatePrivateFolder(string path)
    {
        try
        {
            Directory.CreateDirectory(path);
            if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(path, PrivateFileMode | UnixFileMode.UserExecute);
        }
        catch (UnauthorizedAccessException refusal)
        {
            throw new IOException($"{path} belongs to another user: {refusal.Message}", refusal);
        }
    }

    /// <exception cref="IOException">It can't be read at the moment. That doesn't mean that its content is damaged.</exception>
    public static byte[] Read(string path)
    {
        byte[] bytes = [];
        try
        {
            RetryWhileInUse(path, path => bytes = File.ReadAllBytes(path));
            return bytes;
        }
        catch (Exception refusal) when (IsFileError(refusal))
        {
            throw new IOException($"Could not read {path}: {refusal.Message}", refusal);
        }
    }

    public static void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>Also creates the folder if it is missing.</summary>
    /// <exception cref="IOException">The disk is full, or the location isn't writable.</exception>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Prepare(path, bytes);
        Commit(path);
    }

    /// <summary>Writes data that can be recreated. Doesn't wait for the disk, so a power failure may damage the file.</summary>
    /// <exception cref="IOException">The disk is full, or the location isn't writable.</exception>
    public static void WriteWithoutFlush(string path, ReadOnlySpan<byte> bytes)
    {
        Prepare(path, bytes, isLasting: false);
        Commit(path);
    }

    /// <summary>The first half of a write, which includes everything that needs disk space. The existing file isn't changed.</summary>
    /// <param name="spare">A file that may be overwritten, which is faster than creating a new one. Only used if there is an existing
    /// file.</param>
    /// <param name="isLasting">Whether to wait until the data has reached the disk.</param>
    /// <exception cref="IOException">The disk is full, or the location isn't writable.</exception>
    public static void Prepare(string path, ReadOnlySpan<byte> bytes, string? spare = null, bool isLasting = true)
    {
        try
        {
            RetryWhileInUse(bytes, bytes => WriteBeside(path, bytes, spare, isLasting));
        }
        catch (Exception refusal) when (IsFileError(refusal))
        {
            Discard(path);
            throw Failure(path, refusal);
        }
    }

    /// <summary>The second half of a write, which replaces the existing file with the prepared one.</summary>
    /// <param name="backup">Where to move the existing file; null to delete it.</param>
    /// <exception cref="IOException">The location isn't writable.</exception>
    public static void Commit(string path, string? backup = null)
    {
        try
        {
            RetryWhileInUse(backup, backup =>
            {
                if (backup != null && File.Exists(path)) Replace(backup, by: path);
                Replace(path, by: path + PreparedExtension);
            });
        }
        catch (Exception refusal) when (IsFileError(refusal))
        {
            throw Failure(path, refusal);
        }
    }

    /// <summary>Moves a file and replaces any file at its new path.</summary>
    public static void Move(string from, string to) => RetryWhileInUse(from, from => Replace(to, by: from));

    /// <summary>Opens a file that can only be open once at a time. The system releases it even if the process crashes.</summary>
    /// <returns>Null if it is already open.</returns>
    /// <exception cref="IOException">The location isn't writable.</exception>
    public static FileStream? TryLock(string path)
    {
        try
        {
            Unlock(path);
            return File.Open(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (UnauthorizedAccessException refusal)
        {
            throw new IOException(refusal.Message, refusal);
        }
        catch (IOException) when (File.Exists(path))
        {
            return null;
        }
    }

    public static bool IsPrepared(string path) => File.Exists(path + PreparedExtension);

    /// <summary>Deletes a prepared file that isn't needed any more.</summary>
    public static void Discard(string path)
    {
        try
        {
            if (File.Exists(path + PreparedExtension)) File.Delete(path + PreparedExtension);
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            // The next write overwrites it.
        }
    }

    static void Replace(string path, string by)
    {
        if (OperatingSystem.IsWindows()) Unlock(path); // On other systems, only the folder's permissions matter.
        File.Move(by, path, overwrite: true);
    }

    /// <summary>Clears the read-only flag of a file that was copied from a disc, a backup or an archive.</summary>
    static void Unlock(string path)
    {
        if (new FileInfo(path) is { Exists: true, IsReadOnly: true } file) file.IsReadOnly = false;
    }

    static void WriteBeside(string path, ReadOnlySpan<byte> bytes, string? spare, bool isLasting)
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, BufferSize = 0 };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = PrivateFileMode;

        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        bool usesSpare = File.Exists(path) && File.Exists(spare);
        if (usesSpare) Replace(path + PreparedExtension, by: spare!);
        Unlock(path + PreparedExtension);
        using var preparedFile = new FileStream(path + PreparedExtension, options);

        // Start with the part that needs additional disk space. If that fails, the spare file is still intact.
        int oldLength = (int)Math.Min(preparedFile.Length, bytes.Length);
        try
        {
            preparedFile.Position = oldLength;
            preparedFile.Write(bytes[oldLength..]);
        }
        catch (Exception refusal) when (usesSpare && IsFileError(refusal))
        {
            preparedFile.SetLength(oldLength);
            preparedFile.Dispose();
            File.Move(path + PreparedExtension, spare!, overwrite: true);
            throw;
        }

        preparedFile.Position = 0;
        preparedFile.Write(bytes[..oldLength]);
        preparedFile.SetLength(bytes.Length);
        preparedFile.Flush(flushToDisk: isLasting);
    }

    /// <summary>
    /// Whether the exception means a failed file operation. The last type is thrown by the class library if a file size limit is exceeded.
    /// </summary>
    public static bool IsFileError(Exception failure) =>
        failure is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException;

    static IOException Failure(string path, Exception refusal) => new($"Could not write {path}: {refusal.Message}", refusal);

    /// <summary>
    /// Windows can't move or replace a file while it is open, and virus scanners briefly open each new file. If the work fails for that
    /// reason, it is repeated from the start.
    /// </summary>
    static void RetryWhileInUse<T>(T what, Action<T> work) where T : allows ref struct
    {
        for (int tries = 20; ; tries--)
        {
            try
            {
                work(what);
                return;
            }
            catch (Exception refusal) when (tries > 0 && IsInUse(refusal))
            {
                Thread.Sleep(25);
            }
        }
    }

    static bool IsInUse(Exception refusal)
    {
        const int sharingViolation = unchecked((int)0x80070020), lockViolation = unchecked((int)0x80070021);
        return OperatingSystem.IsWindows()
            && refusal is UnauthorizedAccessException or IOException { HResult: sharingViolation or lockViolation };
    }
}
