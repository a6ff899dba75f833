namespace Plorn;

/// <summary>
/// Files on the external storage of a phone, which a desktop doesn't have. Some methods take paths relative to its root, which begin with
/// "/".
/// </summary>
public static class GameFileUtilAndroid
{
    /// <summary>Returns the root, or an empty string if there is no external storage, as on a desktop.</summary>
    public static Func<string> ExternalStorage { get; set; } = () => "";

    public static bool CanWriteStorage() => false;

    public static void RequestExternal() { }

    public static string GetAndroidExternalStoragePath() => ExternalStorage();

    public static string GetWriteDir() => GetAndroidExternalStoragePath();

    public static string GetWritePath(string filepath) => GetWriteDir() is { Length: > 0 } root ? root + filepath : "";

    public static string FilePath(string? filepath) => string.IsNullOrEmpty(filepath) ? "" : GetWritePath(filepath);

    // Paths relative to the root
    public static bool FileExist(string? filepath) => FileExist(filepath, out _);

    public static bool FileExist(string? filepath, out string fullPath)
    {
        fullPath = FilePath(filepath);
        return File.Exists(fullPath);
    }

    /// <summary>Writes the rest of the stream, from its current position.</summary>
    public static bool Save(MemoryStream? m, string path) => m != null && Save(path, file => m.CopyTo(file));

    public static bool Save(char[] buffer, string path) => Save(path, file => file.Write(System.Text.Encoding.UTF8.GetBytes(buffer)));

    public static bool FileRemove(string path) => FileExist(path, out string place) && TryRun(() => File.Delete(place));

    /// <summary>Appends a line.</summary>
    public static void AppendFile(string fileName, string info)
    {
        string place = GetWritePath(fileName);
        if (File.Exists(place))
            TryRun(() => File.AppendAllText(place, info + Environment.NewLine));
        else
            WriteFile(place, info);
    }

    // Paths that are used unchanged
    public static bool CreateFolderByFile(string filepath)
    {
        int slash = filepath.LastIndexOf('/');
        if (slash >= 0) return TryRun(() => Directory.CreateDirectory(filepath[..slash]));

        D.Warning("There is no folder in the path {0}", filepath);
        return false;
    }

    public static void saveDirectory(string dirpath) => TryRun(() => Directory.CreateDirectory(dirpath));

    /// <summary>Replaces an existing target.</summary>
    public static bool Rename(string from, string to) => File.Exists(from) && TryRun(() => SafeFile.Move(from, to));

    public static List<string> GetFileName(string dirPath) => Directory.Exists(dirPath) ? [.. Directory.GetFiles(dirPath)] : [];

    /// <summary>Returns all subfolders recursively, each followed by its own.</summary>
    public static List<string> GetDirs(string dirPath) =>
        [.. Directory.GetDirectories(dirPath).SelectMany(folder => GetDirs(folder).Prepend(folder))];

    public static List<string> GetAllFileName(string rootPath) => [.. GetDirs(rootPath).Prepend(rootPath).SelectMany(GetFileName)];

    public static void WriteFile(string fileName, string info)
    {
        if (info != "" && CreateFolderByFile(fileName))
            TryRun(() => File.WriteAllText(fileName, info + Environment.NewLine));
    }

    public static string ReadFile(string fileName)
    {
        string text = "";
        if (File.Exists(fileName)) TryRun(() => text = File.ReadAllText(fileName));
        return text;
    }

    public static void SeparateFileDirAndName(string fullFileName, ref string? fileDir, ref string? fileName)
    {
        int nameStart = fullFileName.LastIndexOf('/') + 1;
        if (fileDir != null) fileDir = fullFileName[..nameStart];
        if (fileName != null) fileName = fullFileName[nameStart..];
    }

    public static void SeparateFileDirNameExt(string fullFileName, ref string? fileDir, ref string? fileName, ref string? ext)
    {
        SeparateFileDirAndName(fullFileName, ref fileDir, ref fileName);
        int dot = fullFileName.LastIndexOf('.');
        if (fileName != null) fileName = fullFileName[(fullFileName.LastIndexOf('/') + 1)..dot];
        if (ext != null) ext = fullFileName[(dot + 1)..];
    }

    /// <summary>Ignores a trailing slash.</summary>
    public static string GetParentDir(string fileName)
    {
        string path = fileName.Replace('\\', '/');
        return path[..path.LastIndexOf('/', path.Length - 2)];
    }

    static bool Save(string path, Action<Stream> write)
    {
        string place = GetWritePath(path);
        return CreateFolderByFile(place) && TryRun(() =>
        {
            using var file = File.Create(place);
            write(file);
        });
    }

    static bool TryRun(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            D.Error("The external storage refused: {0}", fault.Message);
            return false;
        }
    }
}
