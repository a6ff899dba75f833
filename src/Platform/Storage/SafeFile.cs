namespace Platform;

/// <summary>
/// Writes files that only their user can read. If the program is killed meanwhile, the old file or the new one is there, never a part. Any
/// thread may use it.
/// </summary>
public static class SafeFile
{
    /// <summary>Of a file that is written but not yet in its place.</summary>
    const string PreparedEnding = ".new";

    const UnixFileMode OwnFile = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Makes the folder if it is missing, and closes it to all other users.</summary>
    /// <exception cref="IOException">It is somebody else's.</exception>
    public static void OwnFolder(string path)
    {
        try
        {
            Directory.CreateDirectory(path);
            if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(path, OwnFile | UnixFileMode.UserExecute);
        }
        catch (UnauthorizedAccessException refusal)
        {
            throw new IOException($"{path} belongs to another user: {refusal.Message}", refusal);
        }
    }

    /// <exception cref="IOException">It can't be read now, which says nothing about what it holds.</exception>
    public static byte[] Read(string path)
    {
        byte[] bytes = [];
        try
        {
            Patiently(path, path => bytes = File.ReadAllBytes(path));
            return bytes;
        }
        catch (Exception refusal) when (IsRefusal(refusal))
        {
            throw new IOException($"Could not read {path}: {refusal.Message}", refusal);
        }
    }

    public static void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>Makes the folder if it is missing.</summary>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Prepare(path, bytes);
        Commit(path);
    }

    /// <summary>Writes what can be had again. It doesn't wait for the disk, so a power cut may leave the file damaged.</summary>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public static void WriteCopy(string path, ReadOnlySpan<byte> bytes)
    {
        Prepare(path, bytes, isLasting: false);
        Commit(path);
    }

    /// <summary>The first half of a write, with all that needs room on the disk. The file itself is not touched.</summary>
    /// <param name="spare">A file to write over while the other one is there. That takes half the time of a new one.</param>
    /// <param name="isLasting">Waits until it has reached the disk.</param>
    /// <exception cref="IOException">The disk is full, or the place can't be written.</exception>
    public static void Prepare(string path, ReadOnlySpan<byte> bytes, string? spare = null, bool isLasting = true)
    {
        try
        {
            Patiently(bytes, bytes => WriteBeside(path, bytes, spare, isLasting));
        }
        catch (Exception refusal) when (IsRefusal(refusal))
        {
            Discard(path);
            throw Failure(path, refusal);
        }
    }

    /// <summary>The second half of a write: puts what was prepared in the file's place.</summary>
    /// <param name="backup">The new place of the file that has stood there; null to drop it.</param>
    /// <exception cref="IOException">The place can't be written.</exception>
    public static void Commit(string path, string? backup = null)
    {
        try
        {
            Patiently(backup, backup =>
            {
                if (backup != null && File.Exists(path)) Replace(backup, by: path);
                Replace(path, by: path + PreparedEnding);
            });
        }
        catch (Exception refusal) when (IsRefusal(refusal))
        {
            throw Failure(path, refusal);
        }
    }

    /// <summary>Moves a file, in place of whatever stands at its new path.</summary>
    public static void Move(string from, string to) => Patiently(from, from => Replace(to, by: from));

    /// <summary>Opens a file that only one program may have at a time. The system lets go of it however the process ends.</summary>
    /// <returns>Null while another has it.</returns>
    /// <exception cref="IOException">The place can't be written.</exception>
    public static FileStream? TryClaim(string path)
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

    public static bool IsPrepared(string path) => File.Exists(path + PreparedEnding);

    /// <summary>Forgets what was prepared.</summary>
    public static void Discard(string path)
    {
        try
        {
            if (File.Exists(path + PreparedEnding)) File.Delete(path + PreparedEnding);
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            // Another program has it open. It only takes room until the next write.
        }
    }

    static void Replace(string path, string by)
    {
        if (OperatingSystem.IsWindows()) Unlock(path); // Elsewhere the folder alone decides.
        File.Move(by, path, overwrite: true);
    }

    /// <summary>Lets its user write to a file that came read-only from a disc, a backup or an archive.</summary>
    static void Unlock(string path)
    {
        if (new FileInfo(path) is { Exists: true, IsReadOnly: true } file) file.IsReadOnly = false;
    }

    static void WriteBeside(string path, ReadOnlySpan<byte> bytes, string? spare, bool isLasting)
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, BufferSize = 0 };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = OwnFile;

        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        bool usesSpare = File.Exists(path) && File.Exists(spare);
        if (usesSpare) Replace(path + PreparedEnding, by: spare!);
        Unlock(path + PreparedEnding);
        using var beside = new FileStream(path + PreparedEnding, options);

        // What needs more room comes first: if there is none, the spare file is still whole.
        int oldLength = (int)Math.Min(beside.Length, bytes.Length);
        try
        {
            beside.Position = oldLength;
            beside.Write(bytes[oldLength..]);
        }
        catch (Exception refusal) when (usesSpare && IsRefusal(refusal))
        {
            beside.SetLength(oldLength);
            beside.Dispose();
            File.Move(path + PreparedEnding, spare!, overwrite: true);
            throw;
        }

        beside.Position = 0;
        beside.Write(bytes[..oldLength]);
        beside.SetLength(bytes.Length);
        beside.Flush(flushToDisk: isLasting);
    }

    /// <summary>All that can go wrong with a disk. The last is how the class library reports a limit on the size of files.</summary>
    public static bool IsRefusal(Exception failure) =>
        failure is IOException or UnauthorizedAccessException or ArgumentOutOfRangeException;

    static IOException Failure(string path, Exception refusal) => new($"Could not write {path}: {refusal.Message}", refusal);

    /// <summary>
    /// Windows neither moves nor replaces a file that anybody has open, as virus scanners have each new one for a moment. What fails that
    /// way is done again, from its beginning.
    /// </summary>
    static void Patiently<T>(T what, Action<T> work) where T : allows ref struct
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
