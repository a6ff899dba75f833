namespace GameEngine;

public static class StringUtil
{
    public static string toLowerCase(string str) => str.ToLowerInvariant();
    public static string toUpperCase(string str) => str.ToUpperInvariant();

    /// <summary>Splits at the last slash or backslash. The path is returned with forward slashes.</summary>
    public static void splitFilename(string qualifiedName, out string outBasename, out string outPath)
    {
        string name = qualifiedName.Replace('\\', '/');
        int slash = name.LastIndexOf('/');
        outPath = slash < 0 ? "" : name[..slash];
        outBasename = name[(slash + 1)..];
    }

    /// <summary>Splits at the last dot, even one in a folder's name.</summary>
    public static void splitBaseFilename(string fullName, out string outBasename, out string outExtention)
    {
        int dot = fullName.LastIndexOf('.');
        outBasename = dot < 0 ? fullName : fullName[..dot];
        outExtention = dot < 0 ? "" : fullName[(dot + 1)..];
    }

    public static void splitFullFilename(string qualifiedName, out string outBasename, out string outExtention, out string outPath)
    {
        splitFilename(qualifiedName, out string file, out outPath);
        splitBaseFilename(file, out outBasename, out outExtention);
    }

    /// <summary>If the index exists, the returned list also has a separator after its last item.</summary>
    public static string replaceItem(string str, int index, string source, char separator)
    {
        string[] items = source.Split(separator);
        if (index >= items.Length) return source;

        items[index] = str;
        return string.Join(separator, items) + separator;
    }

    public static List<string[]> splitToList(string source, char c1, char c2) => [.. source.Split(c1).Select(row => row.Split(c2))];
}
