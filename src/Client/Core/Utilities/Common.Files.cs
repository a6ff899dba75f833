using System.Text;
using System.Xml;

namespace Skeln;

public static partial class Common
{
    public static void RestartApp() => PlatformUtility.RestartGame();

    public static void CopyTo(Stream source, Stream destination, int bufferSize = 4096) => source.CopyTo(destination, bufferSize);

    /// <summary>Encodes the text as UTF-8 without a byte-order mark.</summary>
    public static Stream String2Stream(string content) => new MemoryStream(Encoding.UTF8.GetBytes(content));

    /// <summary>Writes UTF-8, with a byte-order mark.</summary>
    public static void Write(string path, string content) => File.WriteAllText(path, content, Encoding.UTF8);

    public static string ReadText(string path) => File.ReadAllText(path);

    public static List<string> GetSubDirectoryNames(string path) =>
        [.. new DirectoryInfo(path).EnumerateDirectories().Select(folder => folder.Name)];

    public static string ParseXmlNodeAttribute(XmlNode node, string attName, string defaultValue) =>
        ParseXmlNodeAttribute(node, attName, defaultValue, value => value);

    public static T ParseXmlNodeAttribute<T>(XmlNode node, string attName, T defaultValue, Func<string, T> parseFun) =>
        node.Attributes?[attName] is { } attribute ? parseFun(attribute.Value) : defaultValue;

    /// <param name="_params">Alternating names and values. If the last value is missing, it is "".</param>
    public static void WriteElementAttribute(XmlWriter xw, string eName, params string[] _params)
    {
        xw.WriteStartElement(eName);
        foreach (string[] pair in _params.Chunk(2))
            xw.WriteAttributeString(pair[0], pair.ElementAtOrDefault(1) ?? "");
        xw.WriteEndElement();
    }
}
