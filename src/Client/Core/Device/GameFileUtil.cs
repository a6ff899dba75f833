using System.Text;

namespace Script.Logo;

/// <summary>Files below the data folder, by their relative names. A file is replaced whole or not at all.</summary>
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
    /// Whether a name from outside can stand in a path without leading anywhere: letters, digits, and . _ - but no dot first.
    /// </summary>
    public static bool IsPlainName(string name) =>
        name is [not '.', ..] and { Length: <= 128 }
            && name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '_' or '-');

    /// <summary>Empty when it is missing or can't be read.</summary>
    public static string ReadFile(string rel)
    {
        string text = "";
        if (FileExist(rel, out string path)) Try("ReadFile", () => text = File.ReadAllText(path));
        return text;
    }

    /// <summary>Writes the text and a line end.</summary>
    public static bool WriteFile(string rel, string text) => Save(text + "\n", rel);

    /// <inheritdoc cref="WriteFile"/>
    public static bool AppendFile(string rel, string text) =>
        FileExist(rel, out string path) ? Try("AppendFile", () => File.AppendAllText(path, text + "\n")) : WriteFile(rel, text);

    /// <summary>False, with a line in the log, when it fails.</summary>
    public static bool Save(byte[] bytes, string rel) => Try("Save", () => SafeFile.Write(GetWritePath(rel), bytes));

    /// <inheritdoc cref="Save(byte[], string)"/>
    public static bool Save(string? characters, string rel) => characters != null && Save(Encoding.UTF8.GetBytes(characters), rel);

    /// <summary>Saves what the stream holds from its position on.</summary>
    public static bool Save(Stream? stream, string rel)
    {
        if (stream == null) return false;

        var rest = new MemoryStream();
        return Try("Save", () => stream.CopyTo(rest)) && Save(rest.ToArray(), rel);
    }

    public static bool FileRemove(string rel) => FileExist(rel, out string path) && TryDelete(path);

    /// <summary>Both are full paths. A file at the target is replaced.</summary>
    public static bool Rename(string from, string to) => File.Exists(from) && Try("Rename", () => SafeFile.Move(from, to));

    /// <summary>Makes the folder of a full path.</summary>
    public static bool CreateFolderByFile(string path)
    {
        int end = path.LastIndexOf('/');
        return end > 0 && Try("CreateFolderByFile", () => Directory.CreateDirectory(path[..end]));
    }

    /// <summary>The folder keeps its closing slash.</summary>
    public static (string Dir, string Name) SeparateFileDirAndName(string full)
    {
        int start = full.LastIndexOf('/') + 1;
        return (full[..start], full[start..]);
    }

    /// <summary>The ending comes without its dot.</summary>
    public static (string Dir, string Name, string Ext) SeparateFileDirNameExt(string full) =>
        (SeparateFileDirAndName(full).Dir, Path.GetFileNameWithoutExtension(full), Path.GetExtension(full).TrimStart('.'));

    public static string GetParentDir(string name)
    {
        string path = name.Replace('\\', '/').TrimEnd('/');
        return SeparateFileDirAndName(path).Dir.TrimEnd('/');
    }

    /// <summary>The paths of the files directly in a folder; none when it is missing.</summary>
    public static List<string> GetFileName(string folder) => Directory.Exists(folder) ? [.. Directory.GetFiles(folder)] : [];

    /// <summary>Each folder below, followed by its own.</summary>
    public static List<string> GetDirs(string folder) =>
        [.. Directory.GetDirectories(folder).SelectMany(below => GetDirs(below).Prepend(below))];

    public static List<string> GetAllFileName(string root) => [.. GetDirs(root).Prepend(root).SelectMany(GetFileName)];

    /// <summary>A file that stays is no error: whoever cleans up tries again next time.</summary>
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
