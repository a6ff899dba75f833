using System.Xml;

namespace Platform;

/// <summary>Where something was written.</summary>
readonly record struct Origin(string File, int Line)
{
    public override string ToString() => $"{File}({Line})";
}

/// <summary>One use of a file; paths that begin with a slash count from its root.</summary>
/// <param name="parameters">Those of a part, as its caller or else the part sets them; null for a file that is no part.</param>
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

/// <summary>An element of a file, as it was read or with its parts put in.</summary>
sealed class Element(string tag, Origin origin)
{
    public string Tag => tag;
    public Origin Origin => origin;
    public List<Setting> Settings { get; init; } = [];
    public List<Element> Children { get; init; } = [];
    public string Text { get; set; } = "";

    /// <summary>The files whose root it is: its own, and those of the parts that it came from.</summary>
    public List<FileScope> Scopes { get; init; } = [];

    /// <summary>The tag that the writer used and its parameters, where that is a part.</summary>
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
            // The reader finds what is wrong behind the root.
        }

        return root;
    }

    public Setting? Find(string name) => Settings.Find(setting => setting.Name == name);

    /// <summary>Wins over what stands there; a text and a key rule each other out.</summary>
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

    public IEnumerable<Element> AndAllBelow() => Children.SelectMany(child => child.AndAllBelow()).Prepend(this);

    /// <summary>The named nodes below with their paths; nodes without a name are no step.</summary>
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
