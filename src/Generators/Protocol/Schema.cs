using System.Text.RegularExpressions;

namespace Generators.Protocol;

/// <summary>A message or enumeration of a schema. <paramref name="table"/> is the value of its "// @table" line, if it has one.</summary>
sealed class Definition(string name, bool isEnum, string? table)
{
    public string Name { get; } = name;
    public bool IsEnum { get; } = isEnum;
    public List<Member> Members { get; } = [];

    /// <summary>The registration table to which it belongs. Others may list it, too, because their messages contain it.</summary>
    public string Table { get; } = table ?? DefaultTableOf(name, isEnum);

    static string DefaultTableOf(string name, bool isEnum)
    {
        if (isEnum) return "def";

        var role = Regex.Match(name, "(Ack|Ntf|Req)$");
        return role.Success ? role.Value.ToLowerInvariant() : "struct";
    }
}

/// <summary>A field of a message, or a value of an enumeration.</summary>
sealed class Member
{
    public string Name = "";
    public int Number;
    public string Meaning = "";

    /// <summary>The element type of a list, or the value type of a map.</summary>
    public string Type = "";

    public string? KeyType;
    public bool IsRepeated;
    public bool IsOneOf;

    public bool IsCollection => IsRepeated || KeyType != null;
}

/// <summary>Parses the subset of proto3 that our schemas use, one statement per line.</summary>
static class Schema
{
    static readonly Regex headingPattern = new("""^(syntax = "proto3"|package cspb|import "[\w/.]+");$""");
    static readonly Regex openingPattern = new(@"^(?<kind>message|enum|oneof) (?<name>\w+) \{(?<empty>\})?$");
    static readonly Regex statementPattern = new(
        @"^(?:map<(?<key>\w+), (?<type>\w+)> |(?<repeated>repeated )?(?<type>\w+) )?(?<name>\w+) = (?<number>-?\d+);$");

    const string TableTag = "@table ";

    /// <summary>Calls <paramref name="reject"/> with the index of each line that it can't read.</summary>
    public static List<Definition> Parse(string text, Action<int> reject)
    {
        var definitions = new List<Definition>();
        Definition? open = null;
        bool inOneOf = false;
        string comment = "";

        string[] lines = text.Split('\n');
        for (int index = 0; index < lines.Length; index++)
        {
            string[] halves = lines[index].Split(["//"], 2, StringSplitOptions.None);
            string code = halves[0].Trim();
            if (halves.Length == 2) comment = $"{comment} {halves[1].Trim()}".Trim();
            if (code == "" && halves.Length == 2) continue;

            if (open != null && statementPattern.Match(code) is { Success: true } statement)
                open.Members.Add(ToMember(statement.Groups, comment, inOneOf));
            else if (openingPattern.Match(code) is { Success: true } opening)
                Open(opening.Groups);
            else if (code == "}" && inOneOf)
                inOneOf = false;
            else if (code == "}")
                open = null;
            else if (code != "" && !headingPattern.IsMatch(code))
                reject(index);
            comment = "";
        }

        return definitions;

        void Open(GroupCollection parts)
        {
            inOneOf = parts["kind"].Value == "oneof";
            if (inOneOf) return;

            int mark = comment.IndexOf(TableTag, StringComparison.Ordinal);
            string? table = mark < 0 ? null : comment.Substring(mark + TableTag.Length);
            var definition = new Definition(parts["name"].Value, parts["kind"].Value == "enum", table);
            definitions.Add(definition);
            open = parts["empty"].Success ? null : definition;
        }
    }

    static Member ToMember(GroupCollection parts, string meaning, bool isOneOf) => new()
    {
        Name = parts["name"].Value,
        Number = int.Parse(parts["number"].Value, System.Globalization.CultureInfo.InvariantCulture),
        Meaning = meaning,
        Type = parts["type"].Value,
        KeyType = parts["key"].Success ? parts["key"].Value : null,
        IsRepeated = parts["repeated"].Success,
        IsOneOf = isOneOf,
    };
}
