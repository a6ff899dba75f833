using System.Text.RegularExpressions;

namespace Generators.Tables;

/// <summary>A column of a table, or a key of a cell record.</summary>
sealed class FieldDeclaration(string key, string property, string format, string target, string meaning)
{
    public string Key => key;
    public string Property => property;

    /// <summary>id, int, long, float, bool, string, map, any or the name of a record, followed by "[]" for a list.</summary>
    public string Format => format;

    /// <summary>What the values refer to: tables joined by "|", "text", or "picture", often with folders. Empty for plain values.</summary>
    public string Target => target;

    public string Meaning => meaning;
    public bool IsList => format.EndsWith("[]", StringComparison.Ordinal);
    public string Element => format.TrimEnd('[', ']');
}

/// <summary>A table, or a cell record when it has no file.</summary>
sealed class Declaration(string className, string file, string name, string summary)
{
    public string ClassName => className;
    public string File => file;

    /// <summary>The name by which data refers to the table.</summary>
    public string Name => name;

    public string Summary => summary;
    public bool IsTable => file != "";
    public List<FieldDeclaration> Fields { get; } = [];
}

/// <summary>Parses the .tables files; docs/tables.md describes their format.</summary>
static class Declarations
{
    static readonly Regex headerPattern = new(@"^(?:record (?<class>\S+)|table (?<class>\S+) (?<file>\S+)(?: as (?<name>\S+))?)$");
    static readonly Regex fieldPattern =
        new(@"^ +(?<key>\w+) +(?<property>\w+) +(?<format>\w+(?:\[\])?)(?: -> (?<target>\S+))?(?: +# (?<meaning>.*))?$");

    /// <exception cref="FormatException">A line is neither a head, a field nor a comment. The message quotes it.</exception>
    public static List<Declaration> Parse(string text)
    {
        var declarations = new List<Declaration>();
        string comment = "";
        foreach (string line in text.Split('\n').Select(line => line.TrimEnd()))
        {
            if (line == "" || line[0] == '#')
                comment = line.TrimStart('#', ' ');
            else if (fieldPattern.Match(line) is { Success: true } field && declarations.Count > 0)
                declarations[declarations.Count - 1].Fields.Add(ToField(field.Groups));
            else if (headerPattern.Match(line) is { Success: true } head)
                declarations.Add(ToDeclaration(head.Groups, comment));
            else
                throw new FormatException($"Unreadable line: {line}");
        }

        return declarations;
    }

    static FieldDeclaration ToField(GroupCollection groups) =>
        new(groups["key"].Value, groups["property"].Value, groups["format"].Value, groups["target"].Value, groups["meaning"].Value);

    static Declaration ToDeclaration(GroupCollection groups, string summary)
    {
        string className = groups["class"].Value;
        return new(className, groups["file"].Value, groups["name"].Success ? groups["name"].Value : className.Substring(1), summary);
    }
}
