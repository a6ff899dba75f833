using System.Text.RegularExpressions;

namespace Skeln.Map;

public static partial class Utils
{
    /// <summary>Returns everything before the last slash, or the whole path if there is none.</summary>
    public static string GetFolderPath(string path)
    {
        int slash = path.LastIndexOf('/');
        return slash >= 0 ? path[..slash] : path;
    }

    /// <summary>Returns everything after the last slash. The extension starts at the first dot in that part.</summary>
    public static string GetPathName(string path, bool includeExtension)
    {
        string name = path[(path.LastIndexOf('/') + 1)..];
        return includeExtension ? name : RemoveExtension(name);
    }

    /// <summary>Returns everything after the first dot, even if the dot is in a folder name.</summary>
    public static string GetExtension(string path)
    {
        int dot = path.IndexOf('.');
        return dot >= 0 ? path[(dot + 1)..] : "";
    }

    /// <summary>Returns everything before the first dot, even if the dot is in a folder name.</summary>
    public static string RemoveExtension(string path)
    {
        int dot = path.IndexOf('.');
        return dot >= 0 ? path[..dot] : path;
    }

    /// <summary>Returns the file name up to its last "_lod".</summary>
    public static string GetNameWithLOD(string path, bool includeExtension)
    {
        string name = GetPathName(path, includeExtension: false);
        int lod = name.LastIndexOf(MapCoreDef.MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        if (lod >= 0) name = name[..lod];
        return includeExtension ? $"{name}.{GetExtension(path)}" : name;
    }

    /// <summary>
    /// Returns the level at the end of a template's file name, as in "oak_lod2". Returns -1 if there is none, or if the path contains
    /// another "_lod" before it.
    /// </summary>
    public static int GetTemplateNameLOD(string templatePath)
    {
        int lod = templatePath.IndexOf(MapCoreDef.MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        if (lod < 0) return -1;

        var level = WholeLevel().Match(GetPathName(templatePath[lod..], includeExtension: false));
        if (!level.Success) return -1;

        return int.TryParse(level.Groups[1].Value, out int number) ? number : 0;
    }

    /// <summary>Returns the path of the finest level, or null if the id doesn't belong to a model template.</summary>
    public static string? GetModelTemplatePath(int modelTemplateID) =>
        (Map.currentMap?.FindObject(modelTemplateID) as ModelTemplate)?.GetLODTemplatePath(0);

    /// <summary>Returns the part of the path that starts with "Assets/", or "" if there is none.</summary>
    public static string? ConvertToHostAssetsPath(string? path)
    {
        if (string.IsNullOrEmpty(path)) return path;

        int start = path.IndexOf("Assets/", StringComparison.Ordinal);
        return start < 0 ? "" : path[start..];
    }

    [GeneratedRegex(@"^_lod(\d+)$", RegexOptions.IgnoreCase)]
    private static partial Regex WholeLevel();
}
