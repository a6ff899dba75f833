using System.Text;

namespace Script.Logo;

/// <summary>
/// Functions for files. Relative paths (<c>rel</c>) refer to the data folder. Saving replaces an existing file atomically.
/// </summary>
public static class GameFileUtil
{
    public static string writeFileDirectory => Folders.Data + "/";

    public static string GetWriteDir() => writeFileDirectory;
    public static string GetWritePath(string rel) => writeFileDirectory + rel;
    public static string FilePath(string? rel) => string.IsNullOrEmpty(rel) ? "" : GetWritePath(rel);
    public static bool FileExist(string? rel) => FileExist(rel, out _);

    public static bool FileExist(string? rel, out string fullPath)
    {
        fullPath = FilePath(rel);
        return File.Exists(fullPath);
    }

    /// <summary>
    /// Whether an untrusted name is safe to use in a path: at most 128 ASCII letters, digits and . _ - with no leading dot.
    /// </summary>
    public static bool IsPlainName(string name) =>
        name is [not '.', ..] and { Length: <= 128 }
            && name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '_' or '-');

    /// <summary>Returns an empty string if the file is missing or can't be read.</summary>
    public static string ReadFile(string rel)
    {
        string text = "";
        if (FileExist(rel, out string path)) Try("ReadFile", () => text = File.ReadAllText(path));
        return text;
    }

    /// <summary>Writes the text followed by a newline.</summary>
    public static bool WriteFile(string rel, string text) => Save(text + "\n", rel);

    /// <inheritdoc cref="WriteFile"/>
    public static bool AppendFile(string rel, string text) =>
        FileExist(rel, out string path) ? Try("AppendFile", () => File.AppendAllText(path, text + "\n")) : WriteFile(rel, text);

    /// <summary>Returns false if the file can't be saved.</summary>
    public static bool Save(byte[] bytes, string rel) => Try("Save", () => SafeFile.Write(GetWritePath(rel), bytes));

    /// <inheritdoc cref="Save(byte[], string)"/>
    public static bool Save(string? characters, string rel) => characters != null && Save(Encoding.UTF8.GetBytes(characters), rel);

    /// <summary>Saves the rest of the stream, from its current position.</summary>
    public static bool Save(Stream? stream, string rel)
    {
        if (stream == null) return false;

        var rest = new MemoryStream();
        return Try("Save", () => stream.CopyTo(rest)) && Save(rest.ToArray(), rel);
    }

    public static bool FileRemove(string rel) => FileExist(rel, out string path) && TryDelete(path);

    /// <summary>Takes full paths. Replaces the target if it exists.</summary>
    public static bool Rename(string from, string to) => File.Exists(from) && Try("Rename", () => SafeFile.Move(from, to));

    /// <summary>Creates the folder for a file, given the file's full path.</summary>
    public static bool CreateFolderByFile(string path)
    {
        int end = path.LastIndexOf('/');
        return end > 0 && Try("CreateFolderByFile", () => Directory.CreateDirectory(path[..end]));
    }

    /// <summary>The folder keeps its trailing slash.</summary>
    public static (string Dir, string Name) SeparateFileDirAndName(string full)
    {
        int start = full.LastIndexOf('/') + 1;
        return (full[..start], full[start..]);
    }

    /// <summary>The extension has no dot.</summary>
    public static (string Dir, string Name, string Ext) SeparateFileDirNameExt(string full) =>
        (SeparateFileDirAndName(full).Dir, Path.GetFileNameWithoutExtension(full), Path.GetExtension(full).TrimStart('.'));

    public static string GetParentDir(string name)
    {
        string path = name.Replace('\\', '/').TrimEnd('/');
        return SeparateFileDirAndName(path).Dir.TrimEnd('/');
    }

    /// <summary>Returns the paths of all files directly in a folder, or an empty list if the folder is missing.</summary>
    public static List<string> GetFileName(string folder) => Directory.Exists(folder) ? [.. Directory.GetFiles(folder)] : [];

    /// <summary>Returns all subfolders recursively, each followed by its own.</summary>
    public static List<string> GetDirs(string folder) =>
        [.. Directory.GetDirectories(folder).SelectMany(below => GetDirs(below).Prepend(below))];

    public static List<string> GetAllFileName(string root) => [.. GetDirs(root).Prepend(root).SelectMany(GetFileName)];

    /// <summary>Returns false, without logging an error, if the file can't be deleted.</summary>
    internal static bool TryDelete(string path)
    {
        try
        {
            File.Delete(path);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static bool Try(string operation, Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            D.Error($"FileUtil.{operation}: {failure.Message}");
            return false;
        }
    }
}
