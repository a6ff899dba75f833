using System.Text.RegularExpressions;
using System.Xml;

namespace Platform;

/// <summary>Expands a file into one plain tree: fills in parameters, inserts parts and includes, and applies sets and slots.</summary>
sealed partial class Expander(Mistakes mistakes)
{
    public const string PartsFolder = "Parts/";

    static readonly Dictionary<ContentFile, Element> parsed = [];

    readonly Stack<ContentFile> open = [];

    public static IEnumerable<string> PartNames => Content.Files(PartsFolder).Select(Path.GetFileNameWithoutExtension)!;

    public static void ClearCache() => parsed.Clear();

    /// <summary>Returns the file as written, or null if it isn't well-formed. The result is shared and must not be changed.</summary>
    public Element? Read(ContentFile file)
    {
        if (parsed.TryGetValue(file, out var root)) return root;
        try
        {
            return parsed[file] = Element.Parse(file.ReadText(), file.Path);
        }
        catch (XmlException broken)
        {
            mistakes.Add(new(file.Path, Math.Max(1, broken.LineNumber)), PositionInMessage().Replace(broken.Message, ""));
            return null;
        }
    }

    /// <summary>If the file is a part, its parameters have their default values.</summary>
    public Element? Expand(ContentFile file)
    {
        Element? root = null;
        mistakes.Try(new(file.Path, 1), () => root = Call(file, new("include", new(file.Path, 1))));
        return root;
    }

    /// <summary>Applies a &lt;set&gt; whose children have been expanded.</summary>
    public void Set(Element root, Element set, string owner) => mistakes.Try(set.Origin, () =>
    {
        var path = set.Find("node") ?? throw new TemplateException("<set> needs the attribute \"node\"");
        var node = Node(root, path.Value, $"set: {owner}");
        foreach (var setting in set.Settings.Where(setting => setting.Name != "node")) node.Set(setting);
        node.Children.AddRange(set.Children);
    });

    /// <summary>The path "." stands for the root itself.</summary>
    public static Element Node(Element root, string path, string owner)
    {
        if (path == ".") return root;

        return root.Paths().FirstOrDefault(entry => entry.Path == path).Node ??
            throw new TemplateException($"{owner} has no node \"{path}\"", path, root.Paths().Select(entry => entry.Path));
    }

    /// <param name="isData">Whether the element is inside a component, where tags never refer to parts.</param>
    Element? Expand(Element written, FileScope scope, bool isData = false)
    {
        Element? result = null;
        mistakes.Try(written.Origin, () =>
        {
            if (IsConditionMet(written, scope)) result = ExpandElement(written, scope, isData || written.IsComponent);
        });
        return result;
    }

    Element? ExpandElement(Element written, FileScope scope, bool isData)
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

    /// <summary>The file of a part or an include; null for a plain element. Removes the attribute "file" of an include.</summary>
    static ContentFile? FileOf(Element call)
    {
        if (call.Tag != "include") return Content.Find($"{PartsFolder}{call.Tag}.xml");

        var file = call.Find("file") ?? throw new TemplateException("<include> needs the attribute \"file\"");
        call.Settings.Remove(file);
        return ShortNames.TemplateFile(file.Value);
    }

    /// <summary>Returns the tree of a file, completed with the attributes and children of the call.</summary>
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
        ApplyCall(root, call, scope, file.Name);
        return root;
    }

    /// <summary>Applies the attributes and children of a call to the root of its file. Parameters have already been filled in.</summary>
    void ApplyCall(Element root, Element call, FileScope scope, string owner)
    {
        var parameters = scope.Parameters ?? [];
        root.Text += call.Text;
        if (call.Tag != "include") root.Call = (call.Tag, [.. parameters.Keys]);
        foreach (var setting in call.Settings.Where(setting => !parameters.ContainsKey(setting.Name))) root.Set(setting);

        Insert(root, [.. call.Children.Where(child => child.Tag != "set")]);
        foreach (var set in call.Children.Where(child => child.Tag == "set")) Set(root, set, owner);
    }

    /// <summary>
    /// Inserts children in place of the slot or, without one, after the existing ones. Components are always added to the root.
    /// </summary>
    static void Insert(Element root, Element[] children)
    {
        var holder = root.DescendantsAndSelf().FirstOrDefault(element => element.Children.Exists(IsSlot)) ?? root;
        int place = holder.Children.FindIndex(IsSlot);
        if (place >= 0)
            holder.Children.RemoveAt(place);
        else
            place = holder.Children.Count;

        holder.Children.InsertRange(place, children.Where(child => !child.IsComponent));
        root.Children.AddRange(children.Where(child => child.IsComponent));

        static bool IsSlot(Element child) => child.Tag == "slot";
    }

    static bool IsConditionMet(Element written, FileScope scope)
    {
        if (written.Find("if") is not { Value: var test }) return true;
        if (scope.Parameters is not { } parameters) throw new TemplateException("\"if\" can only be used in a part");

        bool isGiven = Parameter(test.TrimStart('!'), parameters).Value != "";
        bool wantsGiven = !test.StartsWith('!');
        return isGiven == wantsGiven;
    }

    /// <summary>
    /// Fills in the parameters of an attribute. Returns null if that leaves it empty. For a value supplied by the caller, errors are
    /// reported at its origin, and a path that begins with a slash starts at the root of the caller's file.
    /// </summary>
    static Setting? Fill(Setting written, FileScope scope)
    {
        var own = written with { Scope = scope };
        if (scope.Parameters is not { } parameters || !written.Value.Contains('{')) return own;

        string value = Placeholder().Replace(written.Value, blank => ResolvePlaceholder(blank).Value);
        if (value == "") return null;

        var fromCaller = Placeholder().Matches(written.Value)
            .Select(ResolvePlaceholder).LastOrDefault(parameter => parameter.Scope != null);
        return (fromCaller ?? own) with { Name = written.Name, Value = value };

        Setting ResolvePlaceholder(Match blank) => Parameter(blank.Groups[1].Value, parameters);
    }

    static Setting Parameter(string name, Dictionary<string, Setting> parameters) =>
        parameters.GetValueOrDefault(name) ?? throw new TemplateException($"the part has no parameter \"{name}\"", name, parameters.Keys);

    [GeneratedRegex(@"\{([A-Za-z][\w-]*)\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@" Line \d+, position \d+\.$")]
    private static partial Regex PositionInMessage();
}
