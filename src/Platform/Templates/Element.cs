using System.Xml;

namespace Platform;

/// <summary>The place where something was written.</summary>
readonly record struct Origin(string File, int Line)
{
    public override string ToString() => $"{File}({Line})";
}

/// <summary>One use of a file. Paths that begin with a slash are relative to its root.</summary>
/// <param name="parameters">The parameters of a part, with the values from its call or else their defaults. Null if the file isn't a
/// part.</param>
sealed class FileScope(Dictionary<string, Setting>? parameters)
{
    public Dictionary<string, Setting>? Parameters => parameters;

    public SceneObject? Root { get; set; }
}

/// <summary>An attribute.</summary>
sealed record Setting(string Name, string Value, Origin Origin, FileScope? Scope = null)
{
    public Setting With(string value) => this with { Value = value };

    public IEnumerable<Setting> Split(params char[] marks) => Values.Split(Value, marks).Select(With);
}

/// <summary>An element of a file, either as written or with its parts expanded.</summary>
sealed class Element(string tag, Origin origin)
{
    public string Tag => tag;
    public Origin Origin => origin;
    public List<Setting> Settings { get; init; } = [];
    public List<Element> Children { get; init; } = [];
    public string Text { get; set; } = "";

    /// <summary>After the expansion: the files of which it is the root.</summary>
    public List<FileScope> Scopes { get; init; } = [];

    /// <summary>If it was expanded from a part, the part's tag and the names of its parameters.</summary>
    public (string Tag, string[] Parameters)? Call { get; set; }

    public bool IsComponent => char.IsUpper(tag[0]);
    public string Name => Find("name")?.Value ?? "";
    public IEnumerable<Element> Nodes => Children.Where(child => !child.IsComponent && child.Tag != "slot");

    /// <summary>Throws <see cref="XmlException"/> when the text isn't well-formed.</summary>
    public static Element Parse(string xml, string file)
    {
        using var reader = XmlReader.Create(new StringReader(xml), new() { IgnoreComments = true, IgnoreWhitespace = true });
        reader.MoveToContent();
        var root = Read(reader, file);
        while (reader.Read())
        {
            // Read on, so that errors after the root element are found too.
        }

        return root;
    }

    public Setting? Find(string name) => Settings.Find(setting => setting.Name == name);

    /// <summary>Adds or replaces a setting. In a &lt;text&gt;, setting the text removes the key, and the other way round.</summary>
    public void Set(Setting setting)
    {
        bool setsWords = tag == "text" && setting.Name is "key" or "text";
        Settings.RemoveAll(old => old.Name == setting.Name || (setsWords && old.Name is "key" or "text"));
        Settings.Add(setting);
    }

    public Element With(string name, string value)
    {
        Set(new(name, value, origin));
        return this;
    }

    public Element Copy() => new(tag, origin)
    {
        Settings = [.. Settings],
        Children = [.. Children.Select(child => child.Copy())],
        Scopes = [.. Scopes],
        Text = Text,
        Call = Call,
    };

    public IEnumerable<Element> DescendantsAndSelf() => Children.SelectMany(child => child.DescendantsAndSelf()).Prepend(this);

    /// <summary>All named nodes below, with their paths. Nodes without a name aren't part of a path.</summary>
    public IEnumerable<(string Path, Element Node)> Paths(string above = "")
    {
        foreach (var node in Nodes)
        {
            bool isNamed = node.Name != "";
            string path = above + node.Name;
            if (isNamed) yield return (path, node);

            foreach (var found in node.Paths(isNamed ? path + "/" : above)) yield return found;
        }
    }

    static Element Read(XmlReader reader, string file)
    {
        var place = (IXmlLineInfo)reader;
        var element = new Element(reader.Name, new(file, place.LineNumber));
        bool empty = reader.IsEmptyElement;
        while (reader.MoveToNextAttribute())
            element.Settings.Add(new(reader.Name, reader.Value, new(file, place.LineNumber)));

        while (!empty && reader.Read() && reader.NodeType != XmlNodeType.EndElement)
        {
            if (reader.NodeType == XmlNodeType.Element)
                element.Children.Add(Read(reader, file));
            else
                element.Text += reader.Value;
        }

        return element;
    }
}
