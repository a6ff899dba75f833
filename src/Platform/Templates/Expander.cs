using System.Text.RegularExpressions;
using System.Xml;

namespace Platform;

/// <summary>Makes one plain tree of a file: parameters are filled in, parts and includes put in, sets and slots carried out.</summary>
sealed partial class Expander(Mistakes mistakes)
{
    public const string PartsFolder = "Parts/";

    static readonly Dictionary<ContentFile, Element> parsed = [];

    readonly Stack<ContentFile> open = [];

    public static IEnumerable<string> PartNames => Content.Files(PartsFolder).Select(Path.GetFileNameWithoutExtension)!;

    public static void Forget() => parsed.Clear();

    /// <summary>The file as it is written, shared by all: don't change it. Null when it isn't well-formed.</summary>
    public Element? Read(ContentFile file)
    {
        if (parsed.TryGetValue(file, out var root)) return root;
        try
        {
            return parsed[file] = Element.Parse(file.ReadText(), file.Path);
        }
        catch (XmlException broken)
        {
            mistakes.Add(new(file.Path, Math.Max(1, broken.LineNumber)), PlaceInMessage().Replace(broken.Message, ""));
            return null;
        }
    }

    /// <summary>A part by itself has the defaults of its parameters.</summary>
    public Element? Expand(ContentFile file)
    {
        Element? root = null;
        mistakes.Try(new(file.Path, 1), () => root = Call(file, new("include", new(file.Path, 1))));
        return root;
    }

    /// <summary>Carries out a &lt;set&gt; whose children are expanded.</summary>
    public void Set(Element root, Element set, string owner) => mistakes.Try(set.Origin, () =>
    {
        var path = set.Find("node") ?? throw new TemplateException("<set> needs the attribute \"node\"");
        var node = Node(root, path.Value, $"set: {owner}");
        foreach (var setting in set.Settings.Where(setting => setting.Name != "node")) node.Set(setting);
        node.Children.AddRange(set.Children);
    });

    /// <summary>"." is the root itself.</summary>
    public static Element Node(Element root, string path, string owner)
    {
        if (path == ".") return root;

        return root.Paths().FirstOrDefault(entry => entry.Path == path).Node ??
            throw new TemplateException($"{owner} has no node \"{path}\"", path, root.Paths().Select(entry => entry.Path));
    }

    /// <param name="isData">Whether the element stands in a component, where no tag is a part.</param>
    Element? Expand(Element written, FileScope scope, bool isData = false)
    {
        Element? result = null;
        mistakes.Try(written.Origin, () =>
        {
            if (IsWanted(written, scope)) result = ExpandWanted(written, scope, isData || written.IsComponent);
        });
        return result;
    }

    Element? ExpandWanted(Element written, FileScope scope, bool isData)
    {
        var settings = written.Settings.Where(setting => setting.Name != "if");
        var element = new Element(written.Tag, written.Origin) { Text = written.Text };
        element.Settings.AddRange(settings.Select(setting => Fill(setting, scope)).OfType<Setting>());
        element.Children.AddRange(written.Children.Select(child => Expand(child, scope, isData)).OfType<Element>());
        if (isData) return element;

        bool namesLate = written.Settings.FindIndex(setting => setting.Name == "name") > 0;
        if (namesLate && written.Tag != "set")
            mistakes.Add(written.Origin, $"\"name\" must be the first attribute of <{written.Tag}>");

        return FileOf(element) is { } file ? Call(file, element) : element;
    }

    /// <summary>The file of a part or of what is included; null for a plain element.</summary>
    static ContentFile? FileOf(Element call)
    {
        if (call.Tag != "include") return Content.Find($"{PartsFolder}{call.Tag}.xml");

        var file = call.Find("file") ?? throw new TemplateException("<include> needs the attribute \"file\"");
        call.Settings.Remove(file);
        return ShortNames.TemplateFile(file.Value);
    }

    /// <summary>The file's tree, with what the call says and holds put into it.</summary>
    Element? Call(ContentFile file, Element call)
    {
        if (open.Contains(file)) throw new TemplateException($"{file.Path} includes itself");
        if (Read(file) is not { } written) return null;

        Dictionary<string, Setting>? parameters = null;
        if (written.Tag == "part")
        {
            if (written.Children.Count != 1) throw new TemplateException($"the part {file.Path} must have exactly one root");

            parameters = written.Settings.ToDictionary(own => own.Name, own => call.Find(own.Name) ?? own);
            written = written.Children[0];
        }

        var scope = new FileScope(parameters);
        open.Push(file);
        var root = Expand(written, scope);
        open.Pop();
        if (root == null) return null;

        root.Scopes.Add(scope);
        Complete(root, call, scope, file.Name);
        return root;
    }

    /// <summary>Puts what a call says and holds into the root of its file. What it gives to parameters is there already.</summary>
    void Complete(Element root, Element call, FileScope scope, string owner)
    {
        var parameters = scope.Parameters ?? [];
        root.Text += call.Text;
        if (call.Tag != "include") root.Call = (call.Tag, [.. parameters.Keys]);
        foreach (var setting in call.Settings.Where(setting => !parameters.ContainsKey(setting.Name))) root.Set(setting);

        Insert(root, [.. call.Children.Where(child => child.Tag != "set")]);
        foreach (var set in call.Children.Where(child => child.Tag == "set")) Set(root, set, owner);
    }

    /// <summary>Puts children where the slot is, or else behind the others. Components are meant for the root, wherever that is.</summary>
    static void Insert(Element root, Element[] children)
    {
        var holder = root.AndAllBelow().FirstOrDefault(element => element.Children.Exists(IsSlot)) ?? root;
        int place = holder.Children.FindIndex(IsSlot);
        if (place >= 0)
            holder.Children.RemoveAt(place);
        else
            place = holder.Children.Count;

        holder.Children.InsertRange(place, children.Where(child => !child.IsComponent));
        root.Children.AddRange(children.Where(child => child.IsComponent));

        static bool IsSlot(Element child) => child.Tag == "slot";
    }

    static bool IsWanted(Element written, FileScope scope)
    {
        if (written.Find("if") is not { Value: var test }) return true;
        if (scope.Parameters is not { } parameters) throw new TemplateException("\"if\" can stand only in a part");

        bool isGiven = Parameter(test.TrimStart('!'), parameters).Value != "";
        bool wantsGiven = !test.StartsWith('!');
        return isGiven == wantsGiven;
    }

    /// <summary>
    /// Null for an attribute that is just an empty parameter. One that the caller gave is reported, and counts, from there.
    /// </summary>
    static Setting? Fill(Setting written, FileScope scope)
    {
        var own = written with { Scope = scope };
        if (scope.Parameters is not { } parameters || !written.Value.Contains('{')) return own;

        string value = Blank().Replace(written.Value, blank => InBlank(blank).Value);
        if (value == "") return null;

        var fromCaller = Blank().Matches(written.Value).Select(InBlank).LastOrDefault(parameter => parameter.Scope != null);
        return (fromCaller ?? own) with { Name = written.Name, Value = value };

        Setting InBlank(Match blank) => Parameter(blank.Groups[1].Value, parameters);
    }

    static Setting Parameter(string name, Dictionary<string, Setting> parameters) =>
        parameters.GetValueOrDefault(name) ?? throw new TemplateException($"the part has no parameter \"{name}\"", name, parameters.Keys);

    [GeneratedRegex(@"\{([A-Za-z][\w-]*)\}")]
    private static partial Regex Blank();

    [GeneratedRegex(@" Line \d+, position \d+\.$")]
    private static partial Regex PlaceInMessage();
}
