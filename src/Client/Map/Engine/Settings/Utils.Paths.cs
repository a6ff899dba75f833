using System.Text.RegularExpressions;

namespace Skeln.Map;

public static partial class Utils
{
    /// <summary>All before the last slash; the whole path if there is none.</summary>
    public static string GetFolderPath(string path)
    {
        int slash = path.LastIndexOf('/');
        return slash >= 0 ? path[..slash] : path;
    }

    /// <summary>All after the last slash. The extension begins at the first dot of that.</summary>
    public static string GetPathName(string path, bool includeExtension)
    {
        string name = path[(path.LastIndexOf('/') + 1)..];
        return includeExtension ? name : RemoveExtension(name);
    }

    /// <summary>All after the first dot, which may stand in a folder's name.</summary>
    public static string GetExtension(string path)
    {
        int dot = path.IndexOf('.');
        return dot >= 0 ? path[(dot + 1)..] : "";
    }

    /// <summary>All before the first dot, which may stand in a folder's name.</summary>
    public static string RemoveExtension(string path)
    {
        int dot = path.IndexOf('.');
        return dot >= 0 ? path[..dot] : path;
    }

    /// <summary>The file's name up to its last "_lod".</summary>
    public static string GetNameWithLOD(string path, bool includeExtension)
    {
        string name = GetPathName(path, includeExtension: false);
        int lod = name.LastIndexOf(MapCoreDef.MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        if (lod >= 0) name = name[..lod];
        return includeExtension ? $"{name}.{GetExtension(path)}" : name;
    }

    /// <summary>The level that a template's file name ends with, as in "oak_lod2"; -1 without one.</summary>
    public static int GetTemplateNameLOD(string templatePath)
    {
        int lod = templatePath.IndexOf(MapCoreDef.MAP_TEMPLATE_LOD_PREFIX, StringComparison.Ordinal);
        if (lod < 0) return -1;

        var level = WholeLevel().Match(GetPathName(templatePath[lod..], includeExtension: false));
        if (!level.Success) return -1;

        return int.TryParse(level.Groups[1].Value, out int number) ? number : 0;
    }

    /// <summary>The path of the finest level. Null for an id that is no model template's.</summary>
    public static string? GetModelTemplatePath(int modelTemplateID) =>
        (Map.currentMap?.FindObject(modelTemplateID) as ModelTemplate)?.GetLODTemplatePath(0);

    /// <summary>The path from "Assets/" on; "" when it isn't there.</summary>
    public static string? ConvertToHostAssetsPath(string? path)
    {
        if (string.IsNullOrEmpty(path)) return path;

        int start = path.IndexOf("Assets/", StringComparison.Ordinal);
        return start < 0 ? "" : path[start..];
    }

    [GeneratedRegex(@"^_lod(\d+)$", RegexOptions.IgnoreCase)]
    private static partial Regex WholeLevel();
}
