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

    /// <inheritdoc cref="GetExtension"/>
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
}
